#pragma once

#include "base/data/bands.h"
#include "base/data/config_table.h"

// The Snowman's Winter: what a snowman wears, and what he and his owner can get.
namespace vyn {

struct ActivitySnowEffectTable : ConfigTable {
  enum Requirement { Level = 1, Color, FightsWon, GachaTurns, AttrPoints };

  Column<std::string> name{this, "name"};
  Column<int> reqType{this, "req_type"}, req{this, "req"};
  Column<std::string> reqDesc{this, "req_desc"};
  Column<int> buff{this, "buff"};  // that he brings into his fights
  ActivitySnowEffectTable() { parse("activity_snowman_effect"); }
};
TABLE(ActivitySnowEffectTable, activitySnowEffect)

struct ActivitySnowShopTable : ConfigTable {
  Column<int> giftID{this, "gift_id"};
  Column<int> price{this, "price"};  // in crystals
  Column<int> vip{this, "vip"};      // from this level on
  ActivitySnowShopTable() { parse("activity_snowman_shop"); }
};
TABLE(ActivitySnowShopTable, activitySnowShop)

// The gears with which coins of the globe machine are bought.
struct SnowGachaBuyTable : ConfigTable {
  Column<int> coin{this, "coin_num"}, cost{this, "cost"};
  SnowGachaBuyTable() { parse("activity_snowman_gacha_shop"); }
};
TABLE(SnowGachaBuyTable, snowGachaBuy)

struct SnowGachaCollectionTable : ConfigTable {
  Column<int> itemID{this, "item_id"}, itemNum{this, "item_num"}, rarity{this, "rarity"};
  SnowGachaCollectionTable() { parse("activity_snowman_gacha"); }

  // If an item has two rows, the later one counts.
  int rarityById(int item) const {
    int found = 0;
    for (int row : ids()) {
      if (itemID(row) == item) found = rarity(row);
    }
    return found;
  }
};
TABLE(SnowGachaCollectionTable, snowGachaCollection)

// Globes that belong together, and what a set of them brings.
struct SnowGlobeSetTable : ConfigTable {
  Column<std::string> name{this, "name"};
  Column<std::vector<int>> globes{this, "globes"};
  Column<int> gift{this, "gift"}, limit{this, "limit"};
  SnowGlobeSetTable() { parse("activity_snowman_set"); }
};
TABLE(SnowGlobeSetTable, snowGlobeSet)

struct SnowRankTable : ConfigTable {
  Column<int> range{this, "range"};  // the last rank of the tier
  Column<int> gift{this, "gift"};
  Bands bands{&range};
  SnowRankTable() { parse("activity_snowman_rank"); }
};
TABLE(SnowRankTable, snowRank)

}  // namespace vyn
