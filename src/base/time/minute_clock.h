#pragma once

#include "base/text/format.h"

namespace vyn {

// "01:05". The minutes go on past 59, where DurationStyle::Clock turns to hours.
inline std::string minuteClock(int64_t seconds) {
  return format("%02d:%02d", seconds / 60, seconds % 60);
}

}  // namespace vyn
