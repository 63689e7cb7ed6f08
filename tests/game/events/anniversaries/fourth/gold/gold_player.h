#pragma once

#include "game/events/anniversaries/fourth/gold/gold_game.h"

namespace vyn {

// Plays the gold mine as a person does: sees a little late, aims a little beside, and hesitates.
struct GoldPlayer {
  double reaction = 0.2;    // seconds from the decision to the finger
  double hesitation = 0.3;  // at most this long between two throws
  double error = 0.05;      // how far the finger is off, in seconds
  bool choosesWell = true;  // what brings the most in the time; else whatever comes by
};

struct GoldResult {
  int points, levelsCleared;
};

GoldResult playGold(int mode, const GoldPlayer& player, uint64_t seed);

}  // namespace vyn
