#pragma once

#include "base/data/config_table.h"

namespace vyn {

// Whom the Christmas boxes can hold: heroes of type 1 for everybody, and the others by rarity.
struct VipBoxDrawTable : ConfigTable {
  VipBoxDrawTable() { parse("activity_en_christmas_hero", "hero"); }

  std::vector<int> totalIds1() const {
    return heroes([this](int hero) { return type(hero) == 1; });
  }
  std::vector<int> totalIds2() const {
    return heroes([this](int hero) { return type(hero) != 1; });
  }
  std::vector<int> normalIds() const {
    return heroes([this](int hero) { return type(hero) != 1 && rarity(hero) == 1; });
  }
  std::vector<int> rareIds() const {
    return heroes([this](int hero) { return type(hero) != 1 && rarity(hero) != 1; });
  }

 private:
  template <class Condition>
  std::vector<int> heroes(Condition fits) const {
    std::vector<int> found;
    std::ranges::copy_if(ids(), std::back_inserter(found), fits);
    return found;
  }

  Column<int> type{this, "type"}, rarity{this, "rarity"};
};
TABLE(VipBoxDrawTable, vipBoxDraw)

}  // namespace vyn
