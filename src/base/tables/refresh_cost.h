#pragma once

#include "base/config_table.h"

namespace vyn {

// What can be bought several times a day gets dearer: row 3 holds the price of the third time. Each
// kind of purchase is a column.
struct RefreshCostTable : ConfigTable {
  Column<int> buyEnergyCost{this, "buy_energy_cost"};
  RefreshCostTable() { parse("refresh_cost"); }
};

namespace tables {
inline constinit Lazy<RefreshCostTable> refreshCost;
}

}  // namespace vyn
