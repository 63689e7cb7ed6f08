#include "game/state/progress/map_level.h"

namespace vyn {

RECORD(MapLevel, "mapLevel")

std::optional<int> MapLevel::getLevel(int mapID) {
  if (const auto known = cache_.find(mapID); known != cache_.end()) return known->second;
  const Value row = rows_.get({{"id", mapID}});
  if (!row) return {};
  return cache_[mapID] = row["level"].toInt();
}

void MapLevel::setLevel(int mapID, int level) {
  cache_[mapID] = level;
  rows_.add({{"id", mapID}, {"level", level}});
}

}  // namespace vyn
