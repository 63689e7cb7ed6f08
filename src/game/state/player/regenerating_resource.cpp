#include "game/state/player/regenerating_resource.h"

#include <algorithm>

#include "base/time/calendar.h"

namespace vyn {

RegeneratingResource::RegeneratingResource(int64_t& amount, int64_t& last, int64_t interval,
                                           int64_t limit, int64_t now)
    : interval_(interval), limit_(limit), now_(now) {
  if (amount >= limit) {
    last = 0;
  } else if (last == 0) {
    last = now;
  } else if (interval > 0) {
    int64_t came = std::max<int64_t>((now - last) / interval, 0);  // clocks may differ a little
    amount = std::min(amount + came, limit);
    last = amount == limit ? 0 : last + came * interval;
  }
  amount_ = amount;
  last_ = last;
}

int64_t RegeneratingResource::secondsToNext() const {
  return amount_ >= limit_ ? 0 : std::clamp<int64_t>(last_ + interval_ - now_, 0, interval_);
}

int64_t RegeneratingResource::secondsToFull() const {
  return amount_ >= limit_ ? 0 : secondsToNext() + (limit_ - amount_ - 1) * interval_;
}

CoolTime RegeneratingResource::coolTime() const {
  return {timeFormatAsHMS(secondsToNext()), timeFormatAsHMS(secondsToFull())};
}

}  // namespace vyn
