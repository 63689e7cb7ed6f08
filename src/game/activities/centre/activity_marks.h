#pragma once

#include <map>
#include <set>

#include "base/models/model.h"

namespace vyn {

// The red marks of the activities: which are new, which began today, and where an award waits (by
// the rules of activity.h). With the notice board's mark they light the button at home.
class ActivityMarks : public BaseModel {
 public:
  enum Flag { GET_AWARD_STATE = 1, NEW_ACTIVITY_STATE = 2, TODAY_OPEN_STATE = 4 };
  struct Mark {
    int state = 0;  // of Flag; any of them shows a dot
    int flag = 0;   // 1: opened on the day that it began
  };
  enum Clearing { Opened = 1, AwardTaken = 2 };

  void onRegister() override;

  // Updates all of them.
  void refreshRedMark();
  void refreshBoardMark();  // only the notice board's
  // The same, once before the next frame, however many records change until then.
  void refreshSoon();
  // Saves what has to outlast a restart, and loads the activity again if a flag was cleared.
  void clearRedMarkState(int activity, Clearing kind);

  const Mark& getRedMarkMap(int activity) const;  // without flags for an unknown one
  bool isHasNewRedpoint(int activity) const { return has(activity, NEW_ACTIVITY_STATE); }
  bool getActivityRedMark() const { return isActivitiesRedMark_; }
  bool getBoardRedMark() const;
  bool isRedMark() const { return isRedMark_; }  // either of the two

  // Whether it counts for the marks.
  static bool isActivityShow(int activity);
  // Whether it is over for the red marks. The centre lists it a day longer.
  static bool activityVanishCheck(const Value& record);

  // After a full load: waits for the next online reward, and restores the VIP gift's mark.
  void onlineActivityCount();
  void checkVipWeekRedMardInDB();

 private:
  bool has(int activity, Flag flag) const { return getRedMarkMap(activity).state & flag; }
  void applyAwardRule(const Value& record, Mark& mark);
  void applyLevelGiftRule(const Value& record, Mark& mark);
  void evaluateOnlineReward(const Value& details);
  void showOnlineReward();
  void lightHomeButton();
  bool clearOpenedFlags(int activity, Mark& mark);

  std::map<int, Mark> redMarkMap_;
  bool isActivitiesRedMark_ = false, isRedMark_ = false;
  bool vipFlag_ = false;                                 // a new VIP level has a weekly gift
  bool isLevelChargePointShow_ = false;                  // a level has opened a new pack
  std::set<std::pair<std::string, int64_t>> toldTiers_;  // each with the time that it opened
  Timer onlineHandle_, refresh_;
};

inline ActivityMarks& activityMarks() { return model<ActivityMarks>(); }

}  // namespace vyn
