#pragma once

#include <set>

#include "base/data/config_table.h"

namespace vyn {

// The prizes of the contract summon.
struct ActivityContractTable : ConfigTable {
  Column<int> rarity{this, "rarity"};
  Column<int> itemID{this, "item"};
  Column<int> itemNum{this, "num"};
  Column<double> rate{this, "rate"};
  Column<int> vipLimit{this, "vip_limit"};
  ActivityContractTable() { parse("activity_contract"); }

  std::set<int> raritys() const {
    std::set<int> all;
    for (int id : ids()) all.insert(rarity(id));
    return all;
  }
};
TABLE(ActivityContractTable, activityContract)

}  // namespace vyn
