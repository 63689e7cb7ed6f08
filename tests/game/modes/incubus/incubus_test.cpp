#include "game/modes/incubus/incubus.h"

#include "base/tables/translation.h"
#include "game/modes/incubus/battle_unlimit.h"
#include "game/modes/incubus/incubus_tables.h"
#include "game/state/player/self_player.h"
#include "names/AwakeTwiceStage.h"
#include "names/CampaignType.h"
#include "names/UnlimtedMissions.h"
#include "tests/fixtures/veteran_test.h"

namespace vyn {
namespace {

struct IncubusTest : VeteranTest {
  void enter() {
    walkTo("unlimitchallenge");
    play("rungs[2], fight, list_layer[1], list_layer[2], button_battle");
    play("skip_dialog");
  }
  static Defence& defence() { return director().runningScene().as<BattleUnlimit>()->defence(); }
  static bool isUp(const char* window) { return WindowManager::get().isWindowOpen(window); }
};

TEST_F(IncubusTest, AWonDefencePaysAndLeadsBackToItsWindow) {
  enter();
  play("defend ready, click_node1, summon_area");
  EXPECT_EQ(defence().aliveTeamates(), 1);
  EXPECT_EQ(defence().currentTargetEnergy(), 400);
  play("defend win, skip_dialog, until battle_win, wait 3");
  EXPECT_EQ(text("txt_record"), tr("BATTLE_WIN_WAVES_FIRST", 10));
  const Value report = director().runningScene().as<BattleUnlimit>()->fight().report();
  EXPECT_GT(report["star"].toInt(), 0);
  EXPECT_TRUE(report["fighter"].has("A|4") && report["fighter"].has("B|10"));
  play("btn_return, until unlimitchallenge");
  EXPECT_EQ(model<Incubus>().getInfoById(2)["best"].toInt(), 10);
  play("sweep, until alert_award");
  EXPECT_EQ(model<Incubus>().times, 0);
  play("sleep 1d");
  restart();
  walkTo("unlimitchallenge");
  EXPECT_EQ(model<Incubus>().times, 2);
}

TEST_F(IncubusTest, TheLightsFollowTheChoiceAndTheEnergy) {
  enter();
  EXPECT_FALSE(isShown("energy_effect"));
  play("defend ready, click_node1, click_node2");
  EXPECT_TRUE(isShown("energy_effect"));
  EXPECT_FALSE(node("click_node1")->find("incubus_choose1"));
  EXPECT_TRUE(node("click_node2")->find("incubus_choose1"));
  play("summon_area");
  EXPECT_FALSE(isShown("incubus_choose1"));
  EXPECT_FALSE(isShown("energy_effect"));
  play("defend ready, click_node1, defend win, skip_dialog");
  EXPECT_FALSE(isShown("summon_area"));
  EXPECT_FALSE(isShown("energy_effect"));
}

TEST_F(IncubusTest, WhatTheFallenCarriedLiesOnTheStageAndIsCounted) {
  enter();
  const Ref<BattleUnlimit> scene = director().runningScene().as<BattleUnlimit>();
  for (int wave = 2; wave <= 10 && !scene->find("drop"); ++wave) {
    play("wait 1, defend wave " + std::to_string(wave));
  }
  ASSERT_TRUE(scene->find("drop"));
  play("wait 0.6");
  EXPECT_LT(scene->find("drop")->bounds().right(), stageSize().width + 1);
  play("wait 1");
  EXPECT_FALSE(scene->find("drop"));
  withWindow<BattleTopWindow>("battle_top", [&](BattleTopWindow& top) {
    EXPECT_EQ(top.getAwardLabel()->text(), std::to_string(scene->battle().dropAwardCount()));
  });
}

TEST_F(IncubusTest, ALossCountsTheWavesBeforeIt) {
  enter();
  play("defend wave 4, defend lose, skip_dialog, until battle_win, wait 3, btn_return");
  play("until unlimitchallenge");
  EXPECT_EQ(model<Incubus>().getInfoById(2)["best"].toInt(), 3);
}

TEST_F(IncubusTest, LeavingCostsTheTryAndBringsNothing) {
  enter();
  play("defend wave 2, btn_pause, btn_exit, until unlimitchallenge");
  EXPECT_EQ(model<Incubus>().times, 1);
  EXPECT_EQ(model<Incubus>().getInfoById(2)["count"].toInt(), 0);
}

TEST_F(IncubusTest, TheVeteranHoldsOutByCallingHeroes) {
  enter();
  const Ref<BattleUnlimit> scene = director().runningScene().as<BattleUnlimit>();
  play("defend ready");
  for (int called = 0; called < 4 && scene->isTicking(); ++called) {
    play("click_node1, summon_area, defend ready");
  }
  while (scene->isTicking()) scene->mainLoop(false);
  EXPECT_TRUE(*defence().isWin());
  EXPECT_EQ(defence().clearedWaves(), 10);
}

TEST_F(IncubusTest, AnAwakeningIsFoughtFromOneList) {
  walkTo("awake_twice_select_team");
  play("button_battle, skip_dialog, defend ready, bench[2], summon_area");
  EXPECT_EQ(defence().aliveTeamates(), 1);
  play("defend win, skip_dialog, until battle_win, wait 3, btn_return, wait 1");
  EXPECT_FALSE(isUp("battle_win"));
  play(R"(go_home, home task, "Awakening", missions[1]/claim, wait 3)");
  EXPECT_EQ(selfPlayer().getHeroByTableID(11001002)->awakeTwiceStage(), AwakeTwiceStage::COMPLETE);
}

TEST_F(IncubusTest, AnAwakeningThatIsNotUnderWayHasNoTrial) {
  walkTo("awake_twice_select_team");
  player().set("awakenings", Value::record());
  play("button_battle, wait 2");
  EXPECT_FALSE(director().runningScene().as<BattleUnlimit>());
}

struct DefenceRules : IncubusTest {
  Battle battle{{.rules = BattleRules::of(CampaignType::INCUBUS), .seed = 1, .waves = {{}}}};
  Defence rules{battle, {.trial = 1, .partner = 80132004, .benchSize = 9, .leftEntry = {100, 290}}};
  std::vector<Defence::MissionNews> news;

