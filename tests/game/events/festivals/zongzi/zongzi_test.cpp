#include "game/events/festivals/zongzi/zongzi.h"
#include "game/activities/centre/activity_marks.h"
#include "names/Activities.h"
#include "tests/fixtures/event_round.h"
#include "tests/game/activities/centre/activity_test.h"

namespace vyn {
namespace {

TEST_F(VeteranTest, TheEventIsMarkedAtHomeWhenAPotOfLeafCakesIsDone) {
  const auto isMarked = [] {
    return activityMarks().getRedMarkMap(1413).state & ActivityMarks::GET_AWARD_STATE;
  };
  play("at 7:59, activity_page 1413, zongzi, pots[1]/eat, eat_zongzi_result/close, go_home");
  EXPECT_FALSE(isMarked());
  play("wait 70");
  EXPECT_TRUE(isMarked());
}

TEST_F(VeteranTest, EachPotOfLeafCakesIsDoneAtItsHourAndBringsOne) {
  const auto eat = [this](int pot) {
    return errorCodeOf(mid::GET_ACTIVITY_REWARD, {{"activity_id", 1413}, {"award_id", pot}});
  };
  play("at 7:59, activity_page 1413, zongzi");
  EXPECT_TRUE(isShown("pots[1]/eat"));
  EXPECT_FALSE(isShown("pots[2]/eat"));
  EXPECT_NE(eat(2), 0) << "too early";
  play("sleep 2m");
  EXPECT_TRUE(isShown("pots[2]/eat")) << "the window sees the hour strike";
  play("pots[1]/eat, eat_zongzi_result/close, pots[2]/eat, eat_zongzi_result/close");
  EXPECT_TRUE(isShown("pots[1]/eaten"));
  EXPECT_NE(eat(1), 0) << "it was already eaten";
  EXPECT_NE(eat(5), 0) << "there is no such pot";
  play("sleep 1d");
  EXPECT_TRUE(isShown("pots[1]/eat"));
}

TEST_F(ActivityTest, APotOfLeafCakesNeedsNoMoreThanTheDaysOfItsEvent) {
  run({timed(Activities::Zongzi)});
  EXPECT_EQ(model<Zongzi>().pots().size(), tables::activityZongZi->times(4).size());
}

struct LeafCakesTest : EventRoundTest {
  LeafCakesTest() : EventRoundTest(Activities::Zongzi) {}
};

TEST_F(LeafCakesTest, FourDaysOfPots) {
  skipToStart();
  for (int day = 1; day <= 4; ++day) {
    if (day > 1) nextDay();
    play("zongzi, pots[1]/eat, eat_zongzi_result/close");
  }
  play("sleep 1h, pots[2]/eat, eat_zongzi_result/close, sleep 1d, wait 1");
  EXPECT_FALSE(isOpen("zongzi")) << "there are no more";
  skipToEnd();
  skipToNextRound();
  EXPECT_EQ(details()["eaten"].text(), "");
}

}  // namespace
}  // namespace vyn
