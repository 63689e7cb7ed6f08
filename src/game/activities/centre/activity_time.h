#pragma once

#include "base/vyn.h"

// When an activity runs, as the centre shows it.
namespace vyn {

struct ActivityTime {
  int64_t start = 0, end = 0;
  bool isForever = false;

  // Some activities start at a different time for each player.
  static ActivityTime of(const Value& record);
  bool isFinished() const;
  // "Ends today, 21:00:00", in the device's own zone.
  std::string createTimeTxt() const;
};

// Whether it is permanent or runs now, its last second included.
bool checkTime(const Value& record);

}  // namespace vyn