  void pass(int ticks) {
    rules.onMission = [this](Defence::MissionNews told) { news.push_back(told); };
    for (int i = 0; i < ticks; ++i) rules.tick();
  }
  void call() { rules.summon(monsterRecord(80001001), {1000, 400}); }
};

TEST_F(DefenceRules, EnergyFillsAndEachHeroCostsMore) {
  pass(180);
  EXPECT_EQ(rules.currentEnergy(), 300);
  EXPECT_EQ(rules.wave(), 0);
  for (int cost : {400, 500, 600, 700, 900}) {
    call();
    EXPECT_EQ(rules.currentTargetEnergy(), cost);
  }
  EXPECT_TRUE(rules.isHeroMax());
  EXPECT_EQ(IncubusMonsterTable::waveID(7, 1000), 71000);
}

TEST_F(DefenceRules, ABanEndsByASummonsOrByItsTime) {
  using News = Defence::MissionNews;
  pass(181);
  EXPECT_FALSE(rules.startMission(UnlimtedMissions::AssignHeroAlive));
  rules.startMission(UnlimtedMissions::BanIncreaseHero);
  call();
  rules.startMission(UnlimtedMissions::BanIncreaseHero);
  for (int i = 0; i < 3000 && news.size() < 4; ++i) pass(1);
  EXPECT_TRUE(news == std::vector({News::Started, News::Failed, News::Started, News::Completed}));
}

TEST_F(DefenceRules, NobodyHasToLiveBeyondTheLastWave) {
  pass(181);
  call();
  for (int i = 0; i < 3000 && rules.wave() < 8; ++i) {
    for (const Fighter* enemy : battle.team(TeamType::B)) battle.updateHp(*enemy, 0);
    pass(1);
  }
  for (int i = 0; i < 9; ++i) {
    ASSERT_TRUE(rules.startMission(UnlimtedMissions::AssignHeroAlive));
    EXPECT_EQ(rules.mission()->lastWave, 10);
  }
}

}  // namespace
}  // namespace vyn
