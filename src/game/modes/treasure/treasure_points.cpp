#include "game/modes/treasure/treasure_points.h"

#include "base/tables/misc.h"
#include "base/time/server_time.h"
#include "game/state/player/player_hooks.h"
#include "names/event.h"

namespace vyn {

MODEL(TreasurePoints)

static const Registered<OnPlayerRecord> hearOfPoints{
    {[](const Value&) { model<TreasurePoints>(); }}};

void TreasurePoints::onRegister() {
  for (int reply : {event::TREASURE_LOAD_SP_INFO, event::TREASURE_BUY_SP}) {
    registerEvent(reply, [this](const Event& event) {
      treasureSP = event.params()["sp"].integer();
      lastTreasureSP = event.params()["sp_last_refresh_time"].integer();
      buyTreasureSPTimes = event.params()["refresh_sp_times"].toInt();
    });
  }
}

CoolTime TreasurePoints::getNextTreasureSPCoolTime() {
  return Recovering(treasureSP, lastTreasureSP,
                    static_cast<int64_t>(tables::misc->treasureSPInterval),
                    tables::misc->treasureSPLimit, serverTime().getServerTime())
      .coolTime();
}

}  // namespace vyn
