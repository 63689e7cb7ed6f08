#include "base/time/period.h"

#include "base/tables/translation.h"
#include "base/time/server_time.h"
#include "base/windows/toast.h"

namespace vyn {

Period Period::of(const Value& record) {
  return {record["start_time"].integer(), record["end_time"].integer()};
}

Period::State Period::state() const { return stateAt(serverTime().getServerTime()); }

Period::State Period::stateAt(int64_t time) const {
  return time >= end ? State::Over : time < start ? State::Before : State::Running;
}

int64_t Period::secondsLeft() const {
  const int64_t now = serverTime().getServerTime();
  return now >= end ? 0 : (now < start ? start : end) - now;
}

std::string Period::refusal() const {
  if (isRunning()) return {};
  return tr(state() == State::Before ? "ACTIVITY_NO_OPEN" : "ACTIVITY_FINISHED");
}

bool Period::require() const {
  if (!isRunning()) toast(refusal());
  return isRunning();
}

}  // namespace vyn
