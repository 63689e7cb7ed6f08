#pragma once

#include "game/events/festivals/chocolate/fruit/fruit_game.h"

namespace vyn {

// Plays the fruit catch as a person does: sees a little late, guesses where things will come down,
// and holds the finger there.
struct FruitPlayer {
  double reaction = 0.2;  // seconds
  double error = 0.06;    // a share of the horizontal distance that a thing still has to fly
  bool watchesBombs = true;
  bool plans = true;  // for what comes next; else runs to whatever comes down first
};

struct FruitResult {
  int points, stagesCleared, seconds, bombs;
};

FruitResult playFruit(int mode, const FruitPlayer& player, uint64_t seed);

}  // namespace vyn
