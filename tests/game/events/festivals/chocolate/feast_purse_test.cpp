#include <gtest/gtest.h>

#include <map>

#include "base/tables/misc.h"
#include "engine/files/files.h"
#include "engine/files/paths.h"
#include "game/activities/centre/activities_table.h"
#include "game/events/festivals/chocolate/fruit/fruit_tables.h"
#include "game/events/festivals/chocolate/map/chocolate_map_tables.h"
#include "game/events/festivals/chocolate/pools/pool_tables.h"
#include "game/events/festivals/chocolate/slot/slot_tables.h"
#include "game/ui/rewards/reward.h"
#include "names/Activities.h"
#include "tests/game/events/festivals/chocolate/feast_items.h"
#include "tests/game/events/festivals/chocolate/fruit/fruit_player.h"

namespace vyn {
namespace {

constexpr int days = 14, playedDays = 11;
struct FeastPurse : testing::Test {
  FeastPurse() { engine::files().setSearchFolders({engine::contentFolder()}); }
  void add(const Reward& reward, int64_t times = 1) { all[reward.id] += reward.count * times; }
  void addGift(int gift, int64_t times = 1) {
    for (const Reward& part : rewardsOfGift(gift)) add(part, times);
  }
  std::map<int, int64_t> all;
};

// Everything that the feast gives once, to somebody who gets all of it.
TEST_F(FeastPurse, AllThatItHoldsStaysWithinWhatALargeEventMayGive) {
  addGift(tables::activities->dailyGift(Activities::CHOCOLATE), days);
  const ChocolateCampaignTable& isles = *tables::chocolateCampaignTable;
  for (int isle : isles.ids()) {
    for (size_t i = 0; i < isles.firstDisplay(isle).size(); ++i) {
      add({isles.firstDisplay(isle)[i], isles.firstNumber(isle)[i]});
    }
  }
  const ChocolateStarBonusTable& stars = *tables::chocolateStarBonusTable;
  for (int bonus : stars.ids()) {
    for (size_t i = 0; i < stars.awardIDs(bonus).size(); ++i) {
      add({stars.awardIDs(bonus)[i], stars.awardNums(bonus)[i]});
    }
  }
  const ActivityFruitShopTable& shop = *tables::activityFruitShop;
  for (int row : shop.ids()) add({shop.itemId(row), shop.itemNum(row)}, shop.buyLimit(row));
  addGift(tables::activityFruitRank->gift(1));
  const ActivityChocolatePoolAwardTable& prizes = *tables::activityChocolatePoolAward;
  for (int pool = 1; pool < lastOwnPool; ++pool) {
    for (int prize : prizesOfPool(pool)) {
      add({prizes.itemId(prize), prizes.itemNum(prize)}, prizes.extractTimes(prize));
    }
  }
  EXPECT_LE(all[-1], 250) << "crystals";
  EXPECT_LE(all[-2], 350'000) << "gold";
  EXPECT_LE(all[50020006], 60) << "pieces";
  EXPECT_LE(all[50001002], 155) << "cocoas";
  EXPECT_LE(all[50001013], 45) << "sweep tickets";
  EXPECT_EQ(all[50001024], 2) << "summon tickets";
}

// What can be had without end: seeds, scraps for furniture, plain cocoa, and what the feast takes.
TEST_F(FeastPurse, NothingOfWorthCanBeHadWithoutEnd) {
  const ActivityChocolateSlotTable& reels = *tables::activityChocolateSlot;
  for (int outcome : reels.ids()) addGift(reels.giftId(outcome));
  addGift(90'173'028);
  const ActivityChocolatePoolAwardTable& prizes = *tables::activityChocolatePoolAward;
  for (int prize : prizesOfPool(lastOwnPool)) add({prizes.itemId(prize), 1});
  const ActivityFruitShopTable& shop = *tables::activityFruitShop;
  for (int row : shop.ids()) {
    if (shop.buyLimit(row) == 0) add({shop.itemId(row), 1});
  }
  for (const auto& [item, count] : all) {
    const bool isSeedOrScrap = item / 1000 == 50163 || item / 1000 == 50160;
    EXPECT_TRUE(isSeedOrScrap || item / 1000 == 50173 || item == 50001001) << item;
  }
}

TEST_F(FeastPurse, EachPoolHoldsWhatItSays) {
  for (int pool = 1; pool <= lastOwnPool + 1; ++pool) {
    EXPECT_EQ(drawsOf(pool).left(Value::record()), tables::misc->activityChocolatePoolNum) << pool;
  }
}

// A spin must not pay for the next one, nor coins for themselves.
TEST_F(FeastPurse, NoWayLeadsInACircle) {
  const ActivityChocolateSlotTable& reels = *tables::activityChocolateSlot;
  double coins = 0, weights = 0;
  for (int outcome : reels.ids()) {
    weights += reels.rate(outcome);
    for (const Reward& part : rewardsOfGift(reels.giftId(outcome))) {
      EXPECT_NE(part.id, biscuit);
      if (part.id == coin) coins += static_cast<double>(part.count) * reels.rate(outcome);
    }
  }
  const double perSpin = coins / weights + 0.5;  // with its share of the chest
  const ActivityChocolatePoolAwardTable& prizes = *tables::activityChocolatePoolAward;
  int spins = 0;
  for (int prize : prizesOfPool(1)) {
    EXPECT_NE(prizes.itemId(prize), coin);
    if (prizes.itemId(prize) == biscuit) spins += prizes.extractTimes(prize);
  }
  EXPECT_LT(spins * perSpin, 30 * tables::misc->activityChocolatePoolCostNums / 4);
}

// Ten stages a day, besides the parcel: some three pots, and most of the shop.
TEST_F(FeastPurse, OrdinaryPlayPaysForThreePotsAndMostOfTheShop) {
  addGift(tables::activities->dailyGift(Activities::CHOCOLATE), days);
  constexpr double coinsAFight = 7.0 / 3;
  const double coins = static_cast<double>(all[coin]) + 10 * playedDays * coinsAFight;
  const double pots = coins / (30 * tables::misc->activityChocolatePoolCostNums);
  EXPECT_GE(pots, 2.4);
  EXPECT_LE(pots, 4);

  int64_t points = 0, price = 0;
  for (uint64_t day = 1; day <= playedDays; ++day) {
    points += playFruit(FruitGame::Normal, {.reaction = 0.3, .error = 0.2}, day).points;
  }
  for (uint64_t run : {1, 2}) {
    points += playFruit(FruitGame::Unlimit, {.reaction = 0.3, .error = 0.2}, run).points;
  }
  const ActivityFruitShopTable& shop = *tables::activityFruitShop;
  for (int row : shop.ids()) price += int64_t{shop.sellPrice(row)} * shop.buyLimit(row);
  EXPECT_GE(points, price * 0.8) << price;
  EXPECT_LE(points, price * 2);
}

}  // namespace
}  // namespace vyn
