#pragma once

#include "base/models/model.h"
#include "base/models/red_mark.h"

namespace vyn {

// Awakened heroes may practise once in a while (TimeGap). This knows when it is time again.
class Practice : public BaseModel {
 public:
  void onRegister() override;

  // Loads `practiceInfo` at first need. `done` hears only of a success.
  void getPracticeInfo(Done done = {});
  Value practiceInfo;  // has last_time, the server's second of the last practice

  bool checkHaveAwakenHero();
  // No, until the server has told; it is asked meanwhile.
  bool checkPracticeRedMark();

 private:
  void askInBackground();
  static void tellOfPractice();

  bool isHaveAwakenHero_ = false;
  int64_t nextQuestion_ = 0;  // the server's second
  RedMark mark_{*this, [this] { return checkPracticeRedMark(); }, tellOfPractice};
};

}  // namespace vyn
