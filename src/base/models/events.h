#pragma once

#include <functional>
#include <optional>

#include "base/vyn.h"

namespace vyn {

// The one event bus of the game. Models, requests and the clock send their events here, so that no
// sender has to know its listeners.
class EventDispatcher : public Channel {
 public:
  static EventDispatcher& get();
};

// The listener is removed with its owner. The handle is only needed to remove it earlier, with
// EventDispatcher::get().remove(handle).
int listen(int name, Object& owner, Channel::Listener listener);

// Returns after the last listener has been called. The usual field is "params"; events that answer
// a request also have the asker's "userdata".
void dispatchEvent(int name, Value fields = {});

// Counts seconds down, once a second: what passed while the app slept is made up for in one step,
// so the last count can be below 0.
class CountDown : public Object {
 public:
  using Step = std::function<void(int64_t secondsLeft)>;

  explicit CountDown(int64_t seconds);
  // Does nothing while it runs. At 0 it stops by itself and can be started again.
  void start(Step step = {});
  void stop();
  bool isRunning() const { return timer_.running(); }
  // Without a value the seconds stay as they are.
  void setSeconds(std::optional<int64_t> seconds);

 private:
  void countOnce();

  int64_t seconds_;
  int64_t lastTime_ = 0;
  Step step_;
  Timer timer_;
};

}  // namespace vyn
