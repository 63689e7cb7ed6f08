#include "game/events/festivals/christmas/christmas.h"
#include "names/Activities.h"
#include "tests/fixtures/event_round.h"

namespace vyn {
namespace {

class ChristmasRoundTest : public EventRoundTest {
 protected:
  ChristmasRoundTest() : EventRoundTest(Activities::Christmas) {
    using namespace christmas;
    for (int thing : {Box, Ball, Sock, Flower, Hat}) keep(thing, 0);
  }
};

TEST_F(ChristmasRoundTest, EachDayHasAHatAndAStarAndABoxThatNobodyOpenedComesByMail) {
  skipToStart();
  for (int day = 1; day <= 7; ++day) {
    simulateBusyDay();
    takeAll();
    play("christmas_activity, gift_star, @OK, see_awards, go_home");
    if (day < 7) nextDay();
  }
  EXPECT_EQ(details()["boxes"].toInt(), 7);
  EXPECT_EQ(held(christmas::Hat), 7);
  play("activity_page 1027, event_draw, @DRAW_ONE, until draw_result, wait 8, go_home");
  EXPECT_EQ(details()["boxes"].toInt(), 6);
  play("activity_page 1027");
  skipToEnd();
  EXPECT_EQ(letters("Under the Great Fir"), 1);
  skipToNextRound();
  EXPECT_EQ(details()["boxes"].toInt(), 0);
}

}  // namespace
}  // namespace vyn
