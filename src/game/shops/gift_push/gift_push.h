#pragma once

#include <map>
#include <set>

#include "base/look_up.h"
#include "base/models/model.h"

namespace vyn {

// The conditions of an offer. Where a screen or the server has to count, the comment names it.
struct GiftCondition {
  enum Value : int {
    LEVEL = 1,
    ENERGY_BOUGHT = 4,      // today
    HEROES_LACK_ITEM = 6,   // more than 4 heroes
    HEROES_LACK_ITEMS = 7,  // more than 2 of these, each lacked by 5 to 9 heroes
    PETS_LACK_ITEMS = 14,   // more than 2 of these, each lacked by more than 2 pets
    NTH_TIME = 15,          // true from the n-th check on
    SERVER_COUNT = 16,      // the server
    NO_PRACTICE_TICKET = 25,
    FEW_SKILL_POINTS = 26,     // and no item that brings some
    SKILL_POINTS_BOUGHT = 27,  // the hero's page
    SKILL_LEVELS = 28,         // the hero's page: raised since it has shown this hero
    NO_STONE_TICKET = 34,
    STONE_PROGRESS = 35,  // the hero's page: 0 to 1
    STONES_ADDED = 36,    // the hero's page
    LIMIT_REACHED = 37,   // alerts that speak of a higher VIP level
    NO_BOX_BOOK = 38,
    COURSE_PROGRESS = 39,   // the course pages: 0 to 1
    COURSE_ITEMS_FED = 40,  // the course pages
    COURSE_ROUNDS = 41,     // the course pages, in steps: feed, look for books, feed again
  };
};

// Offers for real money that fit what the player is doing. Screens report what happens on them, and
// once the conditions of an offer are met, the server is asked to make it:
//
//   model<GiftPush>().setSceneCondition(GiftCondition::SKILL_POINTS_BOUGHT);
//
// An offer stays until it is bought or the player logs in again. The window "gift_push" shows them,
// and the feature of that name opens it from anywhere.
class GiftPush : public BaseModel {
 public:
  struct Offer {
    int gift_id;        // a row of the table
    int64_t push_time;  // the server time at which it was made
  };

  GiftPush();
  void onRegister() override;

  const std::vector<Offer>& getGiftInfo() const { return giftInfos_; }
  bool giftExist() const { return !giftInfos_.empty(); }
  void setGift(const Value& offer);
  void removeGift(int chargeID);
  // Shows an offer that is new, as soon as nothing covers the home screen.
  void popGift();
  // Reports that the player is looking at an offer.
  void count(int chargeID);

  // -- What the player does, by GiftCondition

  void setSceneCondition(int index, double amount = 1);
  double getSceneCondition(int index) const { return lookUp(counts_, index); }
  void cleanSceneCondition(int index) { counts_[index] = 0; }
  std::map<int, Value> specialInfo;  // what a screen remembers about a condition

  // The steps of COURSE_ROUNDS, from 1 to 3. They are forgotten when the next one doesn't come
  // within three minutes; once all were taken, every further step counts as a round.
  void setSpecialTag(int index, int step);
  void cleanSpecialTag(int index) { steps_[index].clear(); }
  const std::set<int>& getSpecialTag(int index) const { return lookUp(steps_, index); }

  // Loads what the server counts.
  void getInfo();
  void setBackendCountCondition(int index, int amount = 1);
  double getBackendCountCondition(int index) const { return lookUp(backendCounts_, index); }

  // Whether the player meets one condition, such as "4:3".
  bool judgeCondition(const std::string& text);

  // Checks all offers with this condition again.
  void checkGiftByConditionIndex(int index);

 private:
  void applyLogin();
  void dealCountInfos(const Value& details);
  void addGift(const Value& offer);
  void checkGift(int chargeID);
  void pushToBackend(int chargeID);
  bool holds(const std::string& condition);

  std::vector<Offer> giftInfos_;
  bool popTag_ = false;
  Timer pop_;
  std::map<int, double> counts_, backendCounts_;
  std::map<int, std::set<int>> steps_;
  Timer stepsEnd_;
  int moneyCount_ = 0;  // of NTH_TIME
};

}  // namespace vyn
