#pragma once

#include "base/data/config_table.h"

namespace vyn {

// What can be bought several times a day gets dearer: row 3 holds the price of the third time. Each
// kind of purchase is a column.
struct RefreshCostTable : ConfigTable {
  Column<int> buyEnergyCost{this, "buy_energy_cost"};
  Column<int> buyCoinCost{this, "buy_mana_cost"};
  Column<double> buyManaRatio{this, "buy_mana_ratio"};  // how much more gold it brings
  RefreshCostTable() { parse("refresh_cost"); }

  // After the last price it gets no dearer.
  int buySkillCost(int time) const {
    time = std::min(time, static_cast<int>(size()));
    while (time > 1 && skillCost_(time) == 0) --time;
    return skillCost_(time);
  }

 private:
  Column<int> skillCost_{this, "buy_skill_cost"};
};

TABLE(RefreshCostTable, refreshCost)

}  // namespace vyn
