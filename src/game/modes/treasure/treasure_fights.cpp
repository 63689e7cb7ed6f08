#include "game/battle/modes/battle_mode.h"
#include "game/battle/results/fight_stats.h"
#include "game/battle/results/send_result.h"
#include "game/modes/treasure/treasure.h"
#include "game/modes/treasure/treasure_tables.h"
#include "names/CampaignType.h"
#include "names/TeamType.h"

namespace vyn {
namespace {

void treasureResult(Fight& fight, bool exited) {
  if (exited) return;
  const bool isWon = fight.getBattleStar() > 0;
  const Value ours = heroStatuses(fight, TeamType::A, {.zeroOnTimeOut = true});
  const Value theirs = heroStatuses(fight, TeamType::B, {.zeroOnTimeOut = true});
  if (!isWon) {
    model<Treasure>().updateHeroStatus(ours, true);
    model<Treasure>().updateHeroStatus(theirs, false);
  }
  model<Treasure>().reportFight({{"win", isWon},
                                 {"report", fight.writeReport()},
                                 {"hero_status", ours},
                                 {"enemy_status", theirs}},
                                whenRecorded(fight, [&fight](auto&) { finishAfter(fight, 2); }));
}

std::vector<std::string> treasureGround(const BattleParams& params) {
  const std::string& map = tables::treasure->map(params["treasureAwardType"].toInt());
  return map.empty() ? std::vector<std::string>() : std::vector{map};
}

const Registered<BattleMode> treasureMode{
    {.types = {CampaignType::TREASURE},
     .maps = treasureGround,
     .result = treasureResult,
     .leavesEarly = true,
     .hiddenResult = [](Fight& fight) { treasureResult(fight, false); }}};

}  // namespace
}  // namespace vyn
