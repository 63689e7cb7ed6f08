#pragma once

#include <map>
#include <optional>

#include "base/storage/rows.h"

namespace vyn {

// A level for each map, which the device remembers: db::record<MapLevel>().getLevel(map)
class MapLevel : public LocalRecord {
 public:
  std::optional<int> getLevel(int mapID);
  void setLevel(int mapID, int level);
  void reset() override { cache_.clear(); }

 private:
  db::Rows rows_{"mapLevel"};
  std::map<int, int> cache_;
};

}  // namespace vyn
