#include "base/tables/refresh_cost.h"

#include "base/tables/shop.h"
#include "names/ShopType.h"

namespace vyn {

RefreshCostTable::RefreshCostTable() {
  parse("refresh_cost");
  for (int time : ids()) maxTimes = std::max(maxTimes, time);
}

std::optional<int> RefreshCostTable::shopRefreshCost(int time, int shopType) const {
  const std::pair<int, const Column<int>*> prices[] = {
      {ShopType::NORMAL, &shopCost},
      {ShopType::ARENA, &arenaShopCost},
      {ShopType::MARCH, &crusadeShopCost},
      {ShopType::GNOME, &goblinShopCost},
      {ShopType::BLACK, &blackMarketCost},
      {ShopType::TOP, &topShopCost},
      {ShopType::GUILD, &guildShopCost},
      {ShopType::SPACE, &spaceShopCost},
      {ShopType::REGION, &regionShopCost},
      {ShopType::SKIN, &skinShopCost},
      {ShopType::HONOR, &honorShopCost},
      {ShopType::ILLUSION, &illusionShopCost},
      {ShopType::ACADEMY_ARENA, &academyShopCost},
      {ShopType::MAGIC, &magicShopCost},
      {ShopType::TEATALK, &teaTalkShopCost},
      {ShopType::SUMMON, &summonShopCost},
  };
  for (const auto& [shop, price] : prices) {
    if (shop == shopType) return (*price)(time);
  }
  if (tables::shop->isTeamShop(shopType) == 1) return teamShopCost(time);
  return std::nullopt;
}

int RefreshCostTable::treasureMatchMana(int time) const {
  constexpr int withoutPrices = 2000;
  const int price = lastPrice(treasureMatchMana_, time);
  return price != 0 ? price : withoutPrices;
}

// Each feature has its own file, so a column may end before the table does.
int RefreshCostTable::lastPrice(const Column<int>& prices, int time) const {
  time = std::min(time, maxTimes);
  while (time > 1 && prices(time) == 0) --time;
  return prices(time);
}

}  // namespace vyn
