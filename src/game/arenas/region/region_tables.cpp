#include "game/arenas/region/region_tables.h"

#include <chrono>

#include "base/data/lists.h"

namespace vyn {

int RegionArenaAwardTable::idOfLevel(int level) const {
  const auto found = std::ranges::find(ids(), level, [this](int id) { return getLevel(id); });
  return found == ids().end() ? 0 : *found;
}

int RegionArenaLevelTable::idOfStars(int stars) const {
  const int id = bands_.getID(stars);
  return id != 0 ? id : bands_.count();
}

int RegionArenaLevelTable::getPlayerArenaLevel(int stars) const {
  const int id = idOfStars(stars);
  return id == 0 || stars < 0 ? 1 : getlevel(id);
}

std::vector<int> RegionArenaLevelTable::getLevelStarType() const {
  std::vector<int> kinds;
  for (int id : ids()) {
    if (!isInTable(kinds, getlevelStar(id))) kinds.push_back(getlevelStar(id));
  }
  return kinds;
}

std::optional<int> RegionArenaNoticeTable::getNoticeItemByOrder(int order) const {
  if (ofOrder_(order).empty()) return {};
  return getNoticeItem(ofOrder_(order).front());
}

std::optional<std::string> RegionArenaNoticeTable::getNoticeDescByOrder(int order) const {
  if (ofOrder_(order).empty()) return {};
  return getNoticeDesc(ofOrder_(order).front());
}

std::optional<int> RegionExchangeTable::nextCost(int id, int bought) const {
  if (bought < 0 || bought >= std::ssize(getCost(id))) return {};
  return getCost(id)[static_cast<size_t>(bought)];
}

int64_t PlayoffTimeTable::time(int stage) const {
  namespace chrono = std::chrono;
  constexpr chrono::hours zone{8};
  const chrono::sys_days date = chrono::year(year(stage)) / month(stage) / day(stage);
  const chrono::sys_seconds moment =
      date + chrono::hours(hour(stage)) + chrono::minutes(minute(stage)) - zone;
  return moment.time_since_epoch().count();
}

}  // namespace vyn
