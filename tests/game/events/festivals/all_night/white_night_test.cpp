#include "base/tables/translation.h"
#include "game/state/player/self_player.h"
#include "tests/game/activities/maps/event_map_test.h"
#include "tests/game/events/festivals/all_night/night_items.h"

namespace vyn {
namespace {

class WhiteNightTest : public EventMapTest {
 protected:
  WhiteNightTest() : EventMapTest("all_night_map") {}
  const Value& details() { return player()["activities"]["1199"]["details"]; }
};

TEST_F(WhiteNightTest, AfterAFightComeWhatHasOpenedTheStoryAndTheNextPlace) {
  walkTo("all_night_map_detail");
  EXPECT_EQ(details()["map"]["base_info"]["first_enter"].integer(), 0);
  fight("lose");
  EXPECT_TRUE(isOpen("all_night_map_story")) << "also after a lost fight";
  EXPECT_FALSE(node("point1001"));
  play("wait 2, talk_out, wait 1");
  EXPECT_TRUE(isShown("point1001/arrow"));

  play("point1001/container, talk_out, until all_night_map_detail");
  fight("win");
  EXPECT_TRUE(isOpen("function_show")) << "it introduces the guest of the night";
  EXPECT_FALSE(isOpen("all_night_map_story"));
  play("function_show/background, wait 1");
  EXPECT_TRUE(isOpen("all_night_map_story"));
  EXPECT_FALSE(node("point1002"));
  play("talk_out, wait 3");
  EXPECT_TRUE(isShown("point1001/bg_clear"));
  EXPECT_TRUE(isShown("point1002/arrow"));
  EXPECT_FALSE(isShown("btn_mode_bottom"));

  play("point1002/container, until all_night_map_detail");  // there is no story before it
  fight("win");
  play("function_show/background, talk_out, wait 3");
  EXPECT_FALSE(node("point1003")) << "it opens tomorrow";
  EXPECT_TRUE(isShown("tips_next"));
  EXPECT_NE(errorCodeOf(mid::POLAR_NIGHT_FIGHT_RESULT, {{"campaign_id", 1003}, {"star", 3}}), 0);
  play("btn_mode_top, btn_mode_bottom, point2001/container, until all_night_map_detail");
}

TEST_F(WhiteNightTest, CherriesOpenThePlaceOfTomorrowOnceADay) {
  play("given white_night 3 0, activity_page 1199, all_night_next_place, common_alert/right");
  EXPECT_EQ(text("toast/message"), tr("ALL_NIGHT_OPENED", "Moth Pond"));
  EXPECT_EQ(details()["fruit"].integer(), 0);
  EXPECT_FALSE(node("all_night_next_place"));
  EXPECT_NE(errorCodeOf(mid::AllNight_UNLOCK_CAMPAIGN, {{"campaign_id", 1005}}), 0);
  play("go_home, sleep 1d, wait 1, activity_page 1199, all_night_map, wait 1");
  EXPECT_FALSE(node("point1005")) << "the stage before it isn't won yet";
  EXPECT_EQ(details()["AllNight_slot"].integer(), 1);
}

TEST_F(WhiteNightTest, PlacesThatTheDayHasOpenedCostNoCherries) {
  play("given white_night 3 0, activity_page 1199, all_night_next_place, sleep 1d, wait 1");
  EXPECT_FALSE(isOpen("common_alert"));
  EXPECT_FALSE(node("all_night_next_place"));
  EXPECT_NE(errorCodeOf(mid::AllNight_UNLOCK_CAMPAIGN, {{"campaign_id", 1004}}), 0);
}

TEST_F(WhiteNightTest, StarsOfTheColdRouteFillTheBagsInTheirOrder) {
  walkTo("all_night_map.cold");  // 12 stars
  const int64_t crystals = selfPlayer().crystal;
  EXPECT_NE(errorCodeOf(mid::POLAR_NIGHT_STAR_AWARDS, {{"mode", 1}, {"award_id", 2}}), 0);
  play("bag_1, see_awards, bag_2, see_awards");
  EXPECT_EQ(selfPlayer().crystal, crystals + 20);
  EXPECT_NE(errorCodeOf(mid::POLAR_NIGHT_STAR_AWARDS, {{"mode", 1}, {"award_id", 5}}), 0);

  const int64_t energy = selfPlayer().getEnergy(), coins = held(moonCoin);
  play("point2005/container, until all_night_map_detail");
  fight("win");
  EXPECT_EQ(selfPlayer().getEnergy(), energy - 6);
  EXPECT_GE(held(moonCoin), coins + 8);
  EXPECT_TRUE(isShown("point2005/star3")) << "the map returns to this route";
  EXPECT_EQ(details()["map"]["base_info"]["total_star"].integer(), 15);
  play("wait 2, point2005/container, once_button, until sweep_window, wait 2, ok, close");
}

TEST_F(WhiteNightTest, MarksLeadFromTheEventsPageToABagThatWaits) {
  play("given white_night 7 4, activity_page 1199");
  EXPECT_TRUE(isShown("all_night_map/red_point"));
  play("all_night_map");
  EXPECT_TRUE(isShown("btn_mode_top/red_point"));
  play("btn_mode_top");
  EXPECT_TRUE(isShown("btn_mode_bottom/red_point"));
}

TEST_F(WhiteNightTest, BagsThatNobodyOpenedComeByMail) {
  play("given event 1199, given white_night 7 4, activity_page 1199, go_home, sleep 7d, wait 1");
  EXPECT_EQ(letters("Stars of the white night"), 1);
  EXPECT_NE(errorCodeOf(mid::POLAR_NIGHT_LIGHT_GACHA_DRAW, {{"times", 1}}), 0);
}

TEST_F(WhiteNightTest, TheLightMachineRunsDryAndGoesOnToTheNextLantern) {
  keep(moonCoin, 155);
  walkTo("all_night_light_gacha.late");  // five prizes left
  play("btn_next");
  EXPECT_EQ(text("toast/message"), tr("ACTIVITY_POLAR_NIGHT_GACHA_TEXT22"));
  play("wait 3, btn_ten");
  EXPECT_EQ(text("toast/message"), tr("ACTIVITY_POLAR_NIGHT_GACHA_TEXT18"));
  for (int turn = 0; turn < 4; ++turn) play("btn_one, common_alert/right, wait 3, see_awards");
  // A player who leaves before the ball has opened still sees what was won.
  play("btn_one, common_alert/right, wait 0.5, return_btn, see_awards");
  EXPECT_EQ(held(moonCoin), 105);

  play("all_night_light_gacha, wait 1, btn_one");
  EXPECT_EQ(text("toast/message"), tr("ACTIVITY_POLAR_NIGHT_GACHA_TEXT19"));
  play("btn_next, wait 1");
  EXPECT_EQ(text("txt_pool"), tr("ALL_NIGHT_POOL", 2));
  play("btn_ten, common_alert/right, wait 3, see_awards");
  EXPECT_EQ(details()["pool_info"]["drop_info"].size(), 10u);
  play("btn_one");
  EXPECT_EQ(text("toast/message"), tr("ACTIVITY_POLAR_NIGHT_GACHA_TEXT23"));
}

TEST_F(WhiteNightTest, TheDarkMachineTakesCrystalsAndFillsAChest) {
  keep(nightCoin, 9);
  play("given lantern_box 11, activity_page 1199, all_night_dark_gacha");
  const int64_t crystals = selfPlayer().crystal;
  play("btn_ten, common_alert/right, all_night_dark_gacha_alert/btn_one, see_awards");
  EXPECT_EQ(selfPlayer().crystal, crystals - 30);
  EXPECT_EQ(text("eco_1/txt_eco_val_1"), "10");
  EXPECT_NE(errorCodeOf(mid::POLAR_NIGHT_DARK_GACHA_BUY, {{"times", 10}}), 0)
      << "only ten can be bought each day";
  play("btn_ten, common_alert/right, wait 3, see_awards");
  EXPECT_EQ(details()["gacha_info"]["award_times"].integer(), 21);
  play("btn_switch, box_area, see_awards");
  EXPECT_EQ(details()["gacha_info"]["award_times"].integer(), 1);
  EXPECT_NE(errorCodeOf(mid::POLAR_NIGHT_DARK_GACHA_GET_EXTRA, {{"sub_id", 1}}), 0);
  EXPECT_NE(errorCodeOf(mid::POLAR_NIGHT_DARK_GACHA_DRAW, {{"sub_id", 3}, {"times", 1}}), 0);
}

TEST_F(WhiteNightTest, NobodyIsSentToAnEmptyMint) {
  keep(nightCoin, 0);
  play("activity_page 1199, all_night_dark_gacha, btn_one, common_alert/right");
  play("all_night_dark_gacha_alert/btn_ten, see_awards, btn_ten, common_alert/right, wait 3");
  play("see_awards, btn_one");
  EXPECT_EQ(text("toast/message"), tr("ALL_NIGHT_MINT_EMPTY"));
}

}  // namespace
}  // namespace vyn
