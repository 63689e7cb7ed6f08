#pragma once

#include <optional>

#include "base/data/config_table.h"

namespace vyn {

// The ways to get things, by the numbers in gain_type of the item table.
struct HeroGetWayTable : ConfigTable {
  Column<std::string> getName{this, "name"}, getDesc{this, "desc"}, getIcon{this, "icon"};
  Column<std::string> getWindow{this, "window"};
  Column<std::optional<int>> getFuncId{this, "func_id"};  // that has to be open
  Column<int> shopType{this, "shop_type"};
  HeroGetWayTable() { parse("hero_get_way"); }

  // From 1 up to the first that is missing.
  int getTotalWay() const {
    int ways = 0;
    while (has(ways + 1)) ++ways;
    return ways;
  }
};
TABLE(HeroGetWayTable, heroGetWayTable)

// Takes the player there, or says why not. The window's Feature loads the data that it needs.
void navigateToHeroGetWay(int way);

}  // namespace vyn
