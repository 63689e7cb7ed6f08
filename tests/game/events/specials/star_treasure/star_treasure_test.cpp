#include "base/tables/translation.h"
#include "names/Activities.h"
#include "tests/fixtures/event_round.h"

namespace vyn {
namespace {

constexpr int lamp = 50190001, spade = 50190002;

TEST_F(VeteranTest, LampsLiftShadowsAndAHoleLeadsDown) {
  keep(lamp, 30);
  keep(spade, 2);
  play("given event 1412, activity_page 1412, star_treasure");
  for (int cell = 2; cell <= 11; ++cell) play("cells[" + std::to_string(cell) + "]");
  EXPECT_GE(held(lamp), 20);
  EXPECT_NE(errorCodeOf(mid::STAR_TREASURE_NEXT, {{"cell", 2}, {"tool", lamp}}), 0);
  EXPECT_NE(errorCodeOf(mid::STAR_TREASURE_NEXT, {{"cell", 1}}), 0);  // no hole is seen there

  play("spade, cells[1]");
  EXPECT_EQ(held(spade), 1);
  play("cells[1], common_alert/right");
  EXPECT_EQ(text("star_treasure/floor"), tr("STAR_TREASURE_FLOOR", 2, 10));

  play("records");
  EXPECT_FALSE(text("star_treasure_records/records[1]/floor").empty());
  play("close, restart, common_alert/right");
  EXPECT_EQ(text("star_treasure/floor"), tr("STAR_TREASURE_FLOOR", 1, 10));
  EXPECT_EQ(text("star_treasure/deepest"), tr("STAR_TREASURE_DEEPEST", 2));
}

struct StarsInTheShadowTest : EventRoundTest {
  StarsInTheShadowTest() : EventRoundTest(Activities::StarTreasure) {}
};

TEST_F(StarsInTheShadowTest, AWeekLeadsDownToTheLastFloor) {
  keep(lamp, 0);
  keep(spade, 8);
  skipToStart();
  play("star_treasure, cells[1]");  // without a lamp the shop opens
  play(
      "goods[3]/buy, @OK, see_awards, goods[2]/buy, @OK, see_awards, goods[2]/buy, @OK, "
      "see_awards");
  play("goods[2]/buy, @OK, see_awards, exchange_shop/close");
  for (int floor = 1; floor < 10; ++floor) {
    if (floor == 5) {
      nextDay();
      play("awards[1]/claim, see_awards, awards[5]/claim, see_awards, star_treasure");
    }
    play("spade, cells[5], wait 0.5, cells[5], @OK, wait 0.5");
  }
  for (int cell = 1; cell <= 30; ++cell) play("cells[" + std::to_string(cell) + "]");
  EXPECT_EQ(text("star_treasure/tip"), tr("STAR_TREASURE_TIP_END"));
  skipToEnd();
  EXPECT_EQ(letters("Stars in the Shadow"), 1)
      << "a letter brings the unclaimed gifts of the floors";
  skipToNextRound();
  EXPECT_EQ(details()["max_floor"].integer(), 1);
}

}  // namespace
}  // namespace vyn
