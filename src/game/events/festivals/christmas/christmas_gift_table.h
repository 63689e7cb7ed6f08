#pragma once

#include "base/data/config_table.h"

namespace vyn {

// What the things on the great fir can be handed in for, numbered from 1 without a gap.
struct ActivityChristmasGiftTable : ConfigTable {
  Column<std::string> name{this, "name"};
  Column<std::vector<int>> items{this, "items"};  // that it takes
  Column<std::vector<int>> itemsNum{this, "item_nums"};
  Column<int> gift{this, "gift_id"};
  Column<int> fights{this, "fights"};  // won on a day, bring the item of a row that takes only one
  ActivityChristmasGiftTable() { parse("activity_christmas_gift"); }

  int totalGiftCount() const { return static_cast<int>(size()); }
};
TABLE(ActivityChristmasGiftTable, christmasGift)

}  // namespace vyn
