#pragma once

#include "game/events/common/catch_game/catch_game.h"

namespace vyn {

// What the points of the fruit catch buy.
struct ActivityFruitShopTable : ConfigTable {
  Column<int> itemId{this, "item_id"}, itemNum{this, "item_num"};
  Column<int> buyLimit{this, "buy_limit"};  // 0 for none
  Column<int> sellPrice{this, "sell_price"};
  ActivityFruitShopTable() { parse("activity_fruit_shop"); }
};
TABLE(ActivityFruitShopTable, activityFruitShop)

// The fruit catch as a catching game, for the player's side and the server's.
CatchGame::Setup fruitSetup();

}  // namespace vyn
