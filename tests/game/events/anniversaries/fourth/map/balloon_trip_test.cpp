#include "game/state/player/self_player.h"
#include "server/belongings.h"
#include "tests/game/activities/maps/event_map_test.h"

namespace vyn {
namespace {

constexpr int tripCoin = 50171002, ballast = 50171003;

class BalloonTripTest : public EventMapTest {
 protected:
  BalloonTripTest() : EventMapTest("fourth_annni_map") {}
  // The same, and then through the story that follows.
  void fight(const std::string& how) {
    EventMapTest::fight(how);
    play("talk_out, wait 3");
  }
  // The start is won, and the story offers both winds.
  void reachFork() {
    walkTo("fourth_annni_map_detail");
    EventMapTest::fight("win");
    for (int line = 0; !isShown("fourth_annni_map_story/list"); ++line) {
      ASSERT_LT(line, 30);
      play("fourth_annni_map_story/touch, wait 1");
    }
  }
  const Value& trip() { return player()["activities"]["1324"]["details"]["act_campaign"]; }
};

TEST_F(BalloonTripTest, TheStoryLeadsAlongOneWayAndBallastToTheOther) {
  walkTo("fourth_annni_map_detail");
  fight("win");
  EXPECT_EQ(trip()["base_info"]["story_type"].integer(), 1) << "the first option was chosen";
  EXPECT_TRUE(isShown("point1101/arrow"));
  play("point1201/body");
  EXPECT_EQ(text("toast/message"), "The wind blows the other way.");
  EXPECT_NE(errorCodeOf(mid::FOURTH_ANNI_MAP_CHOOSE_STORY, {{"campaign_id", 1201}}), 0);

  const int64_t coins = server::itemCount(player(), tripCoin);
  play("point1101/body, talk_out, until fourth_annni_map_detail");
  fight("lose");
  EXPECT_TRUE(isShown("point1101/arrow"));
  play("point1101/body, talk_out, until fourth_annni_map_detail");
  fight("win");
  EXPECT_TRUE(isShown("point1102/arrow"));
  EXPECT_GE(server::itemCount(player(), tripCoin), coins + 8);

  const int64_t held = server::itemCount(player(), ballast);
  play("btn_restart, btn_sure, wait 1");
  EXPECT_EQ(server::itemCount(player(), ballast), held - 1);
  EXPECT_EQ(trip()["campaigns"][0]["1101"].integer(), 10);
  EXPECT_TRUE(isShown("point1001/arrow"));
}

TEST_F(BalloonTripTest, AWindWhoseReplyIsLostBlowsAllTheSame) {
  reachFork();
  play("lose_reply FOURTH_ANNI_MAP_CHOOSE_STORY, fourth_annni_map_story/list[2]/btn");
  play("until common_alert 30, common_alert/left, wait 2");
  EXPECT_FALSE(isShown("fourth_annni_map_story/list"));
  play("talk_out, wait 3");
  EXPECT_TRUE(isShown("point1201/arrow"));
}

TEST_F(BalloonTripTest, TheShopIsReachedEvenIfNoWindWasChosenBeforeTheGamesClose) {
  play("given event 1324 -10");
  reachFork();
  play("sleep 1d, wait 2");
  EXPECT_FALSE(isOpen("fourth_annni_map_story"));
  play("go_home, activity_page 1324, fourth_anni_main, event_btn, wait 2");
  EXPECT_FALSE(isOpen("fourth_annni_map_story"));
  play("btn_shop, until fourth_annni_map_shop");
}

TEST_F(BalloonTripTest, AWinWhoseReplyIsLostCountsOnce) {
  walkTo("fourth_annni_map_detail.night");
  const int64_t energy = selfPlayer().getEnergy();
  play("start, wait 1, list_layer[1], list_layer[2], list_layer[3], button_battle");
  play("lose_reply FOURTH_ANNI_MAP_BATTLE, fight_out win, until common_alert 30");
  play("common_alert/right, until battle_win, wait 3, btn_return, until fourth_annni_map, wait 1");
  EXPECT_EQ(selfPlayer().getEnergy(), energy - 6);
}

TEST_F(BalloonTripTest, AWayIsFlownToItsEndAndWhatItEarnedComesByMail) {
  walkTo("fourth_annni_map.way");  // five isles beyond the start
  play("btn_right, wait 1");
  for (int isle = 1106; isle <= 1110; ++isle) {
    const std::string point = "point" + std::to_string(isle);
    EXPECT_FALSE(isShown("btn_mode"));
    play(point + "/body, talk_out, until fourth_annni_map_detail");
    fight("win");
    EXPECT_EQ(trip()["campaigns"][0][std::to_string(isle)].integer(), 3);
  }
  EXPECT_TRUE(isShown("btn_mode")) << "the night mode is unlocked";

  const auto hasLetter = [this] {
    return std::ranges::any_of(player()["mails"], [](const Value& mail) {
      return mail["title"].text() == "The balloon trip";
    });
  };
  play("go_home, sleep 14d, wait 1, home mail");
  EXPECT_TRUE(hasLetter());
  while (node("claim_all").as<Button>()->isEnabled()) {  // the mailbox shows the newest ones
    play("claim_all");
    if (isOpen("excess_notice")) tap("btn_get");
    play("see_awards, wait 1");
  }
  EXPECT_FALSE(hasLetter());
}

TEST_F(BalloonTripTest, ReachingAnEndUnlocksTheNightMode) {
  walkTo("fourth_annni_map_detail.night");
  const int64_t energy = selfPlayer().getEnergy();
  fight("win");
  EXPECT_EQ(selfPlayer().getEnergy(), energy - 6);
  EXPECT_TRUE(isShown("point2101/star3"));
  EXPECT_EQ(trip()["base_info"]["super_star"].integer(), 3);
  play("point2101/body, once_button, until sweep_window, wait 2, ok, close");
}

TEST_F(BalloonTripTest, TheBagsComeInTheirOrder) {
  walkTo("fourth_annni_map.way");  // six isles
  const int64_t crystals = selfPlayer().crystal;
  play("bag_1, see_awards");
  EXPECT_EQ(selfPlayer().crystal, crystals + 10);
  EXPECT_NE(errorCodeOf(mid::FOURTH_ANNI_MAP_GET_AWARD, {{"mode", 1}, {"award_id", 1}}), 0);
  EXPECT_NE(errorCodeOf(mid::FOURTH_ANNI_MAP_GET_AWARD, {{"mode", 1}, {"award_id", 2}}), 0);
  EXPECT_NE(errorCodeOf(mid::FOURTH_ANNI_MAP_BATTLE, {{"campaign_id", 1110}, {"star", 3}}), 0);
}

}  // namespace
}  // namespace vyn
