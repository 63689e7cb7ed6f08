#include "game/events/festivals/chocolate/fruit/fruit_spawner.h"

#include <algorithm>
#include <cmath>
#include <limits>

#include "base/look_up.h"
#include "game/events/festivals/chocolate/fruit/fruit_tables.h"

namespace vyn {
namespace {

constexpr int longestWait = 90;  // steps without anything

const ActivityChocolateFruitTable& fruits() { return *tables::activityChocolateFruit; }

double factor(int kind, int stage) {
  const std::vector<double>& factors = fruits().speed(kind);
  const auto place = static_cast<size_t>(std::clamp(stage, 1, FruitSpawner::lastStage) - 1);
  return place < factors.size() ? factors[place] : 1;
}

int scaled(int kind, int stage, int bound) {
  return static_cast<int>(std::lround(nth(fruits().num(kind), bound) * factor(kind, stage)));
}

// These come evenly from the start, all others hesitate at first.
bool comesEvenly(int kind) { return kind >= 3 && kind <= 5; }

// The chance per step that spreads `count` evenly over `steps`.
double spread(double count, int steps) {
  if (count <= 0) return 0;
  return steps > 0 ? count / steps : std::numeric_limits<double>::infinity();
}

}  // namespace

FruitSpawner::FruitSpawner(int stage, engine::Dice& dice) {
  for (int kind : fruits().ids()) {
    const int start = nth(fruits().open(kind), 1) * stepsPerSecond;
    const int end = nth(fruits().open(kind), 2) * stepsPerSecond;
    const int fewest = scaled(kind, stage, 1);
    const int count = dice.whole(fewest, std::max(fewest, max(kind, stage)));
    const int early = (count + 2) / 3;
    shares_.push_back({.kind = kind,
                       .start = start,
                       .middle = (start + end) / 2,
                       .end = end,
                       .early = early,
                       .late = count - early,
                       .atFirst = end > start ? 4.0 * early / (end - start) : 0});
  }
}

int FruitSpawner::max(int kind, int stage) { return scaled(kind, stage, 2); }

double FruitSpawner::chance(Share& share, int step) {
  if (step <= share.start || step > share.end) return 0;
  if (step <= share.middle) {
    const int left = share.middle - step;
    if (comesEvenly(share.kind)) return spread(share.early, left);
    return 2 * spread(share.early, left) - share.atFirst;
  }
  share.late += std::max(share.early, 0);
  share.early = 0;
  return spread(share.late, share.end - step);
}

std::vector<int> FruitSpawner::next(int step, engine::Dice& dice) {
  std::vector<int> born;
  const auto spawn = [&](Share& share) {
    --(step <= share.middle ? share.early : share.late);
    lastSpawn_ = step;
    born.push_back(share.kind);
  };
  Share* likeliest = nullptr;
  double highest = 0;
  for (Share& share : shares_) {
    const double likely = chance(share, step);
    if (likely > highest) {
      highest = likely;
      likeliest = &share;
    }
    if (dice.chance(likely)) spawn(share);
  }
  if (likeliest && step - lastSpawn_ >= longestWait) spawn(*likeliest);
  return born;
}

}  // namespace vyn
