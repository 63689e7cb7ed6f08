#pragma once

#include <optional>

#include "base/data/config_table.h"

namespace vyn {

// What can be bought several times a day gets dearer: row 3 holds the price of the third time. Each
// kind of purchase is a column.
struct RefreshCostTable : ConfigTable {
  Column<int> buyCoinCost{this, "buy_mana_cost"};
  Column<double> buyManaRatio{this, "buy_mana_ratio"};  // how much more gold it brings
  Column<int> buyArenaCost{this, "buy_arena_cost"};
  Column<int> buyConquerCost{this, "buy_conquer_cost"};
  Column<int> buyGlueCost{this, "buy_glue_cost"};
  Column<int> ufocatcherCost{this, "ufocatcher_cost"};
  Column<int> refreshEliteCost{this, "refresh_elite_cost"};
  Column<int> peakCost{this, "buy_top_cost"};
  Column<int> buyBossCost{this, "buy_boss_cost"};
  Column<int> skycityHardCost{this, "skycity_hard_cost"};
  Column<int> mazeRebornCost{this, "buy_maze_reborn_cost"};
  Column<int> spShopCost{this, "sp_shop_cost"};

  // New goods in a shop
  Column<int> shopCost{this, "shop_cost"};
  Column<int> arenaShopCost{this, "arena_shop_cost"};
  Column<int> crusadeShopCost{this, "crusade_shop_cost"};
  Column<int> goblinShopCost{this, "goblin_shop_cost"};
  Column<int> blackMarketCost{this, "black_market_cost"};
  Column<int> topShopCost{this, "top_shop_cost"};
  Column<int> guildShopCost{this, "guild_shop_cost"};
  Column<int> spaceShopCost{this, "space_trip_shop_cost"};
  Column<int> regionShopCost{this, "region_shop_cost"};
  Column<int> skinShopCost{this, "skin_shop_cost"};
  Column<int> honorShopCost{this, "guild_battle_shop_cost"};
  Column<int> illusionShopCost{this, "paradise_shop_cost"};
  Column<int> academyShopCost{this, "supremacy_shop_cost"};
  Column<int> magicShopCost{this, "library_shop_cost"};
  Column<int> teaTalkShopCost{this, "guild_friend_shop_cost"};
  Column<int> summonShopCost{this, "vending_shop_cost"};
  Column<int> teamShopCost{this, "team_shop_cost"};

  RefreshCostTable();

  int maxTimes = 0;  // the last row

  // By ShopType; nothing for a shop whose goods can't be changed.
  std::optional<int> shopRefreshCost(int time, int shopType) const;
  // After their last price these get no dearer.
  int buyEnergyCost(int time) const { return lastPrice(energyCost_, time); }
  int buySkillCost(int time) const { return lastPrice(skillCost_, time); }
  int incubusBuyCost(int time) const { return lastPrice(incubusCost_, time); }
  int illusionBuyCost(int time) const { return lastPrice(illusionCost_, time); }
  int treasureBuySP(int time) const { return lastPrice(treasureCost_, time); }
  int treasureMatchMana(int time) const;

 private:
  int lastPrice(const Column<int>& prices, int time) const;

  Column<int> energyCost_{this, "buy_energy_cost"};
  Column<int> skillCost_{this, "buy_skill_cost"};
  Column<int> incubusCost_{this, "incubus_buy_cost"};
  Column<int> illusionCost_{this, "buy_paradise_cost"};
  Column<int> treasureCost_{this, "treasure_buy_sp"};
  Column<int> treasureMatchMana_{this, "treasure_match_mana"};
};

TABLE(RefreshCostTable, refreshCost)

}  // namespace vyn
