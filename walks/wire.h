#pragma once

#include <functional>
#include <map>
#include <vector>

#include "base/vyn.h"
#include "engine/network/http.h"
#include "engine/network/message_socket.h"
#include "server/world.h"

namespace vyn {

// Of this thread, whatever else the machine does.
double cpuSeconds();

// Joins a run to a server in the same program: web requests and chat rooms. Everything arrives with
// the next frame of the game's clock.
class Wire : public Object {
 public:
  explicit Wire(server::World& world);

  struct Exchange {
    int mid;
    Value params, reply;
    bool isIntercepted = false;
    bool changedPlayer = false;
  };
  std::vector<Exchange> exchanges;  // of the web, oldest first
  bool isBusy() const { return underWay_ > 0; }
  double serverSeconds() const { return serverSeconds_; }  // of the processor

  // Answers the next request of a number in place of the server, which `ask` would let answer.
  using Interceptor = std::function<HttpReply(const std::function<HttpReply()>& ask)>;
  void interceptOnce(int mid, Interceptor interceptor) {
    interceptors_[mid] = std::move(interceptor);
  }
  void refuseOnce(int mid);
  void loseOnce(int mid);       // on its way to the server
  void loseReplyOnce(int mid);  // the server has carried it out
  // The same for the next request with which the server changes the player.
  void loseReplyOfNextChange() { losesNextChange_ = true; }
  bool hasLostChange() const { return hasLostChange_; }
  // No reply comes any more until reconnect(). What is sent reaches the server at once, never, or
  // when deliverLate() says so.
  enum class Outage { None, LosesReplies, LosesRequests, HoldsRequests };
  void cutOff(Outage outage) { outage_ = outage; }
  void reconnect() { outage_ = Outage::None; }
  void deliverLate();
  // Is called with the number of each request before it is answered, and may still intercept it.
  std::function<void(int mid)> beforeAnswer;
  // Delivers the server's pushes to the rooms.
  void deliverPushed();
  // Ends every chat connection, as a server that stops does.
  void disconnect();

 private:
  class Web;
  class Socket;
  HttpReply answer(const HttpRequest& request);
  HttpReply answerInOutage(const HttpRequest& request);
  void later(std::function<void()> arrive);

  server::World& world_;
  std::map<int, Interceptor> interceptors_;
  std::vector<Weak<TCPSocket>> sockets_;
  int underWay_ = 0;
  double serverSeconds_ = 0;
  bool losesNextChange_ = false, hasLostChange_ = false;
  Outage outage_ = Outage::None;
  std::vector<HttpRequest> late_;
};

}  // namespace vyn
