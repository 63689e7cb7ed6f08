// How a team selection leads into the battle, and the teams that it may begin with.
#include "base/data/lists.h"
#include "base/names/constants.h"
#include "game/battle/rules/battle_table.h"
#include "game/battle/team/base_select_team.h"
#include "game/battle/team/formation.h"
#include "game/state/progress/campaign_tables.h"
#include "game/state/progress/story_data.h"
#include "game/state/progress/world_map.h"
#include "game/ui/window.h"
#include "names/AwakeStage3MissionType.h"
#include "names/CampaignType.h"
#include "names/ConfirmRent.h"
#include "names/GuideStoryType.h"
#include "names/StatID.h"

namespace vyn {

// -- The button

Ref<Button> BaseSelectTeamWindow::getBattleBtn() {
  setShown({{"button_battle", true}, {"button_ok", false}});
  const auto fight = [this] {
    if (!checkCanStartBattle() || battleBegan || !mayFightNow()) return;
    playButtonSound();
    closeWindow("guide");
    beforeStartBattle();
  };
  onTap("button_battle", fight, {.sound = "none", .press = [this] { checkCanStartBattle(); }});
  return button("button_battle");
}

Ref<Button> BaseSelectTeamWindow::useOkButton(std::function<void()> save) {
  setShown({{"button_battle", false}, {"button_ok", true}});
  onTap("button_ok", [this, save] {
    if (team_.empty()) return toast(tr("BATTLE_NO_HERO"));
    save();
  });
  return button("button_ok");
}

// A rented hero or a guest can't fight alone.
bool BaseSelectTeamWindow::checkCanStartBattle() const {
  const Heroes heroes = selectedHeros();
  const bool mayFight =
      heroes.size() > 1 || (heroes.size() == 1 && heroes[0]->getHeroID() >= 0 && !selectMerHero());
  if (!mayFight) toast(tr("BATTLE_NO_HERO"));
  return mayFight;
}

void BaseSelectTeamWindow::beforeStartBattle() {
  const Ref<Hero> hero = selectMerHero();
  const Ref<Pet> pet = selectMerPet();
  if (hero && !hasFlag(*hero, "have_rent")) {
    openWindow("confirm_rent", {{"hero", hero}, {"type", ConfirmRent::HERO}, {"window", name()}});
  } else if (pet && hasFlag(*pet, "can_rent")) {
    openWindow("confirm_rent", {{"hero", pet}, {"type", ConfirmRent::PET}, {"window", name()}});
  } else {
    beginBattle();
  }
}

void BaseSelectTeamWindow::willClose(const Value&) { closeWindow("confirm_rent"); }

BaseSelectTeamWindow::BattleChoice BaseSelectTeamWindow::getBattleID() const {
  if (campaignType == CampaignType::NORMAL) {
    const int first = tables::campaign->firstFightID(campaignID);
    if (first != 0 && model<WorldMap>().starOf(campaignID) <= 0) return {first, true};
  }
  return {battleID, false};
}

// -- The last team

void BaseSelectTeamWindow::recordFormation() const {
  std::string text;
  for (const Ref<Hero>& hero : selectedHeros()) {
    // The id of a guest, -1, would be read as that of a rented hero.
    if (!isRented(*hero) && hero->getHeroID() >= 0) text += format("%d|", hero->getHeroID());
  }
  if (isPet() && !petTeam_.empty()) text += selectMerPet() ? "," : format(",%d|", selectedPetID());
  db::record<Formation>().setFormationData(campaignType, text);
}

// Takes the heroes from this window's own list, which may hold copies of another strength.
void BaseSelectTeamWindow::loadPreFormation() {
  std::vector<std::vector<int>> parts = db::record<Formation>().getFormationData(campaignType);
  parts.resize(2);
  const auto heroAmong = [](const Heroes& heroes, int64_t id) {
    const auto found = std::ranges::find(heroes, id, &Hero::getHeroID);
    return found == heroes.end() ? Ref<Hero>() : *found;
  };
  const Heroes own = getHeros();
  preHeros_.clear();
  for (const int64_t id : parts[0]) {
    const Ref<Hero> hero = id < 0 ? heroAmong(allTeamHeros, -id) : heroAmong(own, id);
    if (hero && preHeros_.size() < MAX_TEAM_MEMBER_NUM) preHeros_.push_back(hero);
  }
  for (const Ref<Pet>& pet : getPets()) {
    const bool wasThere = isInTable(parts[1], pet->getPetID());
    if (wasThere && prePet_.size() < MAX_PET_NUMBER) prePet_.push_back(pet);
  }
}

// -- Teams that a stage asks for

static std::string awakeGoalText(const AwakeningFight& mission, const Unit& unit) {
  const std::string key = format("AWAKE_SELECT_TEAM_TIP%d", mission.goalType);
  switch (mission.goalType) {
    case AwakeStage3MissionType::SELF_KILL:
    case AwakeStage3MissionType::ALONE_KILL:
      return tr(key, unit.getName());
    case AwakeStage3MissionType::DAMAGE_ACHIEVE:
      return tr(key, mission.challengeNums);
    case AwakeStage3MissionType::ALL_ALIVE:
      return tr(key);
    default:
      return {};
  }
}

// A pet's second stage is a trial only where it names a goal.
static bool isTrial(const AwakeningFight& mission) {
  return mission.isPet ? mission.stage == 2 && mission.goalType != 0 : mission.stage == 3;
}

// A result can report only one awakening, so the first counts.
void BaseSelectTeamWindow::awakeMissionInit() {
  for (const AwakeningFightSource& source : Registered<AwakeningFightSource>::all()) {
    const std::optional<AwakeningFight> mission = source.running();
    if (!mission || !isTrial(*mission) || mission->campaignID != campaignID) continue;
    const int tableID = mission->beforeAwakenID;
    awakeUnit = mission->isPet ? Ref<Unit>(selfPlayer().getPetByTableID(tableID))
                               : Ref<Unit>(selfPlayer().getHeroByTableID(tableID));
    if (!awakeUnit) continue;
    if (mission->isPet) {
      prePet_ = {awakeUnit.as<Pet>()};
    } else {
      preHeros_ = {awakeUnit.as<Hero>()};
    }
    awakeMission = mission;
    awakeLine_ = awakeGoalText(*mission, *awakeUnit);
    return;
  }
}

bool BaseSelectTeamWindow::checkIsAssistBattle() {
  const BattleChoice battle = getBattleID();
  if (!battle.isFirstFight) return false;
  preHeros_.clear();
  const std::vector<int>& guests = tables::battle->assistPartner(battle.battleID);
  if (guests.size() != 2 || (assistID != 1 && assistID != 2)) return false;

  assistHeroID = guests[static_cast<size_t>(assistID - 1)];
  const Ref<Hero> guest = Hero::fromTable(assistHeroID);
  guest->notes.set("isAssist", true);
  preHeros_ = {guest};
  for (int heroID = 1; heroID < MAX_TEAM_MEMBER_NUM; ++heroID) {
    if (Ref<Hero> hero = selfPlayer().getHeroByID(heroID)) preHeros_.push_back(hero);
  }
  std::ranges::stable_sort(preHeros_, {}, [](const auto& hero) { return hero->getDistance(); });
  return true;
}

// -- The first guide

namespace {

using step = GuideStoryType;

struct GuideMove {
  int from, to;
  int log = 0;  // of StatID
  bool isSaved = false;
};
constexpr GuideMove movesBeforeGuide[] = {{step::GUIDE_FIGHT_4_ONE, step::GUIDE_FIGHT_4_TWO},
                                          {step::GUIDE_FIGHT_2_ONE, step::GUIDE_FIGHT_2_TWO},
                                          {step::GUIDE_FIGHT_3_START, step::GUIDE_FIGHT_3_ONE}};
constexpr GuideMove movesAfterGuide[] = {
    {step::GUIDE_CAMPAIGN_SELECT_TEAM_ONE, step::GUIDE_CAMPAIGN_SELECT_TEAM_TWO},
    {step::GUIDE_CAMPAIGN_SELECT_TEAM_TWO, step::GUIDE_CAMPAIGN_SELECT_TEAM_THREE},
    {step::GUIDE_CAMPAIGN_SELECT_TEAM_THREE, step::GUIDE_CAMPAIGN_SELECT_TEAM_FOUR},
    {step::GUIDE_CAMPAIGN_SELECT_TEAM_FOUR, step::GUIDE_CAMPAIGN_RESULT},
    {step::GUIDE_MISSION_END, step::GUIDE_LEVUP_START, 0, true},
    {step::GUIDE_FIGHT_2_THREE, step::GUIDE_FIGHT_2_FOUR, StatID::ID_FIGHT_2_3},
    {step::GUIDE_FIGHT_3_TWO, step::GUIDE_FIGHT_3_THREE, StatID::ID_FIGHT_3_3},
    {step::GUIDE_FIGHT_4_FOUR, step::GUIDE_FIGHT_4_END, StatID::ID_FIGHT_4_4, true},
    {step::GUIDE_FIGHT_4_THREE, step::GUIDE_FIGHT_4_FOUR, StatID::ID_FIGHT_4_3}};

void moveGuide(std::span<const GuideMove> moves) {
  StoryData& story = StoryData::get();
  const auto move = std::ranges::find(moves, story.getGuideID(), &GuideMove::from);
  if (move == moves.end()) return;
  if (move->log) selfPlayer().sendOperationLog(move->log);
  story.setGuideID(move->to);
  if (move->isSaved) story.persist();
}

}  // namespace

void BaseSelectTeamWindow::setIDBeforeGuideWnd() {
  if (guideStep() >= step::GUIDE_CAMPAIGN_END) return moveGuide(movesBeforeGuide);
  StoryData::get().setGuideID(step::GUIDE_CAMPAIGN_MAP_DETAIL);
}

void BaseSelectTeamWindow::setIDAfterGuideWnd() { moveGuide(movesAfterGuide); }

bool BaseSelectTeamWindow::checkGuideIntoBattle() {
  const int id = guideStep();
  return id == step::GUIDE_CAMPAIGN_SELECT_TEAM_FOUR || id == step::GUIDE_MISSION_END ||
         id == step::GUIDE_FIGHT_2_THREE || id == step::GUIDE_FIGHT_3_TWO ||
         id == step::GUIDE_FIGHT_4_FOUR;
}

// Skips heroes who are in the team already: a tap would take them out.
Ref<Node> BaseSelectTeamWindow::getGuideHeroCell(int tableID) const {
  if (guideStep() == step::GUIDE_FIGHT_4_THREE) tableID = 10001004;
  Ref<Node> first;
  for (const Ref<Unit>& hero : listed_) {
    const Ref<Node> cell = cellOf(*hero);
    if (!cell || team_.find(*hero)) continue;
    if (hero->getTableID() == tableID) return cell;
    if (!first) first = cell;
  }
  return first;
}

}  // namespace vyn
