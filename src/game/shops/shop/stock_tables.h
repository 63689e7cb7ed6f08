#pragma once

#include "base/data/config_table.h"

// What a server needs to keep the shops.
namespace vyn {

// To whom a shop is open, by ShopType.
struct ShopRuleTable : ConfigTable {
  Column<int> function{this, "function"};             // opens it permanently; 0: always open
  Column<int> visitFunction{this, "visit_function"};  // opens it for an hour a day
  Column<std::vector<int>> hotHeroes{this, "hot_heroes"};
  Column<int> parcelPrice{this, "parcel_price"};
  ShopRuleTable() { parse("shop_config"); }
};

// What may stand on the shelves. A shop has many rows, so ask for all().
struct ShopGoodsTable : ConfigTable {
  Column<int> slot{this, "slot"};
  Column<std::vector<int>> items{this, "items"}, discount{this, "discount"};  // one is drawn
  Column<int> num{this, "num", 1}, price{this, "price"};
  Column<int> money{this, "money"}, stone{this, "stone"};
  Column<int> level{this, "level"};  // from which the player can use it
  ShopGoodsTable() { parse("shop_goods", "shop"); }
};

TABLE(ShopRuleTable, shopRule)
TABLE(ShopGoodsTable, shopGoods)

}  // namespace vyn
