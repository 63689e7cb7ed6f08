#pragma once

#include "base/models/model.h"

namespace vyn {

// How far the player has climbed the ladder of the conquer school. After a promotion it goes on
// showing the stage that was won, until the window has handed its awards out and calls clear().
class ConquerSchool : public BaseModel {
 public:
  void loadConquerSchoolInfo(Done done, bool force = false);  // `done` runs only on success
  void startFight(const Value& params, Done done);
  void buyConquer(Done done);
  void fightResult(const Value& params, Done done);
  void getReportList(const Value& params, Done done);  // {conquer_loop_id, campaign_id, team_id}
  void getReport(const Value& params, Done done);      // {report_key}
  void reset(Done done);                               // starts the stage over

  void updateInfo(const Value& info);
  void clear();

  const Value& getConquerSchoolInfo() const { return info_; }
  int getLoopID() const { return std::max(loopID_, 1); }
  int getCurrentID() const { return lastID_ ? lastID_ : currentID_; }
  int getLeftTimes() const { return leftTimes_; }
  int getBuyConquerTimes() const { return buyConquerTimes_; }
  int getIsBuffOn() const { return isBuffOn_; }  // how often the player is inspired
  const std::vector<int>& getTeamStatus() const { return teamStatus_; }  // 1 for one that is beaten
  const std::vector<int>& getUsedHeros() const { return usedHeroes_; }
  const std::vector<int>& getUsedPets() const { return usedPets_; }
  int getMaxTeamNum() const;
  bool checkTeamCanFight(int team) const { return nth(teamStatus_, team) != 1; }
  bool checkEnd() const;  // nothing is left to fight

  // -- The promotion that is pending
  bool getPromote() const { return isPromote_; }
  const Value& getAwards() const { return awards_; }
  int getLastID() const { return lastID_; }
  int getLastLeftTimes() const { return lastLeftTimes_; }

  // The team last fought or looked at.
  int getLastTeamID() const { return lastTeamID_; }
  void setLastTeamID(int team) { lastTeamID_ = team; }

  Value reportList;

 private:
  void applyResult(const Value& reply);

  Value info_ = Value::record(), awards_;
  int loopID_ = 1, currentID_ = 0, passedID_ = 0, leftTimes_ = 0, buyConquerTimes_ = 0;
  int isBuffOn_ = 0, lastID_ = 0, lastLeftTimes_ = 0, lastTeamID_ = 0;
  std::vector<int> teamStatus_, usedHeroes_, usedPets_;
  bool isLoadInfo_ = false, isPromote_ = false;
};

}  // namespace vyn
