#pragma once

#include "game/arenas/series/recorded_match.h"

namespace vyn {

// Matches between servers in which no stars are at stake. The player waits until the server has
// found an opponent, which it announces by the notice of a live match. Requests call `done` only on
// success.
class RegionCasualArena : public RecordedMatch {
 public:
  void getRegionCasualArenaInfo(Done done = {});
  void getRecordList(Done done = {});
  void getReports(const Value& params, Done done);  // {record_id}: all its rounds
  void matchPlayer(Done done = {});
  void cancelMatch(Done done = {});

  void startBattle(int matchStage, int64_t recordID, Done done) override;
  using RoundSeries::getBattleReportFromBack;
  // Fetches the current round at another stage, without changing which match is watched.
  void getBattleReportFromBack(Done done, int otherStage);
  Value setBattleParams(const Value& reply, int round) override;

  bool isMatching = false;
  int needMatchTime = 0;      // the seconds that the search is expected to take
  int64_t lastMatchTime = 0;  // when it began
  Value casualInfo;

 private:
  RoundRequest roundRequest() const override;
};

}  // namespace vyn
