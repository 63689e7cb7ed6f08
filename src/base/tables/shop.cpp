#include "base/tables/shop.h"

#include "base/names/constants.h"
#include "base/tables/item.h"
#include "base/tables/misc.h"
#include "base/time/calendar.h"
#include "engine/core/random.h"

namespace vyn {

std::map<int, int> ShopTable::teamDungeonHomologousIds() const {
  std::map<int, int> chapters;
  for (int id : ids()) {
    if (const int chapter = teamDungeonHomologousId(id)) chapters[id] = chapter;
  }
  return chapters;
}

int ShopTable::nextRefreshTime(int id, int secondOfDay) const {
  for (int second : refreshTime(id)) {
    if (second > secondOfDay) return second;
  }
  return -1;
}

int64_t ShopTable::renewalAfter(int id, int64_t since) const {
  if (refreshTime(id).empty()) return 0;
  --since;  // goods that came in the very second of a renewal are still the old ones
  const int second = ServerCalendar(since).secondsOfDay();
  const int next = nextRefreshTime(id, second);
  return since - second + (next < 0 ? OneDaySec + refreshTime(id).front() : next);
}

Point ShopTable::location(int id) const {
  return {static_cast<float>(nth(location_(id), 1)), static_cast<float>(nth(location_(id), 2))};
}

ShopTable::Line ShopTable::Lines::any(int id) const {
  if (texts(id).empty()) return {};
  const int line = engine::dice().whole(1, static_cast<int>(texts(id).size()));
  return {nth(texts(id), line), nth(sounds(id), line), nth(seconds(id), line)};
}

int ShopMoneyTable::item(int id) const {
  return itemKey_(id).empty() ? item_(id) : tables::misc->getValue(itemKey_(id)).toInt();
}

const std::string& ShopMoneyTable::icon(int id) const {
  return icon_(id).empty() ? tables::item->icon(item(id)) : icon_(id);
}

}  // namespace vyn
