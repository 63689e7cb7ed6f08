#include <gtest/gtest.h>

#include <set>

#include "base/tables/hero.h"
#include "base/tables/skill.h"
#include "engine/core/fence.h"
#include "engine/files/files.h"
#include "engine/files/paths.h"
#include "game/battle/rules/battle_table.h"
#include "game/battle/rules/fighter/buff_table.h"
#include "game/battle/rules/report.h"
#include "game/battle/rules/select_target.h"
#include "game/battle/rules/stars.h"
#include "game/state/hero/pet.h"
#include "game/state/hero/spirit_tables.h"
#include "names/CampaignType.h"
#include "names/ManualType.h"

namespace vyn {
namespace {

// Fights of the game's own heroes and monsters.
class WholeFights : public testing::Test {
 protected:
  WholeFights() { files().setSearchFolders({contentFolder()}); }
  ~WholeFights() override { endRun(); }

  FighterRecord pet(int level) {
    Ref<Pet> pet = make<Pet>();
    pet->initUnCollected(draws.drawOne(tables::hero->getPetsIgnoreShow()), 1,
                         {{"lev", level}, {"color", 7}, {"star", 2}});
    return recordOf(*pet);
  }

  std::vector<FighterRecord> someTeam(int level) {
    std::vector<FighterRecord> team;
    for (int id :
         draws.draw(tables::hero->getAllHeroes(), static_cast<size_t>(draws.whole(2, 5)))) {
      team.push_back(
          monsterRecord(id, {{"level", level}, {"color", draws.whole(1, 9)}, {"star", 3}}));
      if (draws.chance(0.3)) team.back().spiritSuit = draws.drawOne(tables::spiritSuit->ids());
    }
    if (draws.chance(0.7)) team.push_back(pet(level));
    return team;
  }

  BattleSetup someFight(uint32_t seed) {
    draws.setSeed(seed);
    BattleSetup setup;
    setup.seed = seed;
    const bool isDuel = seed % 3 != 0;
    const int level = isDuel ? draws.whole(1, 90) : seed % 2 ? 35 : 90;
    setup.rules = BattleRules::of(isDuel ? CampaignType::ARENA : CampaignType::NORMAL);
    setup.teamA = someTeam(level);
    setup.waves = isDuel ? std::vector<std::vector<FighterRecord>>{someTeam(level)}
                         : wavesOf(seed % 2 ? 317002 : 317003);
    return setup;
  }

  // Taps, aims and switches at random, as a player might.
  void meddle(Battle& battle) {
    if (draws.chance(0.003)) battle.setAutoA(!battle.autoA());
    if (draws.chance(0.05)) battle.nextWave();
    for (const Fighter* fighter : battle.team(TeamType::A)) {
      if (!battle.checkEnergySkill(*fighter) || !draws.chance(0.1)) continue;
      const Fighter& foe = *draws.drawOne(battle.team(TeamType::B));
      Aim aim;
      aim.isDirection = fighter->manualType() == ManualType::Direction;
      if (fighter->manualType() == ManualType::Area) aim.position = foe.position;
      if (fighter->manualType() != ManualType::None && !aim.isDirection)
        aim.targets = std::vector{foe.id()};
      battle.fireEnergySkill(*fighter, aim);
    }
  }

  static void playOut(Battle& battle) {
    while (!battle.isEnded()) battle.tick();
  }

  // Everything by which a player could tell two fights apart.
  static std::vector<double> fateOf(const Battle& battle) {
    std::vector<double> numbers{static_cast<double>(battle.ticks()),
                                static_cast<double>(getBattleStar(battle))};
    for (int id = 1; const Fighter* fighter = battle.fighter(id); ++id) {
      numbers.insert(numbers.end(),
                     {fighter->getHp(), fighter->getEnergy(), fighter->harms, fighter->bearHarms,
                      static_cast<double>(fighter->dieCount), fighter->getX()});
    }
    return numbers;
  }

