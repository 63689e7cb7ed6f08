#include "game/events/festivals/sakura/kitchen/fights.h"

#include "base/tables/hero.h"
#include "game/battle/results/fight_end.h"
#include "game/battle/rules/battle_setup.h"
#include "game/battle/team/select_team_window.h"
#include "game/home/restore.h"
#include "game/ui/window.h"
#include "names/CampaignType.h"
#include "names/SelectTeamType.h"

namespace vyn {

void chooseTeam(int campaignType, int stage, int battle, const std::vector<int>& rivals, int pet) {
  Value params{{"type", SelectTeamType::SAKURA},
               {"campaignType", campaignType},
               {"campaignID", stage},
               {"battleID", battle}};
  if (!rivals.empty()) {
    params.set("showEnemy", true).set("enemyHeroes", Sakura::rivals(rivals));
  }
  if (pet != 0) params.set("enemyPets", Sakura::populatePetWithTableID(pet));
  openWindow(WindowName::SelectTeamWnd, params);
}

namespace {

// Begins with the last team of these fights, whichever it was.
class SakuraSelectTeam : public SelectTeamWindow {
  void readParams(const Value& params) override {
    SelectTeamWindow::readParams(params);
    preHeros_ = kitchen_.getPreHeros();
    prePet_ = kitchen_.getPrePet();
  }
  bool checkCanLoadPreFormation() const override { return false; }

  void requestFight(BattleParams battle) override {
    const std::string formation = battle["formation"].text();
    kitchen_.setPreHerosFormation(formation);
    kitchen_.setPrePetFormation(selectedPetID());
    kitchen_.startFight(campaignType, campaignID, formation, selectedPetID(),
                        ifStarted([this, battle] { enterBattle(battle); }));
  }

  Sakura& kitchen_ = model<Sakura>();
};
SELECT_TEAM(SakuraSelectTeam, SelectTeamType::SAKURA)

// -- "sakura_battle": the road of the blossoms

class SakuraBattleWindow : public BaseWindow {
  void willOpen(const Value&) override {
    follow(kitchen_);
    addTopSidebar(*this, {.title = tr("SAKURA_BATTLE")});
    onTap("fight", [this] { fight(); });
    std::vector<Reward> helped;
    for (int hero : tables::activitySakura2Buff->ids()) helped.push_back({hero, 0});
    showRewards(*node("helped"), helped);
  }

  void showState() override {
    const int now = kitchen_.nowCampaign();
    std::vector<int> way;
    for (int stage = stages_.first(); stage != 0; stage = stages_.nextCampaignId(stage)) {
      way.push_back(stage);
    }
    const auto reached = std::ranges::find(way, now) - way.begin();
    list("way")->show(way, [reached](LayoutHost& cell, int stage, size_t place) {
      showStage(cell, stage, static_cast<ptrdiff_t>(place) - reached);
    });
    if (std::exchange(shown_, now) != now) {
      list("way")->scrollToEntry(static_cast<size_t>(std::max<ptrdiff_t>(reached - 1, 0)));
    }
    const bool isDone = now == 0;
    setTexts({{"name", isDone ? tr("SAKURA_ROAD_DONE") : stages_.campaignName(now)},
              {"about", isDone ? tr("SAKURA_ROAD_DONE_TEXT") : stages_.campaignDes(now)}});
    setShown({{"fight", !isDone}, {"awards_caption", !isDone}, {"helped_card", !isDone}});
    std::vector<Reward> rewards;
    for (int item : stages_.itemDisplay(now)) rewards.push_back({item, 0});
    showRewards(*node("awards"), rewards);
  }

  // `ahead`: below 0 for those that were won, 0 for the one that is next.
  static void showStage(LayoutHost& cell, int stage, ptrdiff_t ahead) {
    const ActivitySakura2CampaignTable& stages = *tables::activitySakura2Campaign;
    cell.setTexts({{"name", stages.campaignName(stage)}});
    cell.setShown({{"won", ahead < 0}, {"now", ahead == 0}, {"lock", ahead > 0}});
    cell.picture("face")->setPicture(tables::model->avatar(stages.avatar(stage)));
    if (ahead > 0) cell.node("face")->setOpacity(110);
  }

  void fight() {
    const int stage = kitchen_.nowCampaign();
    const auto choose = [this, stage] {
      chooseTeam(CampaignType::SAKURA2_WAR, stage, stages_.fightId(stage),
                 stages_.monsterDisplay(stage));
    };
    const std::string& story = stages_.preWarStory(stage);
    if (story.empty() || std::exchange(kitchen_.toldCampaign, stage) == stage) return choose();
    openWindow("school_story_talk", {{"talk_id", story}, {"callback", choose}});
  }

  Sakura& kitchen_ = model<Sakura>();
  const ActivitySakura2CampaignTable& stages_ = *tables::activitySakura2Campaign;
  int shown_ = -1;
};
WINDOW(SakuraBattleWindow)

// -- The fight

void giveBuffs(Fight&, BattleSetup& setup) {
  for (FighterRecord& fighter : setup.teamA) {
    const int before = tables::hero->beforeAwaken(fighter.tableID);
    const std::vector<int>& buffs =
        tables::activitySakura2Buff->buff(before > 0 ? before : fighter.tableID);
    fighter.buffs.insert(fighter.buffs.end(), buffs.begin(), buffs.end());
  }
}

// A stage that isn't the next one any more counts for nothing.
void sendWar(const Value& told, Done done) {
  Sakura& kitchen = model<Sakura>();
  const int stage = told["campaign_id"].toInt();
  if (stage != kitchen.nowCampaign()) return done(error::OK, Value::record());
  const bool isWon = told["star"].toInt() > 0;
  kitchen.fightResult(told, done.after(kitchen, [&kitchen, stage, isWon] {
    if (isWon) kitchen.wonCampaign = stage;
  }));
}

BattleMode warMode() {
  BattleMode mode = makeBattleMode({.types = {CampaignType::SAKURA2_WAR},
                                    .send = sendWar,
                                    .report = [](const Fight& fight) -> Value {
                                      return {{"campaign_id", fight.campaignID()},
                                              {"star", fight.getBattleStar()},
                                              {"campaign_type", fight.campaignType()},
                                              {"formation", fight.params["formation"]},
                                              {"pet_id", fight.params["fightParams"]["pet_id"]}};
                                    }});
  mode.setUp = giveBuffs;
  return mode;
}
const Registered<BattleMode> war{warMode()};

void returnToRoad(const SuspendedWindow&, const Value&) {
  const int won = std::exchange(model<Sakura>().wonCampaign, 0);
  const std::string& story = tables::activitySakura2Campaign->victoryStory(won);
  const auto open = [] { openWindow("sakura_battle"); };
  if (story.empty()) return open();
  openWindow("school_story_talk", {{"talk_id", story}, {"callback", open}});
}
const Registered<ReopenAfterBattle> backToTheRoad{
    {.names = {"sakura_battle"}, .open = returnToRoad}};

}  // namespace
}  // namespace vyn
