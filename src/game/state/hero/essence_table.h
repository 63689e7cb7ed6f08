#pragma once

#include "base/data/config_table.h"

namespace vyn {

// The essences that awaken a hero, by its id before it awoke.
struct HeroEssenceTable : ConfigTable {
  struct Cost {
    int id, num;
  };
  HeroEssenceTable() { parse("hero_essence"); }

  std::vector<Cost> essences(int hero) const {
    std::vector<Cost> costs;
    for (int id : ids_(hero)) {
      costs.push_back({id, nth(nums_(hero), static_cast<int>(costs.size()) + 1)});
    }
    return costs;
  }

 private:
  Column<std::vector<int>> ids_{this, "essence_ids"}, nums_{this, "essence_nums"};
};
TABLE(HeroEssenceTable, heroEssence)

}  // namespace vyn
