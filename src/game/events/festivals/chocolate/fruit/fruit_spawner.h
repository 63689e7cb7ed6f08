#pragma once

#include <vector>

#include "engine/core/random.h"

namespace vyn {

// Which fruit of a stage comes when. How many of each kind there are is drawn at its beginning; a
// third of them comes in the first half of the kind's time.
class FruitSpawner {
 public:
  static constexpr int stepsPerSecond = 30;
  static constexpr int lastStage = 12;  // all later ones are like it

  FruitSpawner(int stage, engine::Dice& dice);

  // The kinds that appear in this step, counted from 1. Call it for each step in order.
  std::vector<int> next(int step, engine::Dice& dice);

  // The most of a kind that a stage can hold.
  static int max(int kind, int stage);

 private:
  struct Share {
    int kind;
    int start, middle, end;  // steps
    int early, late;         // still to come in the first and in the second half
    double atFirst;          // is subtracted from the chances in the first half
  };
  // The chance that one comes in this step; above 1 it always does. What is left over from the
  // first half moves to the second.
  static double chance(Share& share, int step);

  std::vector<Share> shares_;
  int lastSpawn_ = 0;
};

}  // namespace vyn
