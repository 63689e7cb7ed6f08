#include <cstdio>
#include <ctime>

#include "base/vyn.h"
#include "bench/bench.h"
#include "engine/core/singleton.h"
#include "engine/files/files.h"
#include "engine/files/paths.h"
#include "game/events/festivals/chocolate/fruit/fruit_game.h"

namespace vyn {
namespace {

double measureFruitCatch() {
  files().setSearchFolders({contentFolder()});
  Dice dice;
  dice.setSeed(3);
  int steps = 0;
  double seconds = 0;
  for (int run = 0; run < 50; ++run) {
    FruitGame game(FruitGame::Unlimit, dice);
    const std::clock_t start = std::clock();
    for (; !game.isOver(); ++steps) {
      if (game.step() == FruitGame::Step::NextStage) game.startStage();
    }
    seconds += static_cast<double>(std::clock() - start) / CLOCKS_PER_SEC;
  }
  endRun();
  std::printf("a step takes %.2f microseconds\n", 1e6 * seconds / steps);
  return relativeToVertexWork(1000 * seconds / steps);
}

const Bench fruitCatch("1,000 steps of the fruit catch", 20, measureFruitCatch);

}  // namespace
}  // namespace vyn
