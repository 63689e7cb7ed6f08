#include "base/models/red_mark.h"

namespace vyn {

void RedMark::check() {
  bool on = test_();
  if (on_ == on) return;
  on_ = on;
  changed_();
}

void RedMark::checkSoon() {
  if (!soon_.running()) soon_ = scheduler().once(0, owner_, [this] { check(); });
}

}  // namespace vyn
