#pragma once

#include <set>
#include <unordered_map>

#include "base/models/model.h"
#include "base/registered.h"
#include "game/activities/centre/award_step.h"

namespace vyn {

// The activities that the server runs, by their number in Activities. They come with the login, and
// again each day, with each level and after each purchase.
//
// A record has table_id, is_open, start_time, end_time, days (-1: it has no end) and the activity's
// own state in `details`. A reload replaces it, so a window keeps the activity's number and looks
// the record up. Red marks are in activity_marks.h, pages in activity_page.h.
class ActivityList : public BaseModel {
 public:
  void onRegister() override;

  // -- The records

  const Value::List& getActivitiesList() const { return activities_; }
  // What the last full load has replaced.
  const Value::List& oldActivities() const { return oldActivities_; }
  // Nothing if the server hasn't sent it.
  const Value& getActivityInfo(int activity) const;
  const Value& details(int activity) const { return getActivityInfo(activity)["details"]; }
  // For what the reply to another request has changed, until the record is loaded again.
  void changeDetails(int activity, const std::function<void(Value& details)>& change);
  // Sets details from another reply, by their paths. They survive a reload whose record lacks them.
  void mergeDetails(int activity, const std::vector<std::pair<std::string, Value>>& told);
  // The field may be nested: "base_info.times".
  void setDetail(int activity, std::string_view field, Value value);

  int64_t today(int activity) const;  // which day of it this is, from 1
  // The step as it is now. If there is none, its id is 0, and claiming it does nothing.
  AwardStep stepOf(int activity, int id, int sub = 0) const;

  struct Span {
    int64_t start, end;
  };
  std::optional<Span> getActivityTimeInterVal(int activity) const;
  // Whether the player can take part.
  bool isActivityOpen(int activity) const;
  static bool isLevelReached(int activity);

  // -- Requests. After the first three, the list is up to date when `done` is called.

  void loadActivities(Done done = {});
  void loadSingleActivity(int activity, Done done = {});
  // The same without a loading sign or retry prompt.
  void reloadQuietly(int activity, Done done = {});
  // The caller hands the reply's `awards` to handleRewards(), or uses claim() instead.
  void getActivityReward(int activity, const Value& awardID, Done done = {});
  void getActivityReward2(int activity, const Value& awardID, const Value& subAwardID,
                          Done done = {});
  // Takes a step, with `choice` as the fields that name the picked gifts. What it costs and brings
  // reaches the bag and is shown, even if the window has closed by then.
  void claim(int activity, const AwardStep& step, Value choice = {}, Done done = {});
  // The same for an award that isn't a step ({award_id, ...}).
  void claim(int activity, Value params, Done done);
  // Completes a request that takes a step with its own message:
  //   ask(mid::EXCHANGE_ROLL_ITEM, {{"exchange_id", row}})
  //       .onOk(claims(Activities::SpringDial, row));
  std::function<void(const Value& reply)> claims(int activity, int step, int sub = 0);
  std::function<void(const Value& reply)> claims(int activity, const AwardStep& step);
  void buyFund(Done done = {});

  // -- Places in the list, from 1

  int positionOf(int activity) const;  // 0 when it isn't there
  // The position to return to after a link has led elsewhere; 0 for none.
  void setActivityCount(int position) { count_ = position; }
  int getActivityCount() const { return count_; }
  // That of currentClickActivity, or else the first.
  int getShowActivityCount() const { return std::max(positionOf(currentClickActivity), 1); }
  int currentClickActivity = 0;  // the one whose red mark was cleared last

  // -- What other features ask

  bool isHalfPriceOpen() const { return isSkillHalfOpen_; }  // skills cost half
  bool isMagicShopActivityOpen() const { return isMagicShopActivityOpen_; }
  int isFirstChargeShow() const;  // the offer to show, or 0
  bool hasFirstChargePoint() const;

  // The reply to ACTIVITIES.
  void onLoadActivities(const Value& reply);
  // Reloads the list, and rebuilds the activity centre if it is open.
  void onUpdateActivitiesState();

 private:
  void claim(int activity, Value params, const AwardStep& step, Done done);
  void onLoadSingleActivity(Value record);
  void loadAgainIfOvertaken();
  void onUpdatePoint();
  void sort();
  void add(Value record);
  void addTold(Value& record);
  void tellHome() const;
  bool runsNow(int activity) const;

  Value::List activities_, oldActivities_;
  std::unordered_map<int, int> positions_;  // by activity; event models look them up all the time
  std::unordered_map<int, std::set<std::string>> told_;  // details known only from other replies
  int count_ = 0;
  bool isSkillHalfOpen_ = false, isMagicShopActivityOpen_ = false;
  bool loadsAgain_ = false;
};

inline ActivityList& activityList() { return model<ActivityList>(); }

}  // namespace vyn
