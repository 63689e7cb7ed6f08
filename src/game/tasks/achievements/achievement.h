#pragma once

#include "base/models/model.h"
#include "game/tasks/achievements/achievement_tables.h"

namespace vyn {

struct AchievementRecord {
  int achieve_id = 0;
  std::vector<int64_t> complete_time;  // by tier; 0 while it is open
  int64_t progress = 0;

  static AchievementRecord from(const Value& record);
  Value toParams() const;
};

// What the player has achieved, and the level and the rank that its points bring.
class Achievement : public BaseModel {
 public:
  void onRegister() override;
  void loadAchievementInfo(const Value& params = {}, Done done = {});
  // The caller stores the reply's `award_status` and hands its `awards` out.
  void getAchievementAward(const Value& params = {}, Done done = {});
  void checkAchievement(const Value& params = {}, Done done = {});
  void getOfflineInfo(const Value& params = {}, Done done = {});

  std::vector<AchievementRecord> achieveList;  // the newest come first
  std::vector<AchievementRecord> unfinishList() const;
  struct BaseInfo {
    int point_level = 0, total_points = 0, rank = 0;
    std::vector<int> award_status;  // of LevelAward, by level
  } baseInfo;

  // The highest tier that is completed; 0 for none.
  static int getLatestIndex(const std::vector<int64_t>& completeTime);
  int getLatestIndexById(int id) const;  // 1 for one that isn't listed
  int getShowAwardLev() const;           // whose chest is shown; 0 without any
  int getCanAwardLev() const;            // the first whose award is due; 0 for none

  // -- News

  void handleNewAchievementNotice(const Value& params);
  // Shows the ids that wait, if the player is at home.
  void handleNewAchievements();
  std::vector<int> newAchievementIds;
  // Without a value, the mark shows while an award is due.
  void updateAchievementRedMark(std::optional<bool> show = {});
  bool hasRedMark() const { return hasRedMark_; }

 private:
  void applyStanding(const Value& info);

  bool isLoaded_ = false, hasRedMark_ = false;
};

}  // namespace vyn
