#pragma once

#include "base/data/config_table.h"

namespace vyn {

// What buying crystals brings during the blossom festival.
struct ActivitySakuraChargeTable : ConfigTable {
  Column<int> recharge{this, "recharge"};
  Column<std::string> name{this, "name"};
  Column<int> gift{this, "gift"};
  ActivitySakuraChargeTable() { parse("activity_sakura_charge"); }
};
TABLE(ActivitySakuraChargeTable, activitySakuraCharge)

}  // namespace vyn
