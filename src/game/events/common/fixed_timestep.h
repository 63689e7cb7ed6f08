#pragma once

#include <algorithm>

namespace vyn {

// Steps a game at a fixed rate, thirty times a second by default, whatever the frame rate is:
//
//   eachFrame([this](double elapsed) {
//     for (int steps = steps_.advance(elapsed); steps > 0; --steps) game_.step();
//     draw(steps_.share());
//   });
class FixedTimestep {
 public:
  static constexpr double perSecond = 30;
  FixedTimestep() = default;
  explicit FixedTimestep(double perSecond) : rate_(perSecond) {}

  // Returns how many steps are due. A long frame counts only in part, so the game doesn't jump
  // ahead.
  int advance(double elapsed) {
    due_ += std::min(elapsed, longest) * rate_;
    const int steps = static_cast<int>(due_);
    due_ -= steps;
    return steps;
  }
  // How much of the next step has passed, for drawing things between their last two positions.
  float share() const { return static_cast<float>(due_); }

 private:
  static constexpr double longest = 0.1;

  double rate_ = perSecond, due_ = 0;
};

}  // namespace vyn
