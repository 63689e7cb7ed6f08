#include "game/battle/modes/battle_mode.h"
#include "game/battle/results/fight_stats.h"
#include "game/battle/results/send_result.h"
#include "game/modes/march/march.h"
#include "names/CampaignType.h"
#include "names/TeamType.h"

namespace vyn {
namespace {

void marchResult(Fight& fight, bool exited) {
  if (exited) return;
  const bool isWon = fight.getBattleStar() > 0;
  if (isWon) fight.battle().reMpHp();
  Value request{{"is_reborn", 0},
                {"begun", fight.params["begun"]},
                {"win", isWon},
                {"hero_status",
                 heroStatuses(fight, TeamType::A, {.zeroOnTimeOut = true, .withPlayer = true})},
                {"enemy_status", heroStatuses(fight, TeamType::B, {.zeroOnTimeOut = true})}};
  if (!fight.isHidden()) {
    request.set("formation", fight.params["formation"]);
    addRentPet(request, fight);
    request.set("cost_drink", fight.params["power_drink"].toInt() - fight.medicineNum);
  }
  model<March>().reportFight(request,
                             whenRecorded(fight, [&fight](auto&) { finishAfter(fight, 2); }));
}

const Registered<BattleMode> marchMode{
    {.types = {CampaignType::MARCH},
     .setUp =
         [](Fight& fight, BattleSetup&) {
           const Value& drinks = model<March>().mapInfo["power_drink"];
           fight.params.set("power_drink", drinks);  // kept here, since a new day brings others
           fight.medicineNum = drinks.toInt();
         },
     .result = marchResult,
     .leavesEarly = true,
     .hiddenResult = [](Fight& fight) { marchResult(fight, false); }}};

}  // namespace
}  // namespace vyn
