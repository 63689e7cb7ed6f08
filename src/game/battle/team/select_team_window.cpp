#include "game/battle/team/select_team_window.h"

#include "base/names/constants.h"
#include "game/battle/rules/battle_table.h"
#include "game/guide/guide_window.h"
#include "game/state/hero/teams/teams.h"
#include "game/state/progress/story_data.h"
#include "game/ui/window.h"
#include "names/GuideStoryType.h"
#include "names/SelectSpType.h"

namespace vyn {

WINDOW(SelectTeamWindow)

namespace {
// The window "select_team_old" is the same in the older look.
struct SelectTeamOldWindow : SelectTeamWindow {
  SelectTeamOldWindow() : SelectTeamWindow(Look::Older) {}
};
WINDOW(SelectTeamOldWindow)
}  // namespace

void SelectTeamWindow::readParams(const Value& params) {
  BaseSelectTeamWindow::readParams(params);
  params_ = params;
  if (type != SelectTeamType::CAMPAIGN) return;
  isAssistBattle = assistID != 0 && checkIsAssistBattle();
  if (!isAssistBattle) return awakeMissionInit();
  // The guest is in no list, so once out of the team it could never come back.
  selectSpType = SelectSpType::ASSIST;
  noPreset = true;
}

bool SelectTeamWindow::canHeroJoinBattle(const Hero& hero) const {
  const bool hasLevel = hero.getLevel() >= tables::battle->levLimit(campaignID);
  return hasFlag(hero, "isAssist") || (hasLevel && BaseSelectTeamWindow::canHeroJoinBattle(hero));
}

// Keeps those of the last team who can still join.
void SelectTeamWindow::initPreHeros(bool hidden) {
  std::erase_if(preHeros_, [this](const Ref<Hero>& hero) {
    return !canHeroJoinBattle(*hero) || isBanned(*hero) || checkHeroIsNotUse(*hero) ||
           checkHeroIsDead(*hero);
  });
  BaseSelectTeamWindow::initPreHeros(hidden);
}

void SelectTeamWindow::initPrePets(bool hidden) {
  std::erase_if(prePet_, [this](const Ref<Pet>& pet) { return !canPetJoinBattle(*pet); });
  BaseSelectTeamWindow::initPrePets(hidden);
}

// -- Into the battle

void SelectTeamWindow::startBattle() {
  if (team_.empty() || (showEnemy && enemyHeroes_.empty())) {
    battleBegan = false;
    return;
  }
  // A team with a guest is for one fight only, so it isn't recorded.
  if (checkCanLoadPreFormation() && !isAssistBattle) recordFormation();
  requestFight(battleParams());
}

Value SelectTeamWindow::fightParams() const {
  Value fight{{"campaign_id", campaignID},
              {"campaign_type", campaignType},
              {"formation", getFormationStr(selectedHeros())}};
  if (const Ref<Hero> hero = selectMerHero()) {
    fight.set("rent_formation", getFormationStr({hero}));
    fight.set("rent_player_id", hero->notes["player_id"]);
  }
  if (const Ref<Pet> pet = selectMerPet()) {
    fight.set("rent_pet_id", pet->getPetID()).set("rent_pet_player_id", pet->notes["player_id"]);
  } else if (!petTeam_.empty()) {
    fight.set("pet_id", selectedPetID());
  }
  return fight;
}

BattleParams SelectTeamWindow::battleParams() const {
  const Heroes heroes = selectedHeros();
  const int fought = getBattleID().battleID;
  const Value fight = fightParams();
  const auto listOf = [](const Ref<Pet>& pet) { return pet ? Value::list({pet}) : Value::list(); };

  BattleParams battle = params_;
  battle.remove("awards");  // here they change heroes; a battle would hand them out
  battle.set("campaignType", campaignType).set("campaignID", campaignID).set("battleID", fought);
  battle.set("herosA", heroes).set("petsA", listOf(selectedPet())).set("petsB", listOf(enemyPets_));
  battle.set("herosB",
             enemyHeroes_.empty() ? monstersOf(fought) : Value::list({Value(enemyHeroes_)}));
  battle.set("formation", fight["formation"]).set("fightParams", fight);
  battle.set("rent_pet_id", fight["rent_pet_id"]);
  if (selectMerHero()) battle.set("rentFlag", true);
  if (isAssistBattle &&
      std::ranges::any_of(heroes, [](auto& hero) { return hasFlag(*hero, "isAssist"); })) {
    battle.set("isAssist", true);
    battle.set("assistID", assistID);
  }
  if (awakeMission) {
    battle.set("awakeStage", awakeMission->stage);
    if (awakeMission->isPet) {
      battle.set("isPetAwakeCampaign", true).set("awakePet", awakeUnit);
      battle.set("petAwakeMissionID", awakeMission->id);
      battle.set("petAwakeMissionGoalType", awakeMission->goalType);
    } else {
      battle.set("isAwakeCampaign", true).set("awakeHero", awakeUnit);
      battle.set("awakeMissionID", awakeMission->id);
      battle.set("awakeMissionGoalType", awakeMission->goalType);
    }
  }
  return battle;
}

void SelectTeamWindow::enterBattle(const BattleParams& battle) {
  for (const Ref<Hero>& hero : selectedHeros())
    hero->notes.set("healthStatus", healthStatusOf(*hero));
  WindowManager::get().deleteWindowHistory(name());
  prepareReturn();
  pushBattleScene(battle);
}

void SelectTeamWindow::prepareReturn() {
  WindowManager::get().deleteWindowHistory("confirm_rent");
  const auto& history = WindowManager::get().getWindowHistory();
  if (!history.empty()) setReturnWindow(std::string(history.back().name));
}

// -- The first guide

void SelectTeamWindow::playGuide() {
  if (type != SelectTeamType::CAMPAIGN || campaignID == 0 || !StoryData::get().isDuaringGuide())
    return;
  setIDBeforeGuideWnd();
  const int id = guideStep();
  const bool choosesHero = id == GuideStoryType::GUIDE_FIGHT_4_THREE ||
                           (id >= GuideStoryType::GUIDE_CAMPAIGN_SELECT_TEAM_ONE &&
                            id <= GuideStoryType::GUIDE_CAMPAIGN_SELECT_TEAM_THREE);
  if (!choosesHero && !checkGuideIntoBattle()) return;

  closeWindow("guide");
  const Ref<Node> cell = team_.size() < MAX_TEAM_MEMBER_NUM ? getGuideHeroCell() : Ref<Node>();
  if (choosesHero) {
    if (cell) showGuideWnd(*cell, {.hand = Side::Below, .tip = {850, 330}});
    // The last of these steps repeats until the team is full or no hero is left.
    const bool hasMore =
        team_.size() + 1 < std::min<size_t>(selfPlayer().getHeros().size(), MAX_TEAM_MEMBER_NUM);
    if (!cell || !hasMore || id != GuideStoryType::GUIDE_CAMPAIGN_SELECT_TEAM_THREE) {
      setIDAfterGuideWnd();
    }
    if (!cell) playGuide();
  } else if (cell) {
    // There is room in the team, perhaps since the last one was recorded on another device.
    showGuideWnd(*cell, {.hand = Side::Below, .tip = {850, 330}, .text = tr("GUIDE_TAKE_ALONG")});
  } else {
    showGuideWnd(*button("button_battle"), {.tip = {700, 330}, .isRound = false});
    setIDAfterGuideWnd();
  }
}

}  // namespace vyn
