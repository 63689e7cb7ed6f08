#pragma once

#include <map>

#include "base/look_up.h"
#include "game/arenas/series/round_series.h"

namespace vyn {

// A match between servers, which is known by its stage and its record. Casual matches and those of
// the playoffs are watched through this.
class RecordedMatch : public RoundSeries {
 public:
  // Fetches its first round.
  virtual void startBattle(int matchStage, int64_t recordID, Done done);
  // The same, and then plays it. `failed` runs when there is nothing to show.
  void watch(Object& asker, int matchStage, int64_t recordID, std::function<void()> failed = {});

  void setBattleReport(int round, std::string report, int invalid = 0);
  const std::map<int, std::string>& getBattleReport() const { return battleReport_; }
  const std::string& getBattleReport(int round) const { return lookUp(battleReport_, round); }
  bool isReportInvalid(int round) const { return lookUp(reportInvalid_, round) != 0; }

  int stage = 0;
  int64_t record_id = 0;

 private:
  std::map<int, std::string> battleReport_;
  std::map<int, int> reportInvalid_;
};

}  // namespace vyn
