#include "server/standings.h"

#include <gtest/gtest.h>

#include <set>

namespace server {
namespace {

constexpr int64_t start = 1'700'000'000, hour = 3600, day = 24 * hour;

TEST(Crowd, HappensAtItsRateAndNeverTakesAnActionBack) {
  const Crowd senders{.seed = 7, .since = start, .perHour = 6};
  EXPECT_EQ(senders.count(start - 1), 0);
  EXPECT_NEAR(static_cast<double>(senders.count(start + 7 * day)), 7 * 24 * 6, 1);
  int64_t last = 0;
  for (int64_t now = start; now < start + 5 * hour; now += 7) {
    const int64_t count = senders.count(now);
    ASSERT_TRUE(count >= last && (count == last || senders.deed(count - 1).time > now - 7 * 2));
    last = count;
  }
  const auto latest = senders.latest(start + hour, start + 2 * hour, 100);
  EXPECT_EQ(std::ssize(latest), senders.count(start + 2 * hour) - senders.count(start + hour));
  EXPECT_EQ(senders.latest(start, start + 7 * day, 20).size(), 20u);
}

TEST(Standings, ThePlayerStandsWhereTheScoreBelongs) {
  const Standings ranks{.seed = 3, .best = 3000, .middle = 900};
  const Value player{{"player_id", 1}, {"player_name", "Me"}};
  EXPECT_EQ(ranks.rank(0), 0);
  EXPECT_EQ(ranks.rank(3001), 1);
  EXPECT_NEAR(ranks.rank(900), 50, 2);
  EXPECT_FALSE(ranks.above(3001));
  EXPECT_EQ(ranks.above(900)["pre_rank"].toInt(), ranks.rank(900) - 1);

  std::set<int64_t> people;
  int64_t last = 3001;
  const Value list = ranks.list(player, 1500, 200);
  for (int place = 1; const Value& one : list) {
    EXPECT_EQ(one["rank"].toInt(), place++);
    EXPECT_LE(one["score"].integer(), last);
    last = one["score"].integer();
    people.insert(one["player_id"].integer());
  }
  EXPECT_EQ(people.size(), 101u);
  const int own = ranks.rank(1500);
  EXPECT_EQ(list[static_cast<size_t>(own - 1)]["player_name"].text(), "Me");
  const Value around = ranks.around(player, 1500, 2, 2);
  EXPECT_EQ(around[2]["player_name"].text(), "Me");
  EXPECT_EQ(around.items().size(), 5u);
}

TEST(Standings, VotesOfThePlayerBringOthersAhead) {
  Standings ranks{.seed = 3, .best = 100, .middle = 30};
  const Value player{{"player_id", 1}, {"player_name", "Me"}};
  const Value last = ranks.list(player, 50, 101)[100];
  const Value given{{last["player_id"].text(), 100}};
  ranks.given = &given;
  const Value first = ranks.list(player, 50)[0];
  EXPECT_EQ(first["player_id"], last["player_id"]);
  EXPECT_EQ(first["score"].integer(), last["score"].integer() + 100);
}

TEST(Standings, ScoresGrowWithTheRoundAndNobodyFallsBack) {
  Standings early{.seed = 3, .best = 3000, .middle = 900, .grown = 0};
  EXPECT_EQ(early.rank(1), 1);
  int64_t last = 0;
  for (int64_t now = start; now <= start + 7 * day; now += 6 * hour) {
    early.grown = elapsedFraction(start, start + 7 * day, now);
    EXPECT_GE(early.scoreAt(10), last);
    last = early.scoreAt(10);
  }
  EXPECT_GT(last, 900);
}

TEST(Standings, InARaceLessIsBetter) {
  const Standings race{.seed = 5, .best = 2200, .middle = 4000, .field = "time"};
  EXPECT_EQ(race.rank(2100), 1);
  EXPECT_GT(race.rank(4000), 40);
  EXPECT_LT(race.above(4000)["time"].integer(), 4001);
  EXPECT_EQ(race.rank(0), 0);
}

TEST(SharedBoss, FallsLifeByLife) {
  EXPECT_EQ(bossAfterDamage({100, 200}, 99).left, 1);
  EXPECT_EQ(bossAfterDamage({100, 200}, 100).fallen, 1);
  EXPECT_EQ(bossAfterDamage({100, 200}, 150).left, 150);
  EXPECT_EQ(bossAfterDamage({100, 200}, 999).fallen, 2);
  EXPECT_EQ(bossAfterDamage({100, 200}, 999).left, 0);
}

}  // namespace
}  // namespace server
