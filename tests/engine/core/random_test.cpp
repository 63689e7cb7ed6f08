#include "engine/core/random.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>
#include <set>

namespace engine {
namespace {
using testing::UnorderedElementsAre;

TEST(Dice, SameSeedSameThrows) {
  Dice a, b;
  a.setSeed(7);
  b.setSeed(7);
  for (int i = 0; i < 100; ++i) EXPECT_EQ(a.whole(1, 6), b.whole(1, 6));
}

TEST(Dice, ThrowsWhatWasAskedFor) {
  Dice dice;
  std::set<int> thrown;
  for (int i = 0; i < 1000; ++i) {
    thrown.insert(dice.whole(-1, 2));
    EXPECT_EQ(dice.weighted({0, 3, 0}), 1);
    EXPECT_EQ(dice.other(0, 2), 1);
    EXPECT_NE(dice.other(1, 3), 1);
  }
  EXPECT_THAT(thrown, testing::ElementsAre(-1, 0, 1, 2));
  EXPECT_EQ(dice.weighted({0, 0}), 1);
  EXPECT_EQ(dice.other(0, 1), 0);
  EXPECT_EQ(dice.whole(3, 3), 3);
  EXPECT_THAT(dice.draw(std::vector<int>{1, 2, 3}, 5), UnorderedElementsAre(1, 2, 3));
  EXPECT_EQ(dice.draw(std::vector<int>{1, 2, 3}, 2).size(), 2);
}

}  // namespace
}  // namespace engine
