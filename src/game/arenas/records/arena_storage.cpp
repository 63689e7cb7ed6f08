#include "game/arenas/records/arena_storage.h"

#include <algorithm>

#include "base/data/lists.h"
#include "base/text/text.h"

namespace vyn {

RECORD(ArenaDefender, "arenaDefender")
RECORD(ArenaReportKeys, "arenaReportKeys")
RECORD(PeakArenaReportKeys, "peakArenaReportKeys")

std::optional<std::vector<int>> ArenaDefender::getArenaDefenderData(int id) {
  if (!heroData_.contains(id)) {
    const Value row = rows_.get({{"id", id}});
    if (row.isNothing()) return {};
    heroData_[id] = row["heroData"].text();
  }
  std::vector<int> ids = splitToNumber(heroData_[id], '|');
  std::erase(ids, 0);
  return ids;
}

void ArenaDefender::setArenaDefenderData(int id, const std::vector<int>& heroIDs) {
  std::string& text = heroData_[id];
  text.clear();
  for (int hero : heroIDs) text += std::to_string(hero) + "|";
  rows_.add({{"id", id}, {"heroData", text}});
}

std::vector<std::string> ReportKeys::getAllReportKeys(int64_t playerID) const {
  std::vector<std::string> keys;
  for (const Value& row : rows_.all({{"playerID", playerID}})) {
    keys.push_back(row["report_key"].text());
  }
  return keys;
}

void ReportKeys::setReportKeys(int64_t playerID, const std::string& key) {
  rows_.add({{"playerID", playerID}, {"report_key", key}});
}

void ReportKeys::deleteAllReportKeys(int64_t playerID) { rows_.remove({{"playerID", playerID}}); }

// Adds before it removes: a crash in between mustn't light the mark for keys that stay.
void ReportKeys::replace(int64_t playerID, const std::vector<std::string>& keys) {
  if (keys.empty()) return;
  const std::vector<std::string> stored = getAllReportKeys(playerID);
  for (const std::string& key : keys) {
    if (!isInTable(stored, key)) setReportKeys(playerID, key);
  }
  for (const std::string& key : stored) {
    if (isInTable(keys, key)) continue;
    rows_.remove({{"playerID", playerID}, {"report_key", key}});
  }
}

}  // namespace vyn
