#pragma once

#include "base/data/bands.h"
#include "base/data/config_table.h"

namespace vyn {

constexpr size_t lanternSeats = 3, moonlightSeats = 5;
constexpr int championGift = 90001340;  // for the fastest of each day by lantern light
constexpr int luckyRower = 10001162;    // by moonlight finds more, the more stars it has

// What the boats of both regattas have. They are numbered from 1.
struct BoatTable : ConfigTable {
  Column<std::string> name{this, "name"};
  Column<int> crystal{this, "crystal"};  // the price of a race; 0 for a free boat
  Column<std::string> des{this, "des"};
};

// The first regatta's boats.
struct ActivityDragonBoatTable : BoatTable {
  static constexpr int boats = 4;
  Column<int> distance{this, "distance"};  // how far it runs at full speed without strokes
  ActivityDragonBoatTable() { parse("activity_dragonship"); }
};
TABLE(ActivityDragonBoatTable, activityDragonBoat)

// The prizes of the first regatta, by rank.
struct ActivityDragonPrizeTable : ConfigTable {
  Column<int> range{this, "range"};  // down to this place
  Bands bands{&range};
  Column<std::vector<int>> item{this, "item"}, itemNum{this, "item_num"};
  ActivityDragonPrizeTable() { parse("activity_dragonship_reward"); }
};
TABLE(ActivityDragonPrizeTable, activityDragonReward)

// The boats of the regatta by moonlight.
struct ActivityDragonship2Table : BoatTable {
  Column<int> gift{this, "gift"};  // comes with each race
  ActivityDragonship2Table() { parse("activity_dragonship2"); }

  int getBoatNums() const;
};
TABLE(ActivityDragonship2Table, activityDragonship2)

// Its prizes, by rank.
struct ActivityDragonRewardTable : ConfigTable {
  Column<std::vector<int>> range{this, "range"};  // the first and the last place
  Column<int> diamond{this, "diamond"}, mana{this, "mana"};
  Column<std::vector<int>> item{this, "item"}, itemNum{this, "item_num"};
  ActivityDragonRewardTable() { parse("activity_dragonship2_reward"); }

  int RewardCount() const;
};
TABLE(ActivityDragonRewardTable, activityDragonshipReward)

// What its pearls buy. One row is only for players who have this hero with enough stars.
struct ActivityDragonshipShopTable : ConfigTable {
  static constexpr int fansRow = 2, fansHero = 10001190, fansStars = 3;
  Column<int> itemId{this, "item_id"}, itemNum{this, "item_num"};
  Column<int> cost{this, "cost"};
  Column<int> buyLimit{this, "buy_limit"};  // 0: without end
  ActivityDragonshipShopTable() { parse("activity_dragonship_shop"); }
};
TABLE(ActivityDragonshipShopTable, activityDragonshipShop)

}  // namespace vyn
