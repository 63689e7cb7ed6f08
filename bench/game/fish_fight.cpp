#include "game/events/minigames/fish/fights/fish_fight.h"
#include "base/vyn.h"

#include <cstdio>
#include <ctime>

#include "bench/bench.h"
#include "engine/core/singleton.h"
#include "engine/files/files.h"
#include "engine/files/paths.h"

namespace vyn {
namespace {

double measureHiddenFishFights() {
  files().setSearchFolders({contentFolder()});
  constexpr int fights = 500;
  double watched = 0;
  const std::clock_t start = std::clock();
  for (int i = 0; i < fights; ++i) {
    FishFight fight(1 + i % 16, 1 + (i + 5) % 16);
    while (!fight.isEnded()) watched += secondsOf(fight.step());
  }
  const double seconds = static_cast<double>(std::clock() - start) / CLOCKS_PER_SEC;
  std::printf("a fish fight of %.0f seconds takes %.2f milliseconds\n", watched / fights,
              1e3 * seconds / fights);
  endRun();
  return relativeToVertexWork(seconds / fights);
}

const Bench hiddenFishFights("a hidden fish fight", 10, measureHiddenFishFights);

}  // namespace
}  // namespace vyn
