#include "base/models/events.h"

#include <cmath>

#include "engine/core/singleton.h"

namespace vyn {
namespace {

int64_t wholeSeconds() { return static_cast<int64_t>(std::floor(clock().passed())); }

}  // namespace

EventDispatcher& EventDispatcher::get() { return singleton<EventDispatcher>(); }

int listen(int name, Object& owner, Channel::Listener listener) {
  return EventDispatcher::get().listen(name, owner, std::move(listener));
}

void dispatchEvent(int name, Value fields) {
  EventDispatcher::get().send({name, std::move(fields)});
}

CountDown::CountDown(int64_t seconds) : seconds_(std::max<int64_t>(seconds, 0)) {}

void CountDown::start(Step step) {
  if (isRunning()) return;
  step_ = std::move(step);
  lastTime_ = wholeSeconds();
  timer_ = scheduler().repeat(1, *this, [this](double) { countOnce(); });
}

void CountDown::stop() { timer_.cancel(); }

void CountDown::setSeconds(std::optional<int64_t> seconds) {
  if (seconds) seconds_ = *seconds;
}

void CountDown::countOnce() {
  int64_t now = wholeSeconds();
  seconds_ -= now - lastTime_;
  lastTime_ = now;
  if (step_) step_(seconds_);
  if (seconds_ <= 0) stop();
}

}  // namespace vyn
