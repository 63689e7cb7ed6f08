#include <cstdio>
#include <ctime>

#include "base/vyn.h"
#include "bench/bench.h"
#include "engine/core/singleton.h"
#include "engine/files/files.h"
#include "engine/files/paths.h"
#include "game/events/anniversaries/fourth/gold/gold_game.h"

namespace vyn {
namespace {

// The figure includes starting the next levels.
double measureGoldMine() {
  files().setSearchFolders({contentFolder()});
  Dice dice;
  dice.setSeed(3);
  int steps = 0;
  double seconds = 0;
  for (int run = 0; run < 20; ++run) {
    GoldGame game(GoldGame::Unlimit, dice);
    game.startLevel();
    const std::clock_t start = std::clock();
    for (; !game.isOver(); ++steps) {
      if (dice.chance(0.03)) game.throwHook();
      if (game.step() == GoldGame::Step::NextLevel) game.startLevel();
    }
    seconds += static_cast<double>(std::clock() - start) / CLOCKS_PER_SEC;
    if (run == 0) seconds = steps = 0;  // the first run also reads the tables
  }
  endRun();
  std::printf("a step takes %.2f microseconds\n", 1e6 * seconds / steps);
  return relativeToVertexWork(1000 * seconds / steps);
}

const Bench goldMine("1,000 steps in the gold mine", 60, measureGoldMine);

}  // namespace
}  // namespace vyn
