#include "game/events/festivals/snow/snow_fight.h"

#include "base/names/constants.h"
#include "game/battle/results/fight_end.h"
#include "game/battle/results/finish_battle.h"
#include "game/battle/rules/report.h"
#include "game/battle/team/select_team_window.h"
#include "game/events/festivals/snow/snow_activity.h"
#include "game/events/festivals/snow/snowman.h"
#include "game/home/restore.h"
#include "game/state/hero/teams/teams.h"
#include "game/ui/window.h"
#include "names/Activities.h"
#include "names/CampaignType.h"
#include "names/event.h"

namespace vyn {
namespace {

// -- The team. Its heroes are copies, as strong as the snowman.

class SnowSelectTeam : public SelectTeamWindow {
  bool isDefense() const { return type == SelectTeamType::SNOW_DEFENSE; }

  void readParams(const Value& params) override {
    SelectTeamWindow::readParams(params);
    banPet = noPreset = true;
    roster_ = snow_.team();
    if (!isDefense()) return;
    for (int id : snow_.defense()) {
      const auto hero =
          std::ranges::find_if(roster_, [id](auto& one) { return one->getHeroID() == id; });
      if (hero != roster_.end()) preHeros_.push_back(*hero);
    }
  }
  Heroes getHeros() const override { return roster_; }
  bool checkCanLoadPreFormation() const override { return !isDefense(); }

  Ref<Button> getBattleBtn() override {
    if (!isDefense()) return SelectTeamWindow::getBattleBtn();
    return useOkButton([this] {
      snow_.changeDefense(getFormationStr(selectedHeros()), ifOk([this] { close(); }));
    });
  }

  SnowActivity& snow_ = model<SnowActivity>();
  Heroes roster_;
};
SELECT_TEAM(SnowSelectTeam, SelectTeamType::SNOW, SelectTeamType::SNOW_DEFENSE)

// -- The fight

const Registered<OwnModeRules> mainRoles{{CampaignType::SNOW, [](BattleRules& rules) {
                                            rules.end = EndRule::MainRoles;
                                            rules.stars = StarRule::MainRole;
                                          }}};

Value resultOf(const Fight& fight) {
  return {{"enemy_id", fight.params["enemy_id"]},
          {"formation", fight.params["formation"]},
          {"report", toJson(writeReport(fight.battle()))}};
}

const Registered<BattleMode> snowFights{makeBattleMode(
    {.types = {CampaignType::SNOW},
     .send = [](const Value& told,
                Done done) { model<SnowActivity>().fightResult(told, std::move(done)); },
     .report = resultOf,
     .addRewards = [](FightRewards& rewards, const Value& reply) { rewards.add(reply["awards"]); },
     .finish =
         [](Fight& fight, const Value& reply, const Value&) {
           if (!fight.params["isShowResult"]) return finishBattle(fight);
           openEndWindow(
               fight, {"snow_battle_result", Value(reply).set("isWin", fight.getBattleStar() > 0)});
         }})};

// "snow_battle_result" {isWin, awards}
class SnowBattleResultWindow : public BaseWindow {
  void willOpen(const Value& params) override {
    const bool isWon = static_cast<bool>(params["isWin"]);
    const Value &info = snow_.getBattleResultInfo(), &old = snow_.infoBeforeBattle();
    const int before = old["rank"].toInt(), now = info["rank"].toInt();
    const int gained = std::max(info["points"].toInt() - old["points"].toInt(), 0);
    setTexts({{"result", tr(isWon ? "SNOW_WON" : "SNOW_LOST")},
              {"points", tr("SNOW_POINTS_GAINED", gained)},
              {"rank", now < 1        ? tr("NO_RANK_TEXT")
                       : before > now ? tr("SNOW_RANK_RISEN", before, now)
                                      : tr("ACTIVITY_OWN_RANK", now)}});
    showRewards(*node("awards"), rewardsOf(params["awards"]));
    onTap("leave", [this] { events().send({event::BATTLE_END_BACK_TO_MAIN, {}}); });
  }
  const SnowActivity& snow_ = model<SnowActivity>();
};
WINDOW(SnowBattleResultWindow)

const Registered<ReopenAfterBattle> backToTheField{
    {.names = {"snow_battle"}, .open = [](const SuspendedWindow&, const Value&) {
       openFeature("activities", {{"default_table_id", Activities::SnowActivity}});
       openFeature("snow_battle");
     }}};

}  // namespace

void chooseSnowTeam(const Value& enemy) {
  const Value& rival = enemy["enemy_info"];
  const Ref<ActivityHero> theirs = snowman::of(snowman::sideOf(rival));
  std::vector<Ref<Hero>> heroes;
  for (const Value& record : enemy["heros"]) heroes.push_back(Hero::from(record));
  snowman::formatNewHeros(heroes, theirs->getLevel(), theirs->getColor());
  openWindow(WindowName::SelectTeamWnd, {{"type", SelectTeamType::SNOW},
                                         {"campaignType", CampaignType::SNOW},
                                         {"battleID", MapBattleID::SNOW_ACTIVITY},
                                         {"showEnemy", true},
                                         {"enemyHeroes", heroes},
                                         {"main_role_a", model<SnowActivity>().getHero()},
                                         {"main_role_b", theirs},
                                         {"enemy_id", rival["enemy_id"]},
                                         {"isShowResult", true}});
}

void chooseSnowDefense() {
  openWindow(WindowName::SelectTeamWnd,
             {{"type", SelectTeamType::SNOW_DEFENSE}, {"campaignType", CampaignType::SNOW}});
}

}  // namespace vyn
