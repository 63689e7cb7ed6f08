#pragma once

#include "game/events/minigames/flight/flappy/flappy_course.h"

namespace vyn {

// Flies like a person: it aims at the middle of the next gap, sees it a quarter of a second late,
// and neither its eye nor its thumb is exact. Asked before each step whether it taps.
class FlappyPilot {
 public:
  struct Skill {
    double late;  // seconds by which the thumb misses its moment, mostly
    double blur;  // units by which the eye misses the middle
  };
  static constexpr Skill ordinary{0.12, 70}, practised{0.025, 12}, perfect{0, 0};

  explicit FlappyPilot(Skill skill, uint64_t seed = 1) : skill_(skill) { dice_.setSeed(seed); }

  bool taps(const FlappyCourse& course) {
    ++step_;
    const float line = aim(course) - halfOfFlap;
    const float soon = course.hero().y + course.rise() * reaction - 5;
    if (!tapAt_ && step_ - lastTap_ > 7 && soon < line) {
      tapAt_ = step_ + static_cast<int>(60 * (reaction + skill_.late * error()));
    }
    if (!tapAt_ || step_ < *tapAt_) return false;
    tapAt_.reset();
    lastTap_ = step_;
    return true;
  }

 private:
  static constexpr float halfOfFlap = 32, reaction = 0.1f;

  float aim(const FlappyCourse& course) {
    const float edge = course.hero().x - 30, seen = 2 * course.hero().x - course.blockSpeed() / 4;
    for (const FlappyCourse::Group& group : course.groups()) {
      if (group.x + FlappyCourse::Group::width < edge) continue;
      if (group.x > seen) break;
      if (std::exchange(looksAt_, group.number) != group.number) {
        miss_ = static_cast<float>(skill_.blur * error());
      }
      return group.height + group.gap / 2 + miss_;
    }
    return 360;
  }

  // Normally distributed: mostly between -1 and 1.
  double error() {
    double sum = -6;
    for (int i = 0; i < 12; ++i) sum += dice_.real();
    return sum;
  }

  const Skill skill_;
  engine::Dice dice_;
  int step_ = 0, lastTap_ = -100, looksAt_ = 0;
  float miss_ = 0;
  std::optional<int> tapAt_;
};

}  // namespace vyn
