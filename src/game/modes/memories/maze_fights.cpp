// The fights of the maze: who may go, and how the wounds of both sides are reported afterwards.
#include "game/battle/results/fight_stats.h"
#include "game/battle/results/finish_battle.h"
#include "game/battle/results/send_result.h"
#include "game/battle/team/select_team_window.h"
#include "game/modes/memories/memories_of_school.h"
#include "game/ui/window.h"
#include "names/CampaignType.h"
#include "names/TeamType.h"

namespace vyn {
namespace {

// Monsters are fought here, from the wave and with the life at which they were left. Against a
// rival (pvp 1) the server fights, and its report is shown.
class MazeSelectTeam : public SelectTeamWindow {
  void readParams(const Value& params) override {
    SelectTeamWindow::readParams(params);
    heroStatus_ = memories_.getHeroStatus();
    bannedHeros = memories_.getBanList();
  }

  void requestFight(BattleParams battle) override {
    // A failed request calls nothing here, and the team must not stay locked.
    battleBegan = false;
    const Value request = Value(battle["fightParams"]).set("grid_pos", memories_.getBattleGrid());
    if (battle["pvp"].toInt() == 1) {
      return memories_.fightPlayer(
          request, {memories_, [](int, const Value& reply) { showRivalFight(reply); }});
    }
    memories_.startFight(request, ifOk([this, battle] { fightMonsters(battle); }));
  }

  void fightMonsters(BattleParams battle) {
    const auto [wounds, round] = memories_.getTempEnemiesInfo();
    for (const Value& monster : battle["herosB"][round - 1]) {
      const Ref<Hero> hero = monster.as<Hero>();
      hero->notes.set("healthStatus", wounds[std::to_string(hero->getTableID())]);
    }
    battleBegan = true;
    enterBattle(battle.set("currentGroup", round));
  }

  static void showRivalFight(const Value& reply) {
    const auto replay = replayParams(reply["battle_info"]["report"],
                                     {{"campaignType", CampaignType::MEMORIES_OF_SCHOOL},
                                      {"battleID", reply["battle_info"]["battle_id"]},
                                      {"pvp", 1},
                                      {"memories_awards", reply["awards"]}});
    closeWindow(WindowName::SelectTeamWnd, {.immediately = true});
    if (!replay) return selfPlayer().showRewards(reply["awards"]);
    setReturnWindow("memories_of_school");
    pushBattleScene(*replay);
  }

  void prepareReturn() override { setReturnWindow("memories_of_school"); }

  MemoriesOfSchool& memories_ = model<MemoriesOfSchool>();
};
SELECT_TEAM(MazeSelectTeam, mazeTeamType)

Value mazeOutcome(const Fight& fight) {
  Value own = Value::record(), enemies = Value::record();
  for (const Value& status : heroStatuses(fight, TeamType::A))
    own.set(status["hero_id"].text(), status);
  for (const Fighter* fighter : fight.battle().team(TeamType::B)) {
    if (fighter->record().summonType != summonMonsterType::None) continue;
    enemies.set(std::to_string(fighter->record().tableID),
                {{"hero_id", fighter->record().heroID},
                 {"hp", fighter->getHp()},
                 {"mp", fighter->getEnergy()},
                 {"is_reborn", fighter->hasReborned() ? 1 : 0}});
  }
  const bool walksOn = fight.battle().phase() == Battle::Phase::Walking;
  return {{"formation", fight.params["formation"]},
          {"pet_id", petIDOf(fight)},
          {"is_win", fight.getBattleStar() > 0 ? 1 : 0},
          {"grid_pos", model<MemoriesOfSchool>().getBattleGrid()},
          {"heroes_status", own},
          {"enemies_status", enemies},
          {"round", fight.battle().wave() + walksOn}};
}

void memoriesOfSchoolResult(Fight& fight, bool) {
  if (fight.params["pvp"].toInt() == 1 || fight.isReplayReport()) return finishBattle(fight);
  const auto recorded = [&fight](const Value& reply) {
    fight.rewards.add(reply["awards"], FightRewards::InPopup);
    finishBattle(fight);
  };
  model<MemoriesOfSchool>().fightMonster(
      mazeOutcome(fight),
      whenRecorded(fight, recorded, [&fight](const Value&) { finishBattle(fight); }));
}

const Registered<BattleMode> memoriesMode{{.types = {CampaignType::MEMORIES_OF_SCHOOL},
                                           .result = memoriesOfSchoolResult,
                                           .endsReplays = true}};

}  // namespace
}  // namespace vyn
