#pragma once

#include <functional>
#include <map>
#include <vector>

#include "base/vyn.h"
#include "engine/network/http.h"
#include "engine/network/message_socket.h"
#include "server/world.h"

namespace vyn {

// How long the processor has worked for this thread, whatever else the machine does.
double processorSeconds();

// Joins a run to a server in the same program: web requests and chat rooms. Everything arrives with
// the next frame of the game's clock.
class Wire : public Object {
 public:
  explicit Wire(server::World& world);

  struct Exchange {
    int mid;
    Value params, reply;
    bool isMeddled = false;
    bool isDeed = false;  // the server has changed the player by it
  };
  std::vector<Exchange> exchanges;  // of the web, oldest first
  bool isBusy() const { return underWay_ > 0; }
  double serverSeconds() const { return serverSeconds_; }  // of the processor

  // Answers the next request of a number in place of the server, which `ask` would let answer.
  using Meddler = std::function<HttpReply(const std::function<HttpReply()>& ask)>;
  void meddleOnce(int mid, Meddler meddler) { meddlers_[mid] = std::move(meddler); }
  void refuseOnce(int mid);
  void loseOnce(int mid);       // on its way to the server
  void loseReplyOnce(int mid);  // the server has carried it out
  // The same for the next request with which the server changes the player.
  void loseReplyOfNextDeed() { losesDeed_ = true; }
  bool hasLostDeed() const { return hasLostDeed_; }
  // No reply comes any more until reconnect(). What is sent reaches the server at once, never, or
  // when deliverLate() says so.
  enum class Outage { None, LosesReplies, LosesRequests, HoldsRequests };
  void cutOff(Outage outage) { outage_ = outage; }
  void reconnect() { outage_ = Outage::None; }
  void deliverLate();
  // Hears the number of each request before it is answered, and may still meddle with it.
  std::function<void(int mid)> beforeAnswer;
  // Hands what the server has pushed to the rooms.
  void deliverPushed();
  // Ends every chat connection, as a server that stops does.
  void hangUp();

 private:
  class Web;
  class Socket;
  HttpReply answer(const HttpRequest& request);
  HttpReply answerInOutage(const HttpRequest& request);
  void later(std::function<void()> arrive);

  server::World& world_;
  std::map<int, Meddler> meddlers_;
  std::vector<Weak<TCPSocket>> sockets_;
  int underWay_ = 0;
  double serverSeconds_ = 0;
  bool losesDeed_ = false, hasLostDeed_ = false;
  Outage outage_ = Outage::None;
  std::vector<HttpRequest> late_;
};

}  // namespace vyn
