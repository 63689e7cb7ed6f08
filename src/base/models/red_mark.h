#pragma once

#include <functional>
#include <optional>

#include "base/vyn.h"

namespace vyn {

// A red dot: whether something waits for the player. A member of the model that knows. It is tested
// when something may have changed, and the callback runs when the result has changed:
//
//   RedMark finished{*this, [this] { return someTeamIsBack(); }, [] {
//     dispatchEvent(event::CHECK_MIDDLE_RED_MARK, {{"params", CheckMiddleRed::TREASURE}});
//   }};
class RedMark {
 public:
  RedMark(Object& owner, std::function<bool()> test, std::function<void()> changed)
      : owner_(owner), test_(std::move(test)), changed_(std::move(changed)) {}
  RedMark(const RedMark&) = delete;

  bool isOn() const { return on_.value_or(false); }
  // The first check always calls back.
  void check();
  // Checks once with the next frame, however often it is called until then: for a slow `test`.
  void checkSoon();

 private:
  Object& owner_;
  std::function<bool()> test_;
  std::function<void()> changed_;
  std::optional<bool> on_;
  Timer soon_;
};

}  // namespace vyn
