#pragma once

#include "base/data/config_table.h"
#include "base/data/lists.h"
#include "base/tables/misc.h"
#include "game/activities/centre/event_model.h"
#include "names/Activities.h"
#include "names/mid.h"

namespace vyn {

// What is special on each floor: items, and how many.
struct StarTreasureExploreTable : ConfigTable {
  Column<std::vector<int>> specialItem{this, "special_item"}, specialNum{this, "special_num"};
  StarTreasureExploreTable() { parse("activity_star_exploration", "map_id"); }
};
TABLE(StarTreasureExploreTable, starTreasureExplore)

// What else may lie under a shadow.
struct StarTreasureItemTable : ConfigTable {
  enum Type { Found = 1, Nothing = 2 };
  Column<int> type{this, "type", Found};
  Column<double> ratio{this, "ratio", 1};  // how often it is there
  Column<int> itemId{this, "item_id"}, itemNum{this, "item_num", 1};
  StarTreasureItemTable() { parse("activity_star_exploration_item"); }
};
TABLE(StarTreasureItemTable, starTreasureItem)

struct StarTreasureShopTable : ConfigTable {
  Column<std::string> getName{this, "name"}, getDesc{this, "desc"};
  Column<int> getItem{this, "item"}, getItemNum{this, "item_num"};
  Column<std::optional<int>> getSellPrice{this, "sell_price"};  // crystals
  StarTreasureShopTable() { parse("activity_star_exploration_shop"); }
};
TABLE(StarTreasureShopTable, starTreasureShop)

// The rules for client and server. A floor is a board of cells, row by row. Each is in shadow, or
// shows what was there: a hole that leads on, a special item by its id, or a row of the items.
namespace starTreasure {

constexpr int rows = 5, columns = 6, cells = rows * columns;
constexpr int shadow = 0, hole = -1;

inline bool isSpecial(int cell) { return cell > 0 && !tables::starTreasureItem->has(cell); }
// Lifts one shadow.
inline int lamp() { return tables::misc->getValue("star_treasure_lamp").toInt(); }
// Makes a hole where there is still shadow.
inline int spade() { return tables::misc->getValue("star_treasure_spade").toInt(); }
inline int lastFloor() { return tables::misc->starTreasureMaxFloor; }

// How many of a special item its floor holds.
inline int specialCount(int floor, int item) {
  const std::vector<int>& items = tables::starTreasureExplore->specialItem(floor);
  const auto place = std::ranges::find(items, item) - items.begin();
  return nth(tables::starTreasureExplore->specialNum(floor), place + 1);
}

}  // namespace starTreasure

// Stars in the Shadow: floor below floor, each with something in the dark.
class StarTreasure : public EventModel {
 public:
  StarTreasure() : EventModel(Activities::StarTreasure) {}

  Request<> loadInfo{*this, mid::STAR_TREASURE_INFO, {}, keeps(Kept{"details", ""})};
  // Cells count from 1. With a lamp it shows what is there, and a hole leads to the next floor. The
  // cell itself shows what was found.
  void lift(int cell, Done done);
  void dig(int cell, Done done);
  void entreNextFloor(int hole, Done done);
  Request<> reStart{*this, mid::STAR_TREASURE_RESTART, {}, keepsFloor()};
  Request<int> buyGameTool{*this, mid::STAR_TREASURE_BUY, {"id"}, [](Ask& ask, int id) {
                             const StarTreasureShopTable& shop = *tables::starTreasureShop;
                             ask.grant(shop.getItem(id), shop.getItemNum(id), Show::AtOnce);
                           }};
  Request<> getAwardRecord{*this, mid::STAR_TREASURE_RECORD, {}};

  Detail<std::vector<int>> shadowMap{*this, "shadow_map"};
  Detail<int> currentFloor{*this, "current_floor", 1}, maxFloor{*this, "max_floor", 1};
  bool hasHole() const { return isInTable(shadowMap(), starTreasure::hole); }
  // Whether this special item of the floor was found.
  bool isFound(int item) const {
    return details()["award_status"][std::to_string(item)].toInt() > 0;
  }

 private:
  std::function<void(const Value& reply)> keepsFloor() {
    return keeps("shadow_map", "max_floor", "current_floor", "award_status");
  }
  void visit(int cell, int tool, Done done);
};

}  // namespace vyn
