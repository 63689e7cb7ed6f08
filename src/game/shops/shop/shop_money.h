#pragma once

#include "base/tables/misc.h"
#include "game/state/backpack/item_count.h"
#include "game/ui/bars/eco_sidebar.h"
#include "game/ui/rewards/reward.h"

namespace vyn {

// What something in a shop is paid with, and how much of it the player has.
struct ShopMoney {
  int type = 0;   // a row of shop_money
  int stone = 0;  // the item, where the price is in pieces

  const std::string& name() const;
  const std::string& icon() const;
  int64_t held() const;  // the most that one purchase can cost
  // The item that leaves the bag for this price. Star coins can replace the pieces of any hero, if
  // they cover the whole price.
  int itemFor(int64_t price, int64_t starCoins = itemCount(tables::misc->spaceShopItem)) const;
  Reward of(int64_t price) const;
  EcoSlot slot() const;
};

}  // namespace vyn
