#include "game/activities/draws/prize_pool.h"

#include <gtest/gtest.h>

#include <map>

namespace vyn {
namespace {

TEST(PrizePool, TheShownChancesAreTrue) {
  const PrizePool pools[] = {
      {.prizes = {{1, 70}, {2, 28}, {3, 2, 0, true}}, .guarantee = 20},
      {.prizes = {{1, 1}, {2, 3}, {3, 0}}},
  };
  for (const PrizePool& pool : pools) {
    constexpr int draws = 100'000;
    Value kept;
    std::map<int, int> drawn;
    int sinceRare = 0;
    for (int id : pool.draw(kept, draws)) {
      ++drawn[id];
      sinceRare = id == 3 ? 0 : sinceRare + 1;
      if (pool.guarantee > 0) ASSERT_LT(sinceRare, pool.guarantee);
    }
    const std::vector<double> told = pool.averageChances();
    for (size_t i = 0; i < told.size(); ++i) {
      EXPECT_NEAR(drawn[pool.prizes[i].id] / double{draws}, told[i], 0.006) << i;
    }
  }
}

TEST(PrizePool, ALimitedPoolIsEmptiedToTheLastPrize) {
  const PrizePool pool{.prizes = {{1, 50, 3}, {2, 1, 1, true}}, .guarantee = 3};
  Value kept;
  EXPECT_EQ(pool.left(kept), 4);
  EXPECT_EQ(pool.draw(kept, 10).size(), 4u);
  EXPECT_EQ(pool.left(kept), 0);
  EXPECT_EQ(kept["drawn"]["1"].toInt(), 3);
  EXPECT_TRUE(pool.draw(kept, 1).empty());
  // The guarantee is due, but its prize has gone.
  const Value late{{"drawn", {{"2", 1}}}, {"since", 2}};
  EXPECT_EQ(pool.chances(late), (std::vector<double>{1, 0}));
  EXPECT_EQ(pool.chances({{"since", 2}}), (std::vector<double>{0, 1}));
}

TEST(PrizePool, TheLogBeginsWithTheNewestAndEndsAtFifty) {
  Value kept;
  PrizePool::log(kept, Value::list({"first", "second"}), 5);
  PrizePool::log(kept, Value::list({"third"}), 6);
  EXPECT_EQ(kept["log"][0]["award"].text(), "third");
  EXPECT_EQ(kept["log"][1]["award"].text(), "second");
  for (int i = 0; i < 60; ++i) PrizePool::log(kept, Value::list({i}), 7);
  EXPECT_EQ(kept["log"].size(), 50u);
}

}  // namespace
}  // namespace vyn
