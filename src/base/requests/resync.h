#pragma once

#include <functional>
#include <vector>

#include "base/vyn.h"

namespace vyn {

// Brings the client back in step with the server once it may have missed a change of what the
// player has: the login is requested again, until it succeeds, and every model takes its part of
// the reply.
class Resync : public Object {
 public:
  // `isWaitedFor` shows a loading sign, when the player is waiting to see whether the last action
  // was carried out.
  void markOutOfDate(bool isWaitedFor = false);
  // Requests the login if it is due. Never during another request, whose changes would then be
  // counted twice, or not at all.
  void proceed();
  // Sends a request: at once, or after the login that is under way, whose reply would undo its
  // changes.
  void sendOrHold(bool isWaitedFor, std::function<void()> send);
  // Something has come from the server, so the network is back.
  void endOutage();

 private:
  enum class State {
    InStep,     // Nothing was missed, as far as the client knows.
    Due,        // A change may have been missed. A login follows once nothing else is under way.
    UnderWay,   // It has been requested, and other requests wait for it.
    Overtaken,  // The same, but its reply may lack the latest change: then it is due again.
    Pausing,    // It has failed. It is due again after a pause, or once anything arrives.
  };
  bool isUnderWay() const { return state_ == State::UnderWay || state_ == State::Overtaken; }
  void onReply(const Value& login);
  void putOff();
  void sendHeld();

  static constexpr double shortestPause = 3, longestPause = 30;

  State state_ = State::InStep;
  bool isWaitedFor_ = false;
  int asked_ = 0;                 // counts the logins: only the reply to the newest counts
  double pause_ = shortestPause;  // grows with each failed login, until a reply comes
  Timer pauseTimer_;
  std::vector<std::function<void()>> held_;
};
Resync& resync();

}  // namespace vyn
