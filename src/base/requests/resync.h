#pragma once

#include <functional>
#include <vector>

#include "base/vyn.h"

namespace vyn {

// Brings the client back in step with the server once it may have missed a change of what the
// player has: the login is asked for anew, until it comes, and every model takes its part again.
class Resync : public Object {
 public:
  // `isWaitedFor` shows a loading sign: the player waits to see whether the last action was done.
  void markOutOfDate(bool isWaitedFor = false);
  // Asks for the login if it is due. Never beside another request: its reply would then be counted
  // twice, or not at all.
  void proceed();
  // Sends a request, at once or after the login that is under way and would undo what it changes.
  void sendOrHold(bool isWaitedFor, std::function<void()> send);
  // Something has come from the server, so the network is back.
  void endOutage();

 private:
  enum class State {
    InStep,     // Nothing was missed, as far as the client knows.
    Due,        // A change may have been missed. The login is asked for once nothing else is.
    UnderWay,   // It has been asked for, and requests wait for it.
    Overtaken,  // The same, but it may not tell of the latest change: then it is due once more.
    Pausing,    // It has failed. It is due again after a pause, or once anything has come.
  };
  bool isUnderWay() const { return state_ == State::UnderWay || state_ == State::Overtaken; }
  void onReply(const Value& login);
  void putOff();
  void sendHeld();

  static constexpr double shortestPause = 3, longestPause = 30;

  State state_ = State::InStep;
  bool isWaitedFor_ = false;
  int asked_ = 0;                 // counts the logins: only the newest is listened to
  double pause_ = shortestPause;  // grows with each login in vain, until a reply comes
  Timer pauseTimer_;
  std::vector<std::function<void()>> held_;
};
Resync& resync();

}  // namespace vyn
