#pragma once

#include <map>

#include "base/models/model.h"
#include "base/models/red_mark.h"

namespace vyn {

// The teams that are out for treasure, and the raid on another player's. The points that both cost
// are in TreasurePoints.
class Treasure : public BaseModel {
 public:
  Treasure();
  void onRegister() override;

  void loadTreasureInfo(Done done);  // fails at once while the function is closed
  // {team_id, location, treasure_type, formation, sp_num}
  void setTreasurePartner(const Value& params, Done done);
  void finishOneTeam(int teamID, Done done);  // its loot goes to tempAwards
  void loadSP(Done done);                     // also how often more were bought today
  void buySP(Done done);
  void findMatch(Done done);
  void getTreasureDiary(Done done);
  void reportFight(const Value& result, Done done);  // its loot goes to currentAwards
  // These two call `done` only on success.
  void queryBattleRecord(Done done);
  void queryBattleReport(Done done);

  void onLoadTreasureInfo(const Value& info);
  void updateHeroStatus(const Value& statuses, bool isOwn);
  void savedMemoryTeams(int teamID, const Value& partners) { MemeoryTeams[teamID] = partners; }

  void checkRed();
  bool hasRed() const { return finished_.isOn(); }
  static bool isBack(const Value& team);

  // By team id: {team_id, start_time, need_time, partners, location, treasure_type}. One that rests
  // has start_time 0.
  std::map<int, Value> teams;
  std::map<int, Value> MemeoryTeams;  // the heroes that each team last had
  // {player_name, award_type, herosStatus, enymyStatus, search_cost}, with both sides' wounds;
  // empty without a raid.
  Value matchInfo;
  int matchTimes = 0;  // today
  // What windows have yet to show; they empty both.
  Value currentAwards;
  std::map<std::string, Value> tempAwards;
  bool isDisabelAll = false;

 private:
  void applyTeams(const Value& info);
  void storeTeam(const Value& team);
  void onFinishOneTeam(const Value& reply);
  void onSaveBattleResult(const Value& reply);
  int64_t secondsToFirstReturn() const;

  RedMark finished_;
  bool wasLoaded_ = false;
};

}  // namespace vyn
