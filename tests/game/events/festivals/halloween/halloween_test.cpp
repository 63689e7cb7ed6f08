#include <gtest/gtest.h>

#include "game/events/festivals/halloween/element_counter.h"
#include "names/Activities.h"
#include "tests/fixtures/event_round.h"
#include "tests/game/activities/centre/activity_test.h"

namespace vyn {
namespace {

TEST_F(VeteranTest, MaterialsAreBrewedIntoElementsThatCountForAll) {
  play("activity_page 1325, fusion_brew");
  for (int i = 0; i < 4; ++i) play("claims[1]/claim, wait 1");
  EXPECT_EQ(held(50167103), 60 - 8);
  play("fusion_brew/close, wait 1");
  EXPECT_EQ(text("status"), "Your elements: 12");

  const auto take = [this] {
    return errorCodeOf(mid::GET_ACTIVITY_REWARD, {{"activity_id", 1325}, {"award_id", 301}});
  };
  play("sleep 6d, activity_page 1325, halloween_award");
  EXPECT_NE(take(), 0) << "12 elements are too few";
  play("halloween_award/close, fusion_brew, claims[3]/claim, wait 1, claims[3]/claim, wait 1");
  play("fusion_brew/close, halloween_award, btn_get, see_awards");
  EXPECT_NE(take(), 0);
}

TEST_F(VeteranTest, TheCounterRollsForwardsDigitByDigit) {
  play("activity_page 1325");
  ElementCounter& counter = director().runningScene()->add(make<ElementCounter>());
  counter.show(42);
  EXPECT_EQ(counter.text(), "000042");
  bool hasArrived = false;
  counter.rollTo(51, [&] { hasArrived = true; });
  EXPECT_EQ(counter.text(), "000053");
  play("wait 1.1");
  EXPECT_EQ(counter.text(), "000054");
  play("wait 6");
  EXPECT_EQ(counter.text(), "000050");
  play("wait 2");
  EXPECT_EQ(counter.text(), "000051");
  EXPECT_TRUE(hasArrived);
  EXPECT_EQ(ElementCounter::textOf(1'234'567), "999999");
}

TEST_F(ActivityTest, TheRankingOfBrewersShowsTheirLevels) {
  run({timed(Activities::FUSION)});
  server.on(mid::GET_HALLOWEEN_AWARD_RANK,
            {{"infos", Value::list({{{"player_name", "A"}, {"level", 42}, {"element_num", 5}}})}});
  open("halloween_award");
  tap("pages[2]");
  EXPECT_EQ(text("rank_list[1]/lev_txt"), "42");
}

struct PumpkinCauldronTest : EventRoundTest {
  PumpkinCauldronTest() : EventRoundTest(Activities::FUSION) {}
};

TEST_F(PumpkinCauldronTest, AWeekOfBrewingIsPaidAloneAndTogether) {
  skipToStart();
  play("fusion_brew");
  for (int pot = 0; pot < 5; ++pot) play("claims[3]/claim, wait 1");
  play("fusion_brew/close, awards[4]/claim, see_awards, halloween_award, pages[2], wait 1");
  EXPECT_EQ(text("halloween_award/txt_num"), "30");
  nextDay(3);
  skipToEnd();
  EXPECT_EQ(letters("The Pumpkin Cauldron"), 1)
      << "one letter brings the gifts for 25 elements and for what all players reached together";
  skipToNextRound();
  EXPECT_EQ(text("status"), "Your elements: 0");
}

}  // namespace
}  // namespace vyn
