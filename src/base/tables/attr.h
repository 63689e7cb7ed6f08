#pragma once

#include "base/data/config_table.h"

namespace vyn {

// The attributes of heroes, pets and equipment, by the numbers of AttributeType.
struct AttrTable : ConfigTable {
  Column<std::string> name{this, "name"};
  Column<std::string> suffix{this, "suffix"};     // shown after the value
  Column<double> attrScore{this, "power_param"};  // what a point adds to the power
  Column<int> percent{this, "percent"};
  AttrTable() { parse("attr"); }

  bool isPercent(int id) const { return percent(id) == 1; }
};

TABLE(AttrTable, attr)

}  // namespace vyn
