#pragma once

#include "base/windows/base_window.h"

namespace vyn {

// The first guide's steps in the activity centre: a pointing hand, then three sentences.
class ActivityGuide {
 public:
  explicit ActivityGuide(BaseWindow& centre) : centre_(centre) {}

  // Shows the current step. `cell` brings the activity that is pointed at into view.
  void play(bool hasPage, const std::function<Ref<Node>()>& cell);

  static bool isRunning();
  // Whether the centre may close. If there is no page to talk about, the steps are skipped.
  static bool mayClose(bool hasPage);
  // The centre has closed. Returns whether the guide continues at home.
  static bool finish();

 private:
  void showOnlyDialogGuide(int step, int next);
  void pointAtGift();

  BaseWindow& centre_;
  int spokenStep_ = 0;
};

}  // namespace vyn
