#include <algorithm>
#include <chrono>

#include "bench/bench.h"
#include "game/modes/dream_world/dream_tables.h"

namespace vyn {
namespace {

// The worst case: the target is blocked, so the search visits every other cell first.
double millisecondsOfRoad() {
  const auto passage = [](int grid) {
    return grid == dreamGrid.size() ? Passage::Blocked : Passage::Free;
  };
  std::chrono::duration<double, std::milli> best{1000};
  for (int run = 0; run < 50; ++run) {
    const auto start = std::chrono::steady_clock::now();
    keep(dreamGrid.findRoad({1, 1}, {dreamGrid.columns, dreamGrid.rows}, passage));
    best = std::min<decltype(best)>(best, std::chrono::steady_clock::now() - start);
  }
  return relativeToVertexWork(best.count() / 1000);
}

Bench dreamRoad("finding a road over the whole dream map", 3, millisecondsOfRoad);

}  // namespace
}  // namespace vyn
