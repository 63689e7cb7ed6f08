#pragma once

#include <optional>

#include "base/data/config_table.h"

// What grows in the garden, and what its two shops and its ranking give.
namespace vyn {

// Its rows go by their ids, whatever their order in the file.
struct GardenTable : ConfigTable {
  std::vector<int> ids() const {
    std::vector<int> sorted = ConfigTable::ids();
    std::ranges::sort(sorted);
    return sorted;
  }
};

// Times are in the garden's unit of ten minutes.
struct ActivityGardenFlowerTable : GardenTable {
  Column<std::string> name{this, "name"}, icon{this, "icon"}, flowerImg{this, "flower_img"};
  Column<int> seedId{this, "seed_id"};  // the item
  Column<int> growTime{this, "grow_time"}, maxGain{this, "max_gain"};
  // Flowers that are lost for each unit of thirst and each pick, and how many of those count.
  Column<int> witherParam{this, "wither_param"}, witherLimit{this, "wither_limit"};
  Column<int> pickParam{this, "pick_param"}, pickLimit{this, "pick_limit"};
  Column<std::vector<int>> witherBegin{this, "wither_begin"};  // how long each watering lasts
  Column<int> price{this, "price"};                            // nectar for one flower
  Index<int> ofSeed{&seedId};
  ActivityGardenFlowerTable() { parse("activity_garden_flower"); }

  std::optional<int> getBySeedId(int item) const {
    return ofSeed(item).empty() ? std::nullopt : std::optional(ofSeed(item).front());
  }
};

struct ActivityGardenSeedShopTable : GardenTable {
  enum SellType { Crystals = 1, GoldSeeds };
  Column<int> itemId{this, "item_id"}, sellType{this, "sell_type"}, sellPrice{this, "sell_price"};
  ActivityGardenSeedShopTable() { parse("activity_garden_seed_shop"); }
};

struct ActivityGardenShopTable : GardenTable {
  Column<int> itemId{this, "item_id"}, itemNum{this, "item_num"}, sellPrice{this, "sell_price"};
  Column<int> buyLimit{this, "buy_limit"};  // 0 for none
  Column<int> isHide{this, "is_hide"};      // 1: not in the first week
  ActivityGardenShopTable() { parse("activity_garden_shop"); }

  // The second from which it is sold in a season that began at `start`.
  int64_t opens(int id, int64_t start) const { return isHide(id) == 1 ? start + 604'800 : 0; }
};

struct ActivityGardenawardTable : ConfigTable {
  Column<std::vector<int>> range{this, "range"};  // the first rank and the last
  Column<int> diamond{this, "diamond"}, mana{this, "mana"};
  Column<std::vector<int>> item{this, "item"}, itemNum{this, "item_num"};
  ActivityGardenawardTable() { parse("activity_garden_award"); }

  int RewardCount() const {
    int count = 0;
    while (has(count + 1)) ++count;
    return count;
  }
};

TABLE(ActivityGardenFlowerTable, activityGardenFlower)
TABLE(ActivityGardenSeedShopTable, activityGardenSeedShop)
TABLE(ActivityGardenShopTable, activityGardenShop)
TABLE(ActivityGardenawardTable, activityGardenawardTable)

}  // namespace vyn
