#include "game/events/festivals/christmas/christmas.h"

#include "server/deeds.h"
#include "tests/fixtures/veteran_test.h"

namespace vyn {
namespace {

using namespace christmas;

class ChristmasTest : public VeteranTest {
 protected:
  ChristmasTest() {
    for (int thing : {Box, Ball, Sock, Flower, Hat}) keep(thing, 0);
  }
  void winFights(int count) {
    server::countDeed(player(), {.name = deed::fightWon, .kind = 1, .count = count});
  }
};

TEST_F(ChristmasTest, FightsHangTheTreeFullAndItsStarComesDown) {
  play("activity_page 1027");
  winFights(15);
  play("activity_page 1027, awards[2]/claim, see_awards, awards[3]/claim, see_awards");
  play("awards[4]/claim, see_awards, christmas_activity, gift_star");
  EXPECT_FALSE(isOpen("common_alert")) << "the stocking is missing";
  EXPECT_TRUE(isShown("christmas_pic"));
  play("go_home, activity_page 1027, awards[5]/claim, see_awards, christmas_activity");
  EXPECT_TRUE(isShown("node_effect"));
  play("gift_star, @OK, see_awards");
  EXPECT_TRUE(isShown("christmas_pic"));
  for (int thing : onTree) EXPECT_EQ(held(thing), 0);
  EXPECT_NE(errorCodeOf(mid::GET_ACTIVITY_REWARD, {{"activity_id", 1027}, {"award_id", starAward}}),
            0);
}

TEST_F(ChristmasTest, TheSnowmanLosesTheHatThatIsSwapped) {
  play("activity_page 1027, awards[1]/claim, see_awards, christmas_activity, button_hat");
  play("exchange_item/container[1], button_ok, exchange_item/close, wait 1");
  EXPECT_EQ(held(Hat), 0);
  EXPECT_FALSE(isShown("button_hat"));
}

TEST_F(ChristmasTest, OneThingAloneIsHandedInFromTheBag) {
  keep(Ball, 2);
  play("backpack, pick 50001026, make_button, @OK, see_awards");
  EXPECT_EQ(held(Ball), 1);
}

}  // namespace
}  // namespace vyn
