#pragma once

#include <algorithm>

namespace vyn {

// Lets a game take its steps, thirty a second unless it says otherwise, whatever the display does:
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

  // Answers how many steps are due. After a long frame the game goes on where it stood.
  int advance(double elapsed) {
    due_ += std::min(elapsed, longest) * rate_;
    const int steps = static_cast<int>(due_);
    due_ -= steps;
    return steps;
  }
  // How much of the next step has passed: what moves is drawn that far between its last two places.
  float share() const { return static_cast<float>(due_); }

 private:
  static constexpr double longest = 0.1;

  double rate_ = perSecond, due_ = 0;
};

}  // namespace vyn
