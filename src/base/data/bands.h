#pragma once

#include "base/data/config_table.h"

namespace vyn {

// Which reward row a rank, a score or a damage falls into. The rows have the ids 1, 2, 3 and so on,
// and a column with the last value that each covers, rising from row to row:
//
//   Column<int> range{this, "range"};
//   Bands bands{&range};               // table.bands.getID(rank)
class Bands {
 public:
  explicit Bands(const Column<int>* last) : last_(last) {}

  // 0 for a value beyond the last row. A table that gives the last row instead asks for count().
  int getID(int64_t value) const {
    for (int id = 1; last_->table().has(id); ++id) {
      if ((*last_)(id) >= value) return id;
    }
    return 0;
  }
  // The values that a row covers, as screens show them: the first row shows its last value alone.
  std::pair<int, int> range(int id) const {
    int last = (*last_)(id);
    return {id > 1 ? (*last_)(id - 1) + 1 : last, last};
  }
  int count() const {
    int id = 0;
    while (last_->table().has(id + 1)) ++id;
    return id;
  }

 private:
  const Column<int>* last_;
};

}  // namespace vyn
