#include "game/battle/modes/battle_mode.h"
#include "game/battle/results/fight_figures.h"
#include "game/battle/results/send_result.h"
#include "game/modes/march/march.h"
#include "names/CampaignType.h"
#include "names/TeamType.h"
#include "names/mid.h"

namespace vyn {
namespace {

int marchDrinks() { return model<March>().mapInfo["power_drink"].toInt(); }

void marchResult(Fight& fight, bool exited) {
  if (exited) return;
  const bool isWon = fight.getBattleStar() > 0;
  if (isWon) fight.battle().reMpHp();
  Value request{{"is_reborn", 0},
                {"win", isWon},
                {"hero_status",
                 heroStatuses(fight, TeamType::A, {.zeroOnTimeOut = true, .withPlayer = true})},
                {"enemy_status", heroStatuses(fight, TeamType::B, {.zeroOnTimeOut = true})}};
  if (!fight.isHidden()) {
    request.set("formation", fight.params["formation"]);
    addRentPet(request, fight);
    request.set("cost_drink", std::max(marchDrinks() - fight.medicineNum, 0));
  }
  model<March>().tellFight(request,
                           whenRecorded(fight, [&fight](auto&) { finishAfter(fight, 2); }));
}

const Registered<BattleMode> marchMode{
    {.types = {CampaignType::MARCH},
     .setUp = [](Fight& fight, BattleSetup&) { fight.medicineNum = marchDrinks(); },
     .result = marchResult,
     .leavesEarly = true,
     .hiddenResult = [](Fight& fight) { marchResult(fight, false); }}};

}  // namespace
}  // namespace vyn
