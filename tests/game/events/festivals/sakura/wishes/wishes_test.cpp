#include "tests/fixtures/veteran_test.h"

namespace vyn {
namespace {

constexpr int foldedWish = 50182101;

// On petals and on snowflakes.
struct FoldedWishesTest : VeteranTest, testing::WithParamInterface<int> {};
INSTANTIATE_TEST_SUITE_P(, FoldedWishesTest, testing::Values(1371, 1372));

TEST_P(FoldedWishesTest, ThirtyBringARareOne) {
  const bool isFirst = GetParam() == 1371;
  const std::string event = std::to_string(GetParam());
  const std::string window = isFirst ? "sakura_wishes" : "sakura_wishes2";
  keep(foldedWish, 21);
  play("given event " + event + ", activity_page " + event + ", " + window);
  play("ten, until draw_result");
  play("summon_out, return, ten, until draw_result, summon_out, return");
  EXPECT_EQ(held(foldedWish), 1);
  EXPECT_NE(errorCodeOf(isFirst ? mid::SAKURA_WISHES_SUPER_BONUS : mid::SAKURA_WISHES2_SUPER_BONUS),
            0);

  // Too few for ten more, so these cost crystals.
  const int64_t crystals = player()["crystal"].integer();
  play("ten, common_alert/right, until draw_result, summon_out, return");
  EXPECT_EQ(held(foldedWish), 1);
  EXPECT_EQ(player()["crystal"].integer(), crystals - 180);
  EXPECT_EQ(text(window + "/count"), "30/30");
  play("bonus, see_awards");
  EXPECT_EQ(text(window + "/count"), "0/30");
}

TEST_F(VeteranTest, TheNextWishWaitsUntilTheLastHasComeTrue) {
  keep(foldedWish, 5);
  play("given event 1371, activity_page 1371, sakura_wishes, one, one, until draw_result");
  EXPECT_EQ(held(foldedWish), 4);
}

}  // namespace
}  // namespace vyn
