#include "game/events/festivals/snow/snow_activity.h"
#include "names/Activities.h"
#include "tests/fixtures/event_round.h"

namespace vyn {
namespace {

class SnowmanRoundTest : public EventRoundTest {
 protected:
  static constexpr int freshSnow = 50'177'001;
  SnowmanRoundTest() : EventRoundTest(Activities::SnowActivity) {
    for (int item = freshSnow; item <= 50'177'022; ++item) keep(item, 0);
  }
  void fight() {
    play("activity_page 1385, snow_battle, rivals[1]/fight, wait 1");
    if (details()["arena_info"]["defense"].empty()) play("list_layer[1], list_layer[2]");
    play("button_battle, fight_out");
    play("until snow_battle_result, leave, until snow_battle, go_home");
  }
};

TEST_F(SnowmanRoundTest, AWeekLetsHimGrowFightAndMelt) {
  SnowActivity& snow = model<SnowActivity>();
  skipToStart();
  for (int day = 1; day <= 7; ++day) {
    simulateBusyDay();
    takeAll();
    const std::string part = "rows[" + std::to_string(day % 5 + 1) + "]/use, max, ok, wait 1";
    play("snow_info, feed, max, ok, wait 1, " + part + ", go_home");
    fight();
    play("activity_page 1385");
    if (day < 7) nextDay();
  }
  EXPECT_GE(snow.getHero()->getLevel(), 40);
  skipToEnd();
  EXPECT_EQ(letters("The snowmen have melted"), 1);
  skipToNextRound();
  EXPECT_EQ(snow.getHero()->getLevel(), 1);
}

class SnowBallRoundTest : public EventRoundTest {
 protected:
  static constexpr int snowball = 50'177'021;
  SnowBallRoundTest() : EventRoundTest(Activities::SnowBall) { keep(snowball, 0); }
};

TEST_F(SnowBallRoundTest, FiveDaysOfSnowballsWinAPrize) {
  skipToStart();
  for (int day = 1; day <= 5; ++day) {
    simulateBusyDay();
    takeAll();
    play("snow_ball, wait 2");
    while (held(snowball) > 0) play("passer_1, wait 0.7");
    if (day < 5) nextDay();
  }
  skipToEnd();
  EXPECT_EQ(letters("Snowball Weather"), 1);
  skipToNextRound();
  EXPECT_EQ(details()["score"].toInt(), 0);
}

}  // namespace
}  // namespace vyn
