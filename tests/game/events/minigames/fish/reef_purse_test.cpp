#include <gtest/gtest.h>

#include <map>

#include "base/tables/gift.h"
#include "base/tables/item.h"
#include "base/tables/shop.h"
#include "game/activities/centre/activities_table.h"
#include "game/events/minigames/fish/fishing/fishing_tables.h"
#include "game/events/minigames/fish/gambling/gambling_tables.h"
#include "game/shops/shop/stock_tables.h"
#include "names/Activities.h"
#include "names/ShopType.h"
#include "names/mid.h"
#include "server/belongings.h"
#include "server/veteran.h"
#include "tests/fixtures/server_alone.h"

// What the Reef League gives.
namespace server {
namespace {

using vyn::mid;
using vyn::ShopType;
namespace tables = vyn::tables;

constexpr int days = 7;

using ReefPurseTest = ServerAlone;

struct Worth {
  int64_t crystals = 0, gold = 0, energy = 0, pieces = 0, tickets = 0;

  void add(int item, int64_t count) {
    constexpr int sunlight = 50099001, shells = 50196011, summonTicket = 50001024, purse = 4;
    if (item == shells) pieces += 20 * count;
    if (item == summonTicket) tickets += count;
    if (item == sunlight) energy += 60 * count;
    if (tables::item->subType(item) == purse) gold += tables::item->mana(item) * count;
  }
  void addGift(int gift, int64_t count) {
    crystals += tables::gift->crystal(gift) * count;
    gold += tables::gift->mana(gift) * count;
    for (size_t i = 0; i < tables::gift->items(gift).size(); ++i) {
      add(tables::gift->items(gift)[i], tables::gift->itemNum(gift)[i] * count);
    }
  }
};

// Even a player who empties both shops.
TEST_F(ReefPurseTest, NobodyGetsMoreThanALargeEventMayGive) {
  Worth all;
  all.addGift(tables::activities->dailyGift(vyn::Activities::FISH), days);
  all.addGift(tables::fishMisc->collectionReward, 1);
  const vyn::ActivityFishShopTable& pier = *tables::activityFishingShop;
  for (int row = 1; row <= pier.getItemNum(); ++row) {
    if (pier.isLimited(row)) all.add(pier.itemID(row), pier.buyLimit(row));
  }
  const vyn::ShopGoodsTable& goods = *tables::shopGoods;
  const std::vector<int> slots = goods.slot.all(ShopType::FISH_GAMBLING);
  const std::vector<int>& limits = tables::shop->limitTimes(ShopType::FISH_GAMBLING);
  for (size_t i = 0; i < slots.size(); ++i) {
    all.add(goods.items.all(ShopType::FISH_GAMBLING)[i].front(), limits.at(i));
  }
  EXPECT_LE(all.crystals, 250);
  EXPECT_TRUE(all.gold <= 350'000 && all.gold > 250'000) << all.gold;
  EXPECT_LE(all.energy, 60);
  EXPECT_LE(all.pieces, 60);
  EXPECT_LE(all.tickets, 3);
}

TEST_F(ReefPurseTest, NothingThatTheReefSellsCanBePledgedThere) {
  const vyn::ActivityFishGamblingPledgeTable& pledges = *tables::activityFishGamblingPledge;
  for (int row : tables::activityFishingShop->ids()) {
    EXPECT_FALSE(pledges.isMortageItem(tables::activityFishingShop->itemID(row)));
  }
  for (const std::vector<int>& items : tables::shopGoods->items.all(ShopType::FISH_GAMBLING)) {
    EXPECT_FALSE(pledges.isMortageItem(items.front()));
  }
}

// The baits of each day, free ones and those for coins, thrown by somebody who lands three fish of
// four.
TEST_F(ReefPurseTest, AWeekAtThePierFillsMostOfTheBook) {
  prepare(world, "event", Value::list({int{vyn::Activities::FISH}}));
  constexpr int casts = 18;
  grant(world.player, {{tables::fishMisc->baits.front(), casts * days}});
  const int coin = tables::fishMisc->fishingCoin;
  const int64_t before = held(coin);
  for (int day = 0; day < days; ++day) {
    for (int cast = 0; cast < casts; ++cast) {
      ask(mid::ACTIVITY_FISHING_START);
      world.moveClock(4);
      ask(mid::ACTIVITY_FISHING_END, {{"is_success", int{cast % 4 != 0}}});
    }
    world.moveClock(OneDaySec - casts * 4);
  }
  const Value& details = world.player["activities"]["1226"]["details"];
  EXPECT_GE(details["self_collect"].size(), 11u);
  const int lev = vyn::fishingLevel(details["fishing_info"]["fishing_exp"].integer()).lev;
  EXPECT_TRUE(lev >= 4 && lev <= 6) << lev;
  // Enough for better gear and for some of the shop, but not for all.
  const int64_t earned = held(coin) - before;
  EXPECT_TRUE(earned > 1500 && earned < 4000) << earned;
}

}  // namespace
}  // namespace server
