#pragma once

#include "base/data/bands.h"

namespace vyn {

// Prizes by rank, in rows that name their first and their last rank: "4|10".
struct RankSpanTable : ConfigTable {
 private:
  static bool readLast(std::string_view cell, int& value) {
    return readCell(cell.substr(cell.rfind('|') + 1), value);
  }
  Column<int> last_{this, "rank", readLast};

 public:
  Bands bands{&last_};
};

}  // namespace vyn
