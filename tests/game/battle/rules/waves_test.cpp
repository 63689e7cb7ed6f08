#include "game/battle/rules/report.h"
#include "game/battle/rules/stars.h"
#include "names/AwakeStage3MissionType.h"
#include "names/BattleType.h"
#include "names/CampaignType.h"
#include "names/ChallengeSpecialMonsterBuff.h"
#include "names/ChallengeType.h"
#include "tests/game/battle/rules/small_fights.h"

namespace vyn {
namespace {

class Waves : public SmallFights {
 protected:
  static void playUntil(Battle& battle, Battle::Phase phase) {
    while (battle.phase() != phase && !battle.isEnded()) battle.tick();
  }
  static FighterRecord fallen() {
    FighterRecord record = plain();
    record.hp = 0;
    return record;
  }
  FighterRecord phoenix(FighterRecord record) {
    write("skill", "id skill_type buffs\n2 6 1");
    write("buff", "id type base_harm step_base\n1 3 40 10");
    record.buffSkills = {2};
    return with(record, 2, 3);
  }
  static BattleSetup challenge(int type, BattleSetup setup) {
    setup.challenge.type = type;
    return setup;
  }
};

// The first one to fall is the weaker. Its neighbour still stands when the fight is over.
TEST_F(Waves, InADecidingWaveTheFirstFallEndsTheFight) {
  FighterRecord frail = dummy(100), tough = dummy(100'000);
  frail.tableID = 7;
  tough.tableID = 8;
  frail.distance = -1;  // it stands in front
  const struct { int monster, wave, star; } cases[] = {{7, 2, 3}, {8, 2, 0}, {7, 3, 0}};
  for (const auto& [monster, wave, star] : cases) {
    BattleSetup setup = setupOf({plain()}, {{dummy(100)}, {frail, tough}});
    setup.rules.deciding = {wave, monster};
    if (wave == 3) setup.waves[1] = {frail};  // it never comes to that wave
    const Battle battle = simulateBattle(setup);
    EXPECT_EQ(getBattleStar(battle), star) << monster << " in wave " << wave;
    const std::optional<BattleSetup> replay = replayOf(writeReport(battle), 0);
    EXPECT_TRUE(replay && replay->rules.deciding == setup.rules.deciding);
  }
}

TEST_F(Waves, SidesLineUpByReachAndTheFallenLeaveNoGap) {
  FighterRecord archer = plain(), victim = fallen();
  archer.distance = 400;
  archer.attributes[AttributeType::REMP] = 80;
  FighterRecord carrier = dummy(100);
  carrier.dropItems = {5, 5};
  carrier.dropMana = 30;
  Battle battle(setupOf({archer, victim}, {{carrier}, {dummy(100)}}));
  const Fighter& second = *battle.getFighterByIndex("A|2");
  EXPECT_EQ(second.position, (Spot{-320, 360 - 133}));
  EXPECT_EQ(battle.getFighterByIndex("B|1")->position, (Spot{1280 + 160, 360 - 40}));

  playUntil(battle, Battle::Phase::WaveCleared);
  const int clock = battle.timeCount();
  play(battle, 3000);
  EXPECT_EQ(battle.timeCount(), clock);
  EXPECT_EQ(std::pair(battle.dropAwardCount(), battle.dropManaCount()), std::pair(2, 30));
  battle.nextWave();
  battle.nextWave();
  playUntil(battle, Battle::Phase::Fighting);
  EXPECT_EQ(battle.wave(), 2);
  EXPECT_EQ(second.fighterIndex, "A|2");
  EXPECT_EQ(second.getX(), -160);
  EXPECT_EQ(second.getEnergy(), 80);
}

TEST_F(Waves, TheLifeThatAModeGivesLastsThroughAllOfThem) {
  write("buff", "id time attr init\n7 0 " + std::to_string(AttributeType::HP) + " 500");
  FighterRecord whole = plain(), wounded = dummy();
  whole.buffs = wounded.buffs = {7};
  wounded.hp = 300;
  Battle battle(setupOf({whole, wounded}, {{dummy(100)}, {dummy(100)}}));
  const auto lives = [&] {
    return std::pair(battle.fighter(1)->getHp(), battle.fighter(2)->getHp());
  };
  EXPECT_EQ(lives(), std::pair(10500.0, 300.0));
  playUntil(battle, Battle::Phase::WaveCleared);
  battle.nextWave();
  playUntil(battle, Battle::Phase::Fighting);
  EXPECT_EQ(lives(), std::pair(10500.0, 300.0));
}

TEST_F(Waves, StarsCountTheFallen) {
  struct Case {
    int dead;
    bool isRented, isAssisted;
    int star;
  };
  for (auto [dead, isRented, isAssisted, star] : {Case{0, false, false, 3},
                                                  {1, false, false, 2},
                                                  {2, false, false, 1},
                                                  {3, false, false, 0},
                                                  {0, true, false, 2},
                                                  {2, false, true, 3},
                                                  {3, false, true, 0}}) {
    BattleSetup setup = setupOf({plain(), plain(), plain()}, {{dummy(100)}});
    std::fill_n(setup.teamA.begin(), dead, fallen());
    setup.rules.rentFlag = isRented;
    setup.rules.isAssist = isAssisted;
    EXPECT_EQ(getBattleStar(simulateBattle(setup)), star) << dead;
  }
}

TEST_F(Waves, WhatATimeoutIsWorthDependsOnTheMode) {
  struct Case {
    int campaignType, battleType, star;
  };
  for (auto [campaignType, battleType, star] :
       {Case{CampaignType::NORMAL, BattleType::Normal, 0},
        {CampaignType::MARCH, BattleType::Normal, 1},
        {CampaignType::MARCH, BattleType::CreateReport, 0},
        {CampaignType::GUILD_ARENA, BattleType::Normal, 1},
        {CampaignType::REGION_ARENA, BattleType::Normal, 0},
        {CampaignType::REGION_ARENA, BattleType::CreateReport, 1}}) {
    BattleSetup setup = setupOf({dummy()}, {{dummy()}});
    setup.rules = BattleRules::of(campaignType, battleType);
    const Battle battle = simulateBattle(setup);
    EXPECT_EQ(battle.ticks(), battleConst::seconds + 1);
    EXPECT_EQ(getBattleStar(battle), star) << campaignType;
  }
}

TEST_F(Waves, AWaitingRebirthHoldsUpTheEndButHappensOnlyOnce) {
  Battle battle(setupOf({phoenix(dummy())}, {{dummy()}, {dummy()}}));
  const Fighter& hero = *battle.fighter(1);
  battle.updateHp(hero, 0);
  battle.updateHp(*battle.fighter(2), 0);
  play(battle, 61);
  EXPECT_TRUE(hero.isDeath());
  EXPECT_EQ(battle.phase(), Battle::Phase::Fighting);
  play(battle, 2);
  EXPECT_EQ(hero.getHp(), 70);
  battle.nextWave();
  playUntil(battle, Battle::Phase::Fighting);
  EXPECT_TRUE(hero.hasReborned());
  EXPECT_FALSE(hero.canReborn());
}

TEST_F(Waves, AFighterWhoStartsFallenRisesOnlyIfTheModeSaysSo) {
  BattleSetup setup = setupOf({dummy()}, {{phoenix(fallen())}});
  EXPECT_EQ(simulateBattle(setup).outcome(), Outcome::Won);
  setup.waves[0][0].risesAgain = true;
  setup.rules = BattleRules::of(CampaignType::GUILD);
  EXPECT_EQ(simulateBattle(setup).getFighterByIndex("B|1")->getHp(), 70);
}

TEST_F(Waves, APetIsNeverHitAndFallsWithItsSide) {
  FighterRecord pet = plain();
  pet.summonType = summonMonsterType::Pet;
  FighterRecord hero = dummy(100);
  hero.distance = 500;
  const Battle battle = simulateBattle(setupOf({hero, pet}, {{plain()}}));
  EXPECT_EQ(battle.outcome(), Outcome::Lost);
  EXPECT_GT(battle.fighter(2)->harms, 0);
  EXPECT_EQ(battle.fighter(2)->bearHarms, 0);
}

TEST_F(Waves, AMainRoleDecidesAlone) {
  FighterRecord ours = plain(), theirs = dummy(100);
  ours.isMainRole = theirs.isMainRole = true;
  BattleSetup setup = setupOf({fallen(), ours}, {{dummy(), theirs}});
  setup.rules = BattleRules::of(CampaignType::SNOW);
  EXPECT_EQ(getBattleStar(simulateBattle(setup)), 3);
}

TEST_F(Waves, AnEnemyWhoEscapesCannotBeKilledButCountsAsFallen) {
  Battle battle(setupOf({plain()}, {{plain({blow}, 300)}}));
  const Fighter& enemy = *battle.fighter(2);
  battle.setMinHpValue(enemy, 0.1);
  play(battle, 600);
  EXPECT_EQ(enemy.getHp(), 30);
  battle.escape(enemy);
  playUntil(battle, Battle::Phase::Ended);
  EXPECT_TRUE(battle.isWin());
  EXPECT_GE(enemy.getX(), 1380);
}

TEST_F(Waves, ReinforcementsComeFromBehindEveryOtherTime) {
  BattleSetup setup =
      challenge(ChallengeType::BackwardSecondTeam, setupOf({dummy()}, {{dummy(), dummy()}}));
  setup.challenge.joinCounts = {10, 20};
  setup.challenge.groupBuffs = {0, ChallengeSpecialMonsterBuff::ALL_IMMORTAL};
  Battle battle(setup);
  play(battle, 9);
  EXPECT_EQ(battle.team(TeamType::B).size(), 2);
  play(battle, 200);
  EXPECT_TRUE(battle.getFighterByIndex("B|4")->isImmortal_);
  EXPECT_NEAR(battle.getFighterByIndex("B|4")->getX(), 110, 10);
  EXPECT_FALSE(battle.getFighterByIndex("B|5")->isImmortal_);
  EXPECT_NEAR(battle.getFighterByIndex("B|5")->getX(), 1170, 10);
}

TEST_F(Waves, ChallengesReactToTheFirstDeath) {
  BattleSetup setup = setupOf({dummy()}, {{dummy(), dummy()}});
  setup.challenge.timeLimits = {900};
  Battle timed(challenge(ChallengeType::LimitTime, setup));
  timed.updateHp(*timed.fighter(2), 0);
  timed.tick();
  EXPECT_EQ(timed.timeLeft(), 900);

  Battle led(challenge(ChallengeType::KillLeaderFirst, setup));
  EXPECT_TRUE(led.fighter(2)->isImmortal_);
  led.updateHp(*led.fighter(3), 0);
  led.tick();
  EXPECT_FALSE(led.fighter(2)->isImmortal_);
}

TEST_F(Waves, AFailedChallengeCostsAllStars) {
  BattleSetup setup = setupOf({plain(), fallen()}, {{dummy(100), dummy(100)}});
  setup.teamA[0].isChallengeKillSteal = setup.teamA[1].isChallengeProtected = true;
  EXPECT_EQ(getBattleStar(simulateBattle(challenge(ChallengeType::Protect, setup))), 0);
  setup.challenge.killingNumber = 2;
  EXPECT_EQ(getBattleStar(simulateBattle(challenge(ChallengeType::KillSteal, setup))), 2);
  setup.challenge.killingNumber = 3;
  EXPECT_EQ(getBattleStar(simulateBattle(challenge(ChallengeType::KillSteal, setup))), 0);
}

TEST_F(Waves, AnAwakeningAsksForItsGoal) {
  using Goal = AwakeStage3MissionType;
  BattleSetup setup = setupOf({plain(), fallen()}, {{dummy(100)}, {dummy(100)}});
  setup.teamA[0].tableID = 7;
  setup.waves[0][0].tableID = 8;
  const Battle battle = simulateBattle(setup);
  auto isDone = [&](int goal, double number) {
    return getAwakeMissionResult(battle, {{7, false, goal, number}});
  };
  EXPECT_TRUE(isDone(Goal::SELF_KILL, 8));
  EXPECT_FALSE(isDone(Goal::SELF_KILL, 9));
  EXPECT_TRUE(isDone(Goal::DAMAGE_ACHIEVE, 200));
  EXPECT_FALSE(isDone(Goal::DAMAGE_ACHIEVE, 201));
  EXPECT_FALSE(isDone(Goal::ALL_ALIVE, 0));
  EXPECT_FALSE(isDone(Goal::ALONE_KILL, 0));
}

TEST_F(Waves, InTheStoryEachEnergySkillIsFiredOnceAndTheEnemysDarkenTheField) {
  write("skill", "id type select_type attack_index unit_num ad pretime\n2 1 B2 1 1 10000 10");
  FighterRecord caster = dummy();
  caster.energySkill = 2;
  caster.energy = 1000;
  BattleSetup setup = setupOf({caster}, {{caster}});
  setup.rules = BattleRules::of(CampaignType::STORY);
  Battle battle(setup);
  const Fighter& hero = *battle.fighter(1);
  EXPECT_EQ(watch<battleEvent::SpotlightBegan>(battle, 60).size(), 1);
  EXPECT_TRUE(battle.fireEnergySkill(hero));
  EXPECT_EQ(watch<battleEvent::EnergySkillEnded>(battle, 60).size(), 1);
  battle.giveEnergy(hero, 1000);
  EXPECT_FALSE(battle.checkEnergySkill(hero));
}

TEST(FighterKeys, HaveAWholeNumberForTheirSlot) {
  EXPECT_EQ(readFighterKey("B|10")->slot, 10);
  EXPECT_EQ(readFighterKey("C|1")->teamType, 0);
  for (const char* bad : {"", "A|", "A|0", "D|1", "A1", "A|x"})
    EXPECT_FALSE(readFighterKey(bad)) << bad;
}

}  // namespace
}  // namespace vyn
