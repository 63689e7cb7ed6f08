#pragma once

#include <map>
#include <optional>

#include "base/storage/database.h"
#include "base/storage/rows.h"

// What the device remembers of the arenas.
namespace vyn {

// The heroes who defend the player's rank.
class ArenaDefender : public LocalRecord {
 public:
  void reset() override { heroData_.clear(); }
  std::optional<std::vector<int>> getArenaDefenderData(int id = 1);
  void setArenaDefenderData(int id, const std::vector<int>& heroIDs);

 private:
  db::Rows rows_{"arenaDefender"};
  std::map<int, std::string> heroData_;
};

// The reports that each player has seen.
class ReportKeys : public LocalRecord {
 public:
  std::vector<std::string> getAllReportKeys(int64_t playerID) const;
  void setReportKeys(int64_t playerID, const std::string& key);
  void deleteAllReportKeys(int64_t playerID);
  // Replaces all keys by these; an empty list changes nothing.
  void replace(int64_t playerID, const std::vector<std::string>& keys);

 protected:
  explicit ReportKeys(std::string_view table) : rows_(table) {}

 private:
  db::Rows rows_;
};

struct ArenaReportKeys : ReportKeys {
  ArenaReportKeys() : ReportKeys("arenaReportKeys") {}
};
struct PeakArenaReportKeys : ReportKeys {
  PeakArenaReportKeys() : ReportKeys("peakArenaReportKeys") {}
};

}  // namespace vyn
