#include "game/heroes/growth/exp_potions.h"
#include "game/heroes/growth/practice.h"
#include "game/state/backpack/item_count.h"
#include "game/state/hero/equip_plan.h"
#include "game/state/player/self_player.h"
#include "tests/fixtures/veteran_test.h"

namespace vyn {
namespace {

struct AddExpTest : VeteranTest {
  static constexpr int cocoa = 50001001;
  static Hero& juno() { return *selfPlayer().getHeroByTableID(10001013); }
  static int64_t held() { return itemCount(cocoa); }
};

TEST_F(AddExpTest, AHeldButtonDrinksOnAndIsReportedOnce) {
  walkTo("add_exp");
  const int64_t exp = juno().getExp(), before = held();
  hold("list[1]/use");
  passTime(12);  // far beyond the last bottle
  EXPECT_EQ(text("toast/message"), "You have none left.");
  EXPECT_TRUE(asked(mid::USE_EXP_ITEM).empty());
  release();
  settle();
  ASSERT_EQ(asked(mid::USE_EXP_ITEM).size(), 1u);
  EXPECT_EQ(asked(mid::USE_EXP_ITEM)[0]["item_num"], Value(before));
  EXPECT_EQ(asked(mid::USE_EXP_ITEM)[0]["total_num"], Value(before));
  play("wait 2, list[1]/use");  // a tap on nothing is reported too, and isn't refused
  EXPECT_EQ(asked(mid::USE_EXP_ITEM).back()["item_num"], Value(0));
  EXPECT_EQ(text("toast/message"), "You have none left.");
  restart();
  EXPECT_EQ(juno().getExp(), exp + before * 60);
  EXPECT_EQ(held(), 0);
}

TEST_F(AddExpTest, WhatIsRefusedIsTakenBack) {
  walkTo("add_exp");
  const int64_t exp = juno().getExp();
  play("refuse USE_EXP_ITEM, list[4]/use");
  EXPECT_EQ(juno().getExp(), exp);
  EXPECT_EQ(text("txt_lev"), "3");
}

TEST_F(AddExpTest, ALoginThatIsLoadedDuringAPressLosesAndInventsNothing) {
  for (const char* answer : {"wait 0", "refuse USE_EXP_ITEM"}) {
    walkTo("add_exp");
    const int64_t exp = juno().getExp();
    hold("list[1]/use");
    passTime(1);
    backend().markOutOfDate();
    passTime(1);
    EXPECT_GT(juno().getExp(), exp);
    play(answer);
    release();
    settle();
    EXPECT_EQ(juno().getExp() > exp, std::string(answer) == "wait 0");
    expectSameBelongings();
  }
}

TEST_F(AddExpTest, WhatWasDrunkIsReportedWhenTheWindowClosesDuringAPress) {
  walkTo("add_exp");
  hold("list[1]/use");
  passTime(1);
  closeWindow("add_exp");
  const int64_t exp = juno().getExp();
  passTime(1);
  release();
  EXPECT_EQ(juno().getExp(), exp);
  EXPECT_EQ(asked(mid::USE_EXP_ITEM).size(), 1u);
}

TEST_F(AddExpTest, OneTapBringsTheTopLevelAndWastesNoBottle) {
  walkTo("selfdrink_tip");
  const Ref<Hero> near = Hero::uncollected(10001013);
  near->setExp(near->totalExp(19) - 120, 100);
  EXPECT_EQ(expPotionsToReach(*near, 20, heroExpPotions).items,
            Value::list({{{"item_id", cocoa}, {"item_num", 3}}}));
  play("btn_sure, wait 1");
  EXPECT_FALSE(isOpen("add_exp"));
  restart();
  EXPECT_EQ(juno().getLevel(), ownLevelCap());
}

TEST_F(VeteranTest, TheAwakenedCardTakesNoTapUntilItHasSettled) {
  play(R"(open awake_hero_wnd {"oldHeroID": 10001006, "newHeroID": 11001006, "oldHeroForce": 7})");
  play("awake_hero_wnd/background");
  EXPECT_FALSE(isOpen("awake_complete"));
  play("wait 2.5, awake_hero_wnd/background, fb_share/close_btn");
  EXPECT_EQ(text("power_num_from_text"), "7");
  EXPECT_TRUE(selfPlayer().getHeroByTableID(10001006));  // a copy was shown
}

TEST_F(VeteranTest, PracticeIsFreeOnceAndCountsOnlyWhenItIsKept) {
  auto wren = [] { return selfPlayer().getHeroByTableID(11001001)->getPractice(); };
  auto tickets = [] { return itemCount(50094002); };
  walkTo("wash_hero");
  const std::vector<int> before = wren();
  const int64_t ticketsBefore = tickets();
  const Rect practise = node("practise")->worldBounds();
  play("practise");
  for (const char* answer : {"keep", "drop"}) {
    EXPECT_FALSE(node(answer)->worldBounds().touches(practise)) << "a double tap would " << answer;
  }
  play("drop");
  EXPECT_EQ(wren(), before);
  EXPECT_EQ(tickets(), ticketsBefore);
  EXPECT_FALSE(model<Practice>().checkPracticeRedMark());

  play("lock_1, lock_2, lock_3, practise");
  EXPECT_EQ(asked(mid::PRACTICE).back()["locks"], Value::list({1, 1, 0}));
  EXPECT_EQ(tickets(), ticketsBefore - 1);
  const std::vector<int> outcome = player()["practice_outcome"][0]["points"].integers();
  play("pupils[2]/face, practise, drop");
  restart();  // the first one's outcome still waits
  walkTo("wash_hero");
  play("keep, pupils[2]/face");
  const std::string chosen = text("pupils[2]/name");
  restart();
  EXPECT_EQ(wren(), (std::vector{before[0], before[1], outcome[2]}));
  walkTo("wash_hero");
  EXPECT_EQ(node("sheet")->childByName("name").as<Label>()->text(), chosen);
}

}  // namespace
}  // namespace vyn
