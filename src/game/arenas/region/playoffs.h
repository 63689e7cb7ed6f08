#pragma once

#include "game/arenas/series/recorded_match.h"

namespace vyn {

// The knockout of a season's best 32, which everybody can follow. Requests call `done` only on
// success, except getBasePlayers().
class Playoffs : public RecordedMatch {
 public:
  void getBasePlayers(Done done);
  void getGroupDetail(int index, Done done);  // groups count from 1
  void getMatchList(Done done);
  void getRecordList(int64_t playerID, int ofStage, Done done);
  void getBattleScoresInfo(int64_t playerID, Done done = {});
  // Without `done` these two change nothing here.
  void setDeclaration(const Value& params, Done done);  // {dec}
  void support(const Value& params, Done done);         // {player_id}

  bool hasJoin() const;
  // {fight_list, playoff_info}: all matches, or those of one player.
  Value matchList(int64_t playerID = 0) const;
  const Value& playerOf(int64_t playerID) const { return players_info[std::to_string(playerID)]; }
  // The last stage that a player has reached; 0 for one who takes no part.
  int stageReached(int64_t playerID) const;

  using RoundSeries::getBattleReportFromBack;
  // Fetches any round of any match, without changing the number of rounds of the watched one.
  void getBattleReportFromBack(Done done, int otherStage, int64_t recordID, int index);
  Value setBattleParams(const Value& reply, int round) override;

  Value battle_status;  // by stage, the ids of its players
  Value players_info;   // by id
  Value player_info, playoff_info, support_info;
  std::vector<std::vector<int64_t>> group_info;
  Value match_list;
  bool isLive = false;  // the match that is watched has just been fought, and can't be paused

 private:
  RoundRequest roundRequest() const override;
  void applyState(const Value& reply);
  void addFans(const Value& playerID, int fans);
};

}  // namespace vyn
