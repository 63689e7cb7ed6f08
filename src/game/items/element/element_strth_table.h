#pragma once

#include "base/data/config_table.h"

namespace vyn {

// What it costs to strengthen element equipment from a level to the next, and what taking it apart
// at that level gives back. Each column takes the level and the ElementEquipType.
struct ElementStrthTable : ConfigTable {
  static constexpr int maxLevel = 10;
  NumberedColumn<std::vector<int>> strthMtrs{this, "strth_mtrs", 3};
  NumberedColumn<std::vector<int>> strthMtrsNums{this, "strth_nums", 3};
  NumberedColumn<std::vector<int>> decMtrs{this, "dec_mtrs", 3};
  NumberedColumn<std::vector<int>> decMtrsNums{this, "dec_nums", 3};
  ElementStrthTable() { parse("element_strth", "strth_ranks"); }

  struct Amount {
    int item, count;
  };
  std::vector<Amount> cost(int level, int kind) const {
    return paired(strthMtrs(level, kind), strthMtrsNums(level, kind));
  }
  std::vector<Amount> yield(int level, int kind) const {
    return paired(decMtrs(level, kind), decMtrsNums(level, kind));
  }

 private:
  static std::vector<Amount> paired(const std::vector<int>& items, const std::vector<int>& counts) {
    std::vector<Amount> amounts;
    for (int item : items)
      amounts.push_back({item, nth(counts, static_cast<int>(amounts.size()) + 1)});
    return amounts;
  }
};
TABLE(ElementStrthTable, elementStrth)

}  // namespace vyn
