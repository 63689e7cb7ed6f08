#include "game/state/player/self_player.h"
#include "server/answers/activities/activity_rounds.h"
#include "server/belongings.h"
#include "tests/game/activities/maps/event_map_test.h"
#include "tests/game/events/festivals/chocolate/feast_items.h"

namespace vyn {
namespace {

class CocoaIslesTest : public EventMapTest {
 protected:
  CocoaIslesTest() : EventMapTest("chocolate_map") {}
  const Value& isles() { return player()["activities"]["1177"]["details"]["map"]["campaign_list"]; }
};

TEST_F(CocoaIslesTest, AFreedIsleBakesAndOpensTheWayToTheNext) {
  walkTo("chocolate_map_detail");
  EXPECT_FALSE(isShown("chocolate_map_detail/bonus")) << "clothes add nothing to a first win";
  fight("lose");
  EXPECT_TRUE(isShown("point1001/arrow"));
  EXPECT_EQ(isles()["1001"]["count"].integer(), 1);
  EXPECT_FALSE(node("point1002"));

  play("point1001/bg, until chocolate_map_detail");
  fight("win");
  play("wait 3");
  EXPECT_TRUE(isShown("point2001/icon")) << "an item stage that was never fought";
  play("guide/txt, wait 3, point1002/bg, until chocolate_map_detail, close");

  play("point2001/bg, until chocolate_map_detail");
  const int64_t energy = selfPlayer().getEnergy(), coins = server::itemCount(player(), coin);
  fight("win");
  EXPECT_EQ(selfPlayer().getEnergy(), energy - 6);
  EXPECT_GE(server::itemCount(player(), coin) + server::itemCount(player(), biscuit), coins + 1);
  EXPECT_TRUE(isShown("point2001/star3"));
}

TEST_F(CocoaIslesTest, AWinWhoseReplyIsLostCountsOnce) {
  walkTo("chocolate_map_detail");
  play("start, wait 1, list_layer[1], list_layer[2], list_layer[3], button_battle");
  play("lose_reply CHOCOLATE_FIGHT_RESULT, fight_out win, until common_alert 30");
  play("common_alert/right, until battle_win, wait 3, btn_return, until chocolate_map, wait 1");
  EXPECT_EQ(isles()["1001"]["count"].integer(), 1);
}

TEST_F(CocoaIslesTest, AHiredHeroComesAlongForGold) {
  walkTo("chocolate_map_detail");
  const int64_t gold = selfPlayer().mana;
  play(
      "start, wait 1, list_layer[1], list_layer[2], button_yongbing, list_layer[1], button_battle, "
      "ok_btn");
  play("fight_out lose, until battle_lose, wait 3");
  EXPECT_LT(selfPlayer().mana, gold);
  EXPECT_EQ(isles()["1001"]["count"].integer(), 1);
}

TEST_F(CocoaIslesTest, AFightLightsUpOnceItsEnergyHasRegenerated) {
  play("given has energy 5");
  walkTo("chocolate_map_detail.sweep");
  EXPECT_FALSE(node("start").as<Button>()->isEnabled());
  play("wait 370");
  EXPECT_TRUE(node("start").as<Button>()->isEnabled());
}

TEST_F(CocoaIslesTest, StarsOpenTheChestOneStepAfterTheOther) {
  walkTo("chocolate_map.half");  // 15 stars
  EXPECT_EQ(text("txt"), "15/6");
  const int64_t crystals = selfPlayer().crystal;
  play("bonus, see_awards, bonus, see_awards");
  EXPECT_EQ(selfPlayer().crystal, crystals + 25);
  EXPECT_EQ(text("txt"), "15/18");
  play("bonus");
  EXPECT_TRUE(isShown("bonus_detail"));
  EXPECT_NE(errorCodeOf(mid::CHOCOLATE_STAR_AWARD, {{"award_id", 3}}), 0);
}

TEST_F(CocoaIslesTest, HardIslesUnlockByWhatWasGotOrSpent) {
  walkTo("chocolate_map.half");
  EXPECT_NE(errorCodeOf(mid::CHOCOLATE_UNLOCK_CAMPAIGN, {{"campaign_id", 3001}}), 0);
  server::grant(player(), {{coin, 40}});
  restart();
  play(
      "activity_page 1177, chocolate_main, battle_btn, wait 1, point2003/bg, until "
      "chocolate_map_detail");
  play("multi_button, until sweep_window, wait 4, ok, close");
  EXPECT_FALSE(isShown("point3001/bar_bg"));
  play("point3001/bg, wait 2, point3001/bg, until chocolate_map_detail, close");
  EXPECT_FALSE(isShown("point3002/bar_bg"));
  play("lose_reply CHOCOLATE_UNLOCK_CAMPAIGN, point3002/bg, until common_alert 30");
  play("common_alert/left, wait 2");
  EXPECT_FALSE(isShown("point3002/locked"));
}

TEST_F(CocoaIslesTest, WhatTheStarsHadEarnedComesByMail) {
  play(
      "given event 1177 1, activity_page 1177, sleep 1d, prepare cocoa_isles 5, sleep 14d, wait 1");
  EXPECT_EQ(letters("Stars of the Cocoa Feast"), 1);
  EXPECT_EQ(errorCodeOf(mid::CHOCOLATE_MAP_INFO, {}), server::eventIsOver);
}

}  // namespace
}  // namespace vyn