  Dice draws;
};

TEST_F(WholeFights, GoTheSameWayWatchedHiddenAndReplayedFromTheirReport) {
  std::set<int> played;
  int timeouts = 0;
  constexpr uint32_t fights = 240;
  for (uint32_t seed = 1; seed <= fights; ++seed) {
    BattleSetup setup = someFight(seed);
    Battle watched(setup);
    while (!watched.isEnded()) {
      ASSERT_LT(watched.ticks(), 4 * battleConst::seconds) << seed;
      meddle(watched);
      watched.tick();
      for (const BattleEvent& event : watched.takeEvents()) {
        if (auto* hit = std::get_if<battleEvent::Hit>(&event)) played.insert(hit->skillID);
      }
      for (const Battle::Missile& missile : watched.missiles()) {
        ASSERT_LT(std::abs(missile.position.y + missile.rotation), 3000) << missile.skillID;
      }
    }
    ASSERT_EQ(watched.error(), "");
    timeouts += watched.isTimeOut();
    const std::vector<double> fate = fateOf(watched);
    for (double number : fate) ASSERT_TRUE(std::isfinite(number)) << seed;
    for (const Fighter* fighter : watched.yOrder()) ASSERT_NEAR(fighter->getY(), 350, 300) << seed;

    setup.inputs = watched.inputs();
    ASSERT_EQ(fateOf(simulateBattle(setup)), fate) << seed;
    const Value report = parseJson(toJson(writeReport(watched))).value();
    Battle replay(replayOf(report, 0).value());
    playOut(replay);
    ASSERT_EQ(fateOf(replay), fate) << seed;
  }
  EXPECT_LT(timeouts, fights / 8);
  for (int id : tables::skill->ids()) {
    const SkillRow& skill = skillRow(id);
    const bool isAHeros = id / 10000 == 2000;
    const bool strikesItself =
        isTargetRule(skill.rule) && skill.children.empty() && skill.randomOrb.empty();
    EXPECT_TRUE(!isAHeros || !strikesItself || played.contains(id)) << id << " has never hit";
  }
}

TEST_F(WholeFights, AReportThatOnlyListsItsFightersKeepsItsSurvivorsAndItsStar) {
  BattleSetup setup = someFight(1);
  setup.teamA = {monsterRecord(10001006, {{"level", 1}})};
  Value report = writeReport(simulateBattle(setup));
  Value& hopeless = report.edit("fighter").edit("A|1");
  ASSERT_GT(hopeless["die_count"].toInt(), 0);
  hopeless.remove("replay");
  hopeless.set("die_count", -1);
  report.set("star", "2");

  Battle replay(replayOf(report, CampaignType::ARENA).value());
  playOut(replay);
  EXPECT_FALSE(replay.getFighterByIndex("A|1")->isDeath());
  EXPECT_EQ(replay.getFighterByIndex("A|1")->record().unit.as<Unit>()->getTableID(), 10001006);
  EXPECT_EQ(getBattleStar(replay), 2);
}

TEST_F(WholeFights, ADamagedReportIsRefusedOrStillEnds) {
  EXPECT_FALSE(replayOf({}, 0));
  EXPECT_FALSE(replayOf({{"fighter", {{"A|1", {{"hero", "nobody"}}}}}}, 0));
  const std::string text = toJson(writeReport(simulateBattle(someFight(3))));
  const char* const nonsense[] = {"-1", "0", "1999999999", "-1e14", "1e300", "null", "[]", "\"x\""};
  for (int trial = 0; trial < 150; ++trial) {
    const size_t from =
        text.find(':', static_cast<size_t>(draws.whole(0, static_cast<int>(text.size()) - 20))) + 1;
    const size_t to = text.find_first_of(",}", from);
    const auto report = parseJson(text.substr(0, from) + nonsense[trial % 8] + text.substr(to));
    if (const auto setup = replayOf(report.value_or(Value()), 0)) {
      EXPECT_LT(simulateBattle(*setup).ticks(), 40 * battleConst::seconds);
    }
  }
}

TEST_F(WholeFights, RowsReferOnlyToWhatExists) {
  const int errorsBefore = errorCount();
  auto isThere = [](const SkeletonFiles& named) {
    return named.empty() || (files().exists(named.skeleton) && files().exists(named.atlas));
  };
  const SkillTable& skills = *tables::skill;
  for (int id : skills.ids()) {
    const SkillRow& skill = skillRow(id);
    EXPECT_TRUE(skills.selectType(id) == "0" || skills.selectType(id).empty() ||
                isTargetRule(skill.rule))
        << id;
    for (int buff : skill.buffs) EXPECT_TRUE(tables::dbuff->has(buff)) << id;
    for (int monster : skill.summonMonster) EXPECT_TRUE(tables::hero->has(monster)) << id;
    for (const SkeletonFiles& effect : {skills.selfResource(id), skills.unitResource(id),
                                        skills.areaResource(id), skills.hurtResource(id)}) {
      EXPECT_TRUE(isThere(effect)) << effect.skeleton;
    }
    for (const std::string& sound : {skill.sound, skill.hitSound}) {
      EXPECT_TRUE(sound.empty() || files().exists(sound)) << sound;
    }
  }
  for (int id : tables::dbuff->ids()) EXPECT_TRUE(isThere(tables::dbuff->effectResource(id))) << id;
  for (int id : tables::hero->ids()) {
    const FighterRecord record = monsterRecord(id);
    EXPECT_FALSE(record.circle.empty()) << id;
    for (int skill : record.circle) EXPECT_TRUE(skills.has(skill)) << id;
    EXPECT_FALSE(figureRow(record.modelID).attackPoints.empty()) << id << " has no model_points";
  }
  for (int id : tables::battle->ids()) {
    for (const std::vector<int>& wave : tables::battle->monsters(id)) {
      for (int monster : wave) EXPECT_TRUE(tables::hero->has(monster)) << id;
    }
  }
  EXPECT_EQ(errorCount(), errorsBefore);
}

}  // namespace
}  // namespace vyn
