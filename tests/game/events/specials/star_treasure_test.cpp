#include "base/tables/translation.h"
#include "tests/support/veteran_test.h"

namespace vyn {
namespace {

constexpr int lamp = 50190001, spade = 50190002;

TEST_F(VeteranTest, LampsLiftShadowsAndAHoleLeadsDown) {
  keep(lamp, 30);
  keep(spade, 2);
  play("given event 1412, activity_page 1412, star_treasure");
  for (int cell = 2; cell <= 11; ++cell) play("cells[" + std::to_string(cell) + "]");
  EXPECT_GE(held(lamp), 20);
  EXPECT_NE(refusalOf(mid::STAR_TREASURE_NEXT, {{"cell", 2}, {"tool", lamp}}), 0);
  EXPECT_NE(refusalOf(mid::STAR_TREASURE_NEXT, {{"cell", 1}}), 0);  // no hole is seen there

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

}  // namespace
}  // namespace vyn
