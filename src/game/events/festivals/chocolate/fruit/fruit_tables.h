#pragma once

#include "base/data/bands.h"
#include "base/data/config_table.h"

namespace vyn {

// What flies in the fruit catch. Speeds are pixels a step.
struct ActivityChocolateFruitTable : ConfigTable {
  enum Kind { Star = 1, Bomb = 2 };  // which fall on the body too; all others are fruit

  Column<std::string> name{this, "name"};
  Column<std::vector<int>> x{this, "x"}, y{this, "y"};  // the lowest and highest speed at first
  // How often the cloth throws it on until it flies to the basket. 0 scores on the cloth.
  Column<int> times{this, "times"};
  Column<int> point{this, "point"};                  // below 0 for bombs
  Column<std::vector<int>> num{this, "num"};         // the fewest and the most in a stage
  Column<std::vector<int>> open{this, "open"};       // from and until which second they come
  Column<std::vector<double>> speed{this, "speed"};  // a factor on their number in each stage
  Column<std::string> icon{this, "icon"};
  ActivityChocolateFruitTable() { parse("activity_chocolate_fruit"); }
};
TABLE(ActivityChocolateFruitTable, activityChocolateFruit)

// What the points of the fruit catch buy.
struct ActivityFruitShopTable : ConfigTable {
  Column<int> itemId{this, "item_id"}, itemNum{this, "item_num"};
  Column<int> buyLimit{this, "buy_limit"};  // 0 for none
  Column<int> sellPrice{this, "sell_price"};
  ActivityFruitShopTable() { parse("activity_fruit_shop"); }
};
TABLE(ActivityFruitShopTable, activityFruitShop)

// The final prizes of the ranking.
struct ActivityFruitRankTable : ConfigTable {
  Column<int> range{this, "range"};  // the last rank of the band
  Column<int> gift{this, "gift"};
  Bands bands{&range};
  ActivityFruitRankTable() { parse("activity_fruit_rank"); }
};
TABLE(ActivityFruitRankTable, activityFruitRank)

}  // namespace vyn
