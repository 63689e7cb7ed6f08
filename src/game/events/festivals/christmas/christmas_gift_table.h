#pragma once

#include "base/data/config_table.h"

namespace vyn {

// What is exchanged at Christmas, numbered from 1 without a gap.
struct ActivityChristmasGiftTable : ConfigTable {
  Column<std::vector<int>> items{this, "items"};  // that it takes
  ActivityChristmasGiftTable() { parse("activity_christmas_gift"); }

  int totalGiftCount() const { return static_cast<int>(size()); }
};
TABLE(ActivityChristmasGiftTable, christmasGift)

}  // namespace vyn
