#pragma once

#include <algorithm>

#include "base/tables/misc.h"

// The wishing hen of A Hundred Presents: what may be in her eggs.
namespace vyn {

struct FifthAnniGachaTable : ConfigTable {
  Column<int> giftId{this, "gift_id"};
  Column<int> poolId{this, "pool_id"};  // the player picks from 1 to 3; all of 4 is always there
  Index<int> inPool{&poolId};
  FifthAnniGachaTable() { parse("fifth_anni_gacha"); }
  const std::vector<int>& getPoolItems(int pool) const { return inPool(pool); }
};
TABLE(FifthAnniGachaTable, fifthAnniGacha)

struct FifthAnniGachaMisc : MiscRows {
  static constexpr int pickedPools = 3, commonPool = 4;

  FifthAnniGachaMisc() : MiscRows(*tables::misc) {}
  int item = integer("fifth_anni_gacha_item");
  int price = integer("fifth_anni_gacha_item_price");  // of one of them, in crystals
  int resetItem = integer("fifth_anni_gacha_reset_item");
  TableList<int> picks = integers("fifth_anni_gacha_pool_pick_nums");  // of each pool
  TableList<int> rates = integers("fifth_anni_gacha_pool_rates");      // of all four, in percent

  // The price of some eggs: the items held, as far as they go, and crystals for the rest.
  std::pair<int64_t, int64_t> priceOf(int eggs, int64_t held) const {
    const int64_t items = std::min<int64_t>(held, eggs);
    return {items, (eggs - items) * price};
  }
};
TABLE(FifthAnniGachaMisc, fifthAnniGachaMisc)

}  // namespace vyn
