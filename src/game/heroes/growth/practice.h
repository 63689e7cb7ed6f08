#pragma once

#include "base/models/model.h"
#include "base/models/red_mark.h"
#include "game/heroes/growth/practice_rules.h"
#include "game/state/hero/unit.h"

namespace vyn {

// Awakened heroes and pets practise their main attributes; once in a while (TimeGap) it is free.
class Practice : public BaseModel {
 public:
  void onRegister() override;

  // Loads `practiceInfo` when it is first needed, and after a new login. `done` is called only on
  // success.
  void getPracticeInfo(Done done = {});
  Value practiceInfo;  // has last_time, the server's second of the last free practice

  int64_t secondsToFreeRound() const;
  PracticeRound::Payment paymentOf(const PracticeRound& round) const;
  void practise(const Ref<Unit>& unit, const PracticeRound& round, Done done);
  // The points that its last round would leave it with; empty once that is decided.
  std::vector<int> outcomeOf(const Unit& unit) const;
  void decide(const Ref<Unit>& unit, bool keep, Done done);

  bool checkHaveAwakenHero();
  // False until the server has answered; the call itself sends the request.
  bool checkPracticeRedMark();

 private:
  void askInBackground();
  static void tellOfPractice();

  bool isHaveAwakenHero_ = false;
  bool isStale_ = false;      // a reply that changed practiceInfo may have been lost
  int64_t nextQuestion_ = 0;  // the server's second
  RedMark mark_{*this, [this] { return checkPracticeRedMark(); }, tellOfPractice};
};

// How requests name it: {partner_id} or {pet_id}.
Value unitIDParams(const Unit& unit);

}  // namespace vyn
