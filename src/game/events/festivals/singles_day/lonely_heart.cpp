#include "base/text/progress.h"
#include "game/battle/results/event_endings.h"
#include "game/battle/results/fight_end.h"
#include "game/battle/results/fight_stats.h"
#include "game/battle/rules/battle_table.h"
#include "game/battle/team/rent_heroes.h"
#include "game/battle/team/select_team_window.h"
#include "game/events/festivals/singles_day/single_day.h"
#include "game/events/festivals/singles_day/single_day_tables.h"
#include "game/modes/campaign/stage_view.h"
#include "game/ui/window.h"
#include "names/CampaignType.h"
#include "names/event.h"

// The Lonely Heart, which the two companions fight, each alone.
namespace vyn {
namespace {

// "single_day_boss" {mission_id}: what it does, and who does well against it.
class SingleDayBossWindow : public BaseWindow {
  void willOpen(const Value& params) override {
    const int mission = params["mission_id"].toInt();
    const ActivitySingleMissionTable& missions = *tables::activitySingleMission;
    const int battle = missions.battleId(mission);
    setTexts({{"title", missions.bossName(mission)},
              {"task", missions.desc(mission)},
              {"skill_1", missions.skillTitle1(mission)},
              {"about_1", missions.skillTranslation1(mission)},
              {"skill_2", missions.skillTitle2(mission)},
              {"about_2", missions.skillTranslation2(mission)}});
    showStageModel(*node("boss"), {}, nth(tables::battle->fight1(battle), 1), 2.8f);
    std::vector<Reward> heroes;
    for (int hero : missions.heroRecommend(mission)) heroes.push_back({hero, 0});
    showRewards(*node("heroes"), heroes);
    onTap("fight", [this, mission, battle] {
      selectTeamWithRent(*this,
                         {{"type", SelectTeamType::SINGLE_DAY},
                          {"campaignType", CampaignType::SINGLE_DAY},
                          {"battleID", battle},
                          {"missionID", mission}},
                         [this] { close(); });
    });
  }
};
WINDOW(SingleDayBossWindow)

class SingleDaySelectTeam : public SelectTeamWindow {
  void requestFight(BattleParams battle) override {
    const Value team = Value(battle["fightParams"]).set("mission_id", battle["missionID"]);
    model<SingleDay>().startFight(team, ifStarted([this, battle] { enterBattle(battle); }));
  }
};
SELECT_TEAM(SingleDaySelectTeam, SelectTeamType::SINGLE_DAY)

// The end of the fight sends nothing: this is sent by the window that follows.
Value whatWasDone(const Fight& fight) {
  Value record{{"campaign_id", fight.campaignID()},
               {"total_damage", bossDamage(fight).total()},
               {"campaign_type", CampaignType::SINGLE_DAY},
               {"formation", fight.params["fightParams"]["formation"]},
               {"mission_id", fight.params["missionID"]}};
  addRentHero(record, fight);
  addRentPet(record, fight);
  return record;
}

const Registered<BattleMode> heartFights{
    makeBattleMode({.types = {CampaignType::SINGLE_DAY},
                    .report = whatWasDone,
                    .reportsExits = false,
                    .finish = [](Fight& fight, const Value&, const Value& record) {
                      finishSingleDayBattle(fight, record);
                    }})};

// "single_day_battle_result": reports the fight to the server, then shows how much is still
// missing.
class SingleDayBattleResultWindow : public BaseWindow {
  void willOpen(const Value& record) override {
    const int mission = record["mission_id"].toInt();
    setTexts({{"harm", record["total_damage"].integer()},
              {"task", tables::activitySingleMission->desc(mission)}});
    fillBar(*node("bar"), 0);
    onTap("leave", [this] { events().send({event::BATTLE_END_BACK_TO_MAIN, {}}); });
    model<SingleDay>().fightResult(record, ifOk([this, mission](const Value& reply) {
                                     const int64_t all = reply["total_damage"].integer();
                                     const int needed = letters::needed(mission);
                                     fillBar(*node("bar"),
                                             std::min(1.0, static_cast<double>(all) / needed));
                                     setTexts({{"all", progressText(all, needed)}});
                                     setShown({{"done", all >= needed}});
                                   }));
  }
};
WINDOW(SingleDayBattleResultWindow)

}  // namespace
}  // namespace vyn
