#pragma once

#include "base/models/model.h"
#include "game/shops/battle_pass/battle_pass_tables.h"

namespace vyn {

// The season's track of rewards. Its missions and purchases bring points, and points bring levels.
// The senior pass opens a second reward on each. Screens are notified by BATTLE_PASS_POINT_CHANGE.
class BattlePass : public BaseModel {
 public:
  struct TaskData {
    int id = 0;  // of the pass's mission table
    int count = 0;
    bool is_award = false;
    int list_id = 0;  // its position, from 1

    bool isClaimable() const;
  };

  void loadInfo(Done done = {});
  void setInfo(const Value& reply);

  void buyLevel(const Value& params, Done done = {});  // {is_discount, lev}
  void buyLimitPurchase(const Value& params, Done done = {});
  // Claims everything that is due on both tracks. The caller shows the reply's `awards`.
  void getAward(const Value& params, Done done = {});
  void getMissionAward(const Value& params, Done done, int points);  // {id}: its list_id

  // By week. In each, missions that can be claimed come first and claimed ones last.
  std::vector<std::vector<TaskData>> getTaskDatas() const;
  int getWeek() const;
  int getLevel() const { return tables::passSeason->levelOf(point_); }
  int getPoint() const;  // within the level
  // The level up to which the rewards were claimed.
  int getNormalLevel() const { return awardedLev_; }
  int getSeniorLevel() const { return advAwardedLev_; }
  int getLimitPurchaseBuyNum() const { return limitPurchaseBuy_; }
  bool isBuySenior() const { return isAdvanced_; }
  bool isOpen() const;
  bool isFuncOpen() const;

  bool isRedMarkShow() const;  // a level's reward can be claimed
  void updateRedMark();
  void onUpdateRedmark(const Value& entry);
  void resetRedMark(const Value& reply);

  // Called when one of the store's two products was bought.
  void onCharge();
  void onDeluxeCharge();

 private:
  void addPoints(int64_t points);
  void addLevels(int levels);
  void awaitNextSeason();
  bool hasRewardAbove(int claimed, bool senior) const;

  int64_t point_ = 0;
  bool isAdvanced_ = false;
  int awardedLev_ = 0, advAwardedLev_ = 0, limitPurchaseBuy_ = 0;
  std::vector<TaskData> missions_;
  Timer nextSeason_;
};

}  // namespace vyn
