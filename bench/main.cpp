#include <malloc.h>

#include <algorithm>
#include <chrono>
#include <cstdio>
#include <vector>

#include "bench/bench.h"

namespace {

struct Figure {
  std::string name;
  double atMost;
  std::function<double()> measure;
};

std::vector<Figure>& figures() {
  static std::vector<Figure> all;
  return all;
}

double seconds(const std::function<void()>& work) {
  auto start = std::chrono::steady_clock::now();
  work();
  return std::chrono::duration<double>(std::chrono::steady_clock::now() - start).count();
}

}  // namespace

Bench::Bench(std::string name, double atMost, std::function<double()> measure) {
  figures().push_back({std::move(name), atMost, std::move(measure)});
}

double slowdown(const std::function<void()>& ours, const std::function<void()>& plain) {
  ours();
  plain();
  double bestOfOurs = 1e9, bestOfPlain = 1e9;
  for (int round = 0; round < 50; ++round) {
    bestOfOurs = std::min(bestOfOurs, seconds(ours));
    bestOfPlain = std::min(bestOfPlain, seconds(plain));
  }
  return bestOfOurs / bestOfPlain;
}

double relativeToVertexWork(double seconds) {
  struct Corner {
    float x, y, left, top;
    uint32_t color;
  };
  const std::vector<Corner> corners(10'000, Corner{1, 2, 3, 4, 5});
  std::vector<Corner> moved;
  const auto move = [&] {
    moved.clear();
    for (const Corner& corner : corners) {
      const float x = 0.9f * corner.x - 0.1f * corner.y + 20;
      const float y = 0.1f * corner.x + 0.9f * corner.y + 10;
      moved.push_back({x, y, corner.left, corner.top, corner.color});
    }
    keep(moved);
  };
  double best = 1e9;
  for (int round = 0; round < 200; ++round) best = std::min(best, ::seconds(move));
  return seconds / best;
}

double bestOfThree(double (*measure)()) {
  double min = measure();
  for (int more = 2; more > 0; --more) min = std::min(min, measure());
  return min;
}

// benches [PART OF A NAME]: prints a line for each figure. The status is 1 when one is too high.
int main(int count, char** arguments) {
  // Freed memory stays with the process, or each round would wait for the system's memory.
  mallopt(M_TRIM_THRESHOLD, 1 << 30);
  mallopt(M_MMAP_THRESHOLD, 1 << 25);
  bool good = true;
  for (const Figure& figure : figures()) {
    if (count > 1 && figure.name.find(arguments[1]) == std::string::npos) continue;
    double ratio = figure.measure();
    std::printf("%s: %.2f (at most %g)\n", figure.name.c_str(), ratio, figure.atMost);
    std::fflush(stdout);  // a later one may crash
    good = good && ratio <= figure.atMost;
  }
  return good ? 0 : 1;
}
