#pragma once

#include <deque>
#include <optional>

#include "engine/core/random.h"
#include "game/events/festivals/dragon_boat/first/boat_race.h"

namespace vyn {

// A player with two thumbs, who strikes at an uneven pace, and notices a whirlpool only after a
// while.
class BoatPilot {
 public:
  struct Skill {
    double strokes = 5;    // a second
    double jitter = 0.15;  // of the time between two
    int late = 9;          // steps until something new is noticed
    double slips = 0.01;   // strokes on the wrong side
  };
  static constexpr Skill beginner{3.5, 0.3, 14, 0.05}, ordinary{5, 0.15, 9, 0.02},
      practised{8, 0.08, 7, 0.005};

  BoatPilot(Skill skill, uint64_t seed) : skill_(skill) { dice_.setSeed(seed); }

  // What is struck before the next step.
  std::optional<BoatRace::Side> strike(const BoatRace& race) {
    seen_.push_back(race.danger() && race.danger()->isHere ? std::optional(race.danger()->side)
                                                           : std::optional<BoatRace::Side>());
    if (seen_.size() > static_cast<size_t>(skill_.late)) seen_.pop_front();
    if (--wait_ > 0) return {};
    const double gap = BoatRace::stepsPerSecond / skill_.strokes;
    wait_ += gap * (1 + skill_.jitter * (2 * dice_.real() - 1));
    const std::optional<BoatRace::Side> blocked = seen_.front();
    BoatRace::Side side = other(last_);
    if (blocked) side = other(*blocked);
    if (dice_.chance(skill_.slips)) side = other(side);
    return last_ = side;
  }

 private:
  static BoatRace::Side other(BoatRace::Side side) {
    return side == BoatRace::Left ? BoatRace::Right : BoatRace::Left;
  }

  const Skill skill_;
  engine::Dice dice_;
  std::deque<std::optional<BoatRace::Side>> seen_;
  double wait_ = 0;
  BoatRace::Side last_ = BoatRace::Right;
};

}  // namespace vyn
