#include "game/modes/treasure/treasure_points.h"

#include "base/tables/misc.h"
#include "base/time/server_time.h"

namespace vyn {

MODEL(TreasurePoints)

void TreasurePoints::applyPoints(const Value& reply) {
  treasureSP = reply["sp"].integer();
  lastTreasureSP = reply["sp_last_refresh_time"].integer();
  update(buyTreasureSPTimes, reply["refresh_sp_times"]);
}

CoolTime TreasurePoints::getNextTreasureSPCoolTime() {
  return RegeneratingResource(treasureSP, lastTreasureSP,
                              static_cast<int64_t>(tables::misc->treasureSPInterval),
                              tables::misc->treasureSPLimit, serverTime().getServerTime())
      .coolTime();
}

}  // namespace vyn
