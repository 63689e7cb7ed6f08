#include "tests/game/battle/rules/small_fights.h"

namespace vyn {
namespace {

class Attacks : public SmallFights {
 protected:
  // The frame, the target's place and the damage of each hit in the next ticks.
  using Hits = std::vector<std::tuple<int, double, double>>;
  Hits hits(int ticks) {
    Hits seen;
    for (const auto& [frame, hit] : watch<battleEvent::Hit>(battle, ticks)) {
      seen.emplace_back(frame, hit.target->getX(), std::round(hit.harm * 100) / 100);
    }
    return seen;
  }
  void writeSkills(const std::string& columns, const std::string& rows) {
    write("skill", "id type select_type attack_index unit_num ad " + columns + "\n" + rows);
  }
  static FighterRecord charged(int skillID) {
    FighterRecord record = with(dummy(), skillID);
    record.energySkill = skillID;
    record.energy = 1000;
    return record;
  }

  Battle battle = open();
};

TEST_F(Attacks, UnitsStrikeOneAfterTheOtherAndArmourCounts) {
  writeSkills("pretime interval remp", "2 1 B1 1 3 10000 10 5 70");
  const Fighter& fighter = putA(battle, plain({2}), 200);
  FighterRecord armoured = dummy();
  armoured.attributes[AttributeType::HUJIA] = 12.5;
  armoured.attributes[AttributeType::GETMP] = 5000;
  const Fighter& target = putB(battle, armoured, 600);
  EXPECT_EQ(hits(30), Hits({{12, 600, 50}, {17, 600, 50}, {22, 600, 50}}));
  EXPECT_EQ(fighter.getEnergy(), 70);
  EXPECT_DOUBLE_EQ(target.getEnergy(), 7.5);
  EXPECT_EQ(fighter.harms, 150);
}

TEST_F(Attacks, AStandingChainStrikesItsLastTargetTwice) {
  writeSkills("collision_num collision_timeout collision_weaken", "2 1 B9 1 1 10000 3 4 5000");
  putA(battle, plain({2}), 200);
  for (double x : {500, 700, 900, 1100}) putB(battle, dummy(), x);
  EXPECT_EQ(hits(40), Hits({{2, 500, 100}, {7, 700, 50}, {11, 900, 25}, {15, 900, 25}}));
}

TEST_F(Attacks, AMissileBouncesUntilNobodyIsLeft) {
  writeSkills("speed yx collision_num", "2 1 B9 1 1 10000 100 4 5");
  putA(battle, plain({2}), 200);
  for (double x : {500, 700}) putB(battle, dummy(), x);
  EXPECT_EQ(hits(40), Hits({{3, 500, 100}, {7, 700, 100}}));
}

TEST_F(Attacks, ASweepHitsEachFighterOnceAsItPasses) {
  writeSkills("speed yx distance", "2 1 C11 1 1 10000 50 4 600");
  putA(battle, plain({2}), 200);
  for (double x : {400, 700, 900}) putB(battle, dummy(), x);
  EXPECT_EQ(hits(40), Hits({{4, 400, 100}, {10, 700, 100}}));
}

TEST_F(Attacks, AThrowTakesTheSameTimeAtAnyDistance) {
  writeSkills("speed yx y json_unit atlas_unit", "2 1 B2 1 1 10000 1 2 100 a b");
  putA(battle, plain({2}), 200);
  for (double x : {400, 1000}) putB(battle, dummy(), x);
  play(battle, 10);
  ASSERT_EQ(battle.missiles().size(), 2);
  EXPECT_NEAR(battle.missiles()[0].position.y, 280 + 100, 30);
  EXPECT_EQ(hits(30), Hits({{20, 1000, 100}, {20, 400, 100}}));
}

TEST_F(Attacks, WrongAccelerationsStopTheFightAndSayWhy) {
  writeSkills("speed yx a_time acceleration", "2 1 B1 1 1 10000 10 4 3|6 1");
  putA(battle, plain({2}), 200);
  putB(battle, dummy(), 900);
  play(battle, 10);
  EXPECT_EQ(battle.outcome(), Outcome::Lost);
  EXPECT_EQ(battle.error(), "skill 2 acceleration is nil");
}

TEST_F(Attacks, AHeavyBlowBreaksASkillAndKnocksBackAsFarAsTheEdge) {
  writeSkills("pretime hit_move hit_move_period",
              "2 1 B1 1 1 10000 2 200 4\n3 1 B1 1 1 10000 20 ~ ~");
  const Fighter& fighter = putA(battle, plain({2}), 900);
  const Fighter& target = putB(battle, plain({3}, 1000), 1100);
  play(battle, 40);
  EXPECT_EQ(fighter.getHp(), 10000);
  EXPECT_EQ(target.getX(), 1280 - 50);
}

TEST_F(Attacks, DamageIsSavedForTheSkillThatReleasesIt) {
  writeSkills("child pretime harm_save_skill",
              "2 1 B1 1 1 0 3|4 ~ ~\n3 1 B1 1 1 10000 ~ 2 4\n4 1 B1 1 1 5000 ~ 6 ~");
  putA(battle, plain({2}), 200);
  putB(battle, dummy(), 600);
  EXPECT_EQ(hits(20), Hits({{4, 600, 0}, {8, 600, 150}}));
}

TEST_F(Attacks, AnEnergySkillStopsTheFrameButNotTheClockAndHitsWhereItWasAimed) {
  writeSkills("pretime scope", "2 1 C12 1 1 10000 20 100");
  const Fighter& caster = putA(battle, charged(2), 200);
  putB(battle, dummy(), 500);
  const Fighter& far = putB(battle, dummy(), 900);
  Aim aim;
  aim.targets = std::vector{far.id()};
  aim.position = Spot{900, 200};
  ASSERT_TRUE(battle.fireEnergySkill(caster, aim));
  EXPECT_FALSE(battle.fireEnergySkill(caster));
  play(battle, 20);
  EXPECT_TRUE(battle.isEnergySkilling());
  EXPECT_EQ(std::pair(battle.frame(), battle.timeCount()), std::pair(0, 20));
  EXPECT_EQ(hits(10), Hits({{2, 900, 100}}));
  EXPECT_EQ(caster.getEnergy(), 0);
}

TEST_F(Attacks, ASkillAimedInADirectionLetsItsCasterWalkAgain) {
  writeSkills("speed distance", "2 1 C11 1 1 10000 50 900");
  FighterRecord record = charged(2);
  record.circle = {blow};
  const Fighter& caster = putA(battle, record, 200);
  putB(battle, dummy(), 900);
  Aim aim;
  aim.isDirection = true;
  battle.fireEnergySkill(caster, aim);
  play(battle, 120);
  EXPECT_GE(caster.getX(), 800);
}

TEST_F(Attacks, BlockedMagicAppliesNoBuffs) {
  writeSkills("buffs", "2 2 B1 1 1 10000 1\n3 1 B1 1 1 10000 1");
  write("buff", "id time ad_immortal ap_immortal\n1 500 ~ ~\n2 0 1 1");
  putA(battle, plain({2, 3}), 200);
  const Fighter& target = putB(battle, dummy(), 600);
  battle.addBuffs(target, {2}, target);
  play(battle, 30);
  EXPECT_FALSE(target.isHasBuffByID(1));
  play(battle, 60);
  EXPECT_TRUE(target.isHasBuffByID(1));
  EXPECT_EQ(target.getHp(), 10000);
}

TEST_F(Attacks, DamageOverTimeGivesItsCasterTheKillAndEnergy) {
  writeSkills("buffs", "2 0 B1 1 1 0 1");
  write("buff", "id time type base_harm\n1 500 1 100");
  const Fighter& caster = putA(battle, plain({2}), 200);
  FighterRecord guarded = dummy(60);
  guarded.attributes[AttributeType::MOKANG] = 25;
  const Fighter& target = putB(battle, guarded, 600);
  play(battle, 31);
  EXPECT_NEAR(target.getHp(), 60 - 33.33, 0.01);
  play(battle, 30);
  EXPECT_EQ(target.killer, &caster);
  EXPECT_EQ(caster.getEnergy(), KILL_RE_MP);
  EXPECT_DOUBLE_EQ(caster.harms, 60);
}

TEST_F(Attacks, AThrownFighterLandsOnTheFarthestFoeWithABang) {
  writeSkills("buffs scope", "2 0 B1 1 1 0 1 ~\n3 1 B19 0 1 10000 ~ 200");
  write("buff", "id time yx x y remove_skill\n1 20 1 50 100 3");
  putA(battle, plain({2}), 200);
  const Fighter& thrown = putB(battle, dummy(), 400);
  putB(battle, dummy(), 900);
  const Hits seen = hits(29);
  ASSERT_EQ(seen.size(), 3);
  EXPECT_NEAR(thrown.getX(), 900, 30);
  EXPECT_NEAR(thrown.getY(), 200, 0.1);
  EXPECT_EQ(std::get<2>(seen[2]), 100);
}

TEST_F(Attacks, TheBewitchedAttackTheirFriends) {
  write("buff", "id attack_friend\n1 1");
  const Fighter& bewitched = putA(battle, plain(), 500);
  const Fighter& mate = putA(battle, dummy(), 200);
  putB(battle, dummy(), 550);
  battle.addBuffs(bewitched, {1}, bewitched);
  play(battle, 50);
  EXPECT_EQ(mate.bearHarms, 100);
}

TEST_F(Attacks, ASecondSummonTakesThePlaceOfTheFirst) {
  writeSkills("summon_monster summon_pos", "2 0 0 1 1 0 77 150");
  FighterRecord summoner = plain({2}), helper = dummy();
  helper.tableID = 77;
  helper.summonType = summonMonsterType::Monster;
  summoner.summons = {helper};
  putB(battle, summoner, 1000);
  putA(battle, dummy(), 200);
  play(battle, 70);
  EXPECT_TRUE(battle.getFighterByIndex("B|2")->isDeath());
  EXPECT_FALSE(battle.getFighterByIndex("B|3")->isDeath());
  EXPECT_EQ(battle.getFighterByIndex("B|3")->getX(), 850);
}

TEST_F(Attacks, ASkillWithoutARowDoesNotHoldUpTheCircle) {
  putA(battle, plain({999, blow}), 500);
  putB(battle, dummy(), 550);
  EXPECT_EQ(hits(100).size(), 1);
}

}  // namespace
}  // namespace vyn
