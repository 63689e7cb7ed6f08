#pragma once

#include "base/models/model.h"
#include "game/state/player/regenerating_resource.h"

namespace vyn {

// The points with which the player searches for treasure. They come back with time.
class TreasurePoints : public BaseModel {
 public:
  void applyPoints(const Value& reply);

  // Brings the points up to date first.
  CoolTime getNextTreasureSPCoolTime();
  int64_t treasureSP = 0, lastTreasureSP = 0;
  int buyTreasureSPTimes = 0;
};

}  // namespace vyn
