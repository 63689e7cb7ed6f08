#include "engine/core/random.h"

#include "engine/core/run_start.h"
#include "engine/core/singleton.h"

namespace engine {
namespace {

struct DiceOfRun : Dice {
  DiceOfRun() {
    if (fixedRunStart.seed) setSeed(*fixedRunStart.seed);
  }
};

}  // namespace

Dice& dice() { return singleton<DiceOfRun>(); }

// Written out, since the library's distributions differ from phone to phone.
double Dice::real() { return static_cast<double>(source_() >> 11) * 0x1.0p-53; }

size_t Dice::below(size_t limit) {
  return static_cast<size_t>(real() * static_cast<double>(limit));
}

int Dice::whole(int first, int last) {
  if (last <= first) return first;
  double count = static_cast<double>(last) - first + 1;
  return static_cast<int>(first + static_cast<int64_t>(real() * count));
}

size_t Dice::weighted(const std::vector<double>& weights) {
  double sum = 0;
  for (double weight : weights) sum += weight;
  double left = real() * sum;
  for (size_t i = 0; i < weights.size(); ++i) {
    left -= weights[i];
    if (left < 0) return i;
  }
  return weights.empty() ? 0 : weights.size() - 1;
}

size_t Dice::other(size_t current, size_t count) {
  if (count < 2) return current;
  size_t drawn = below(count);
  if (drawn != current) return drawn;
  return drawn > 0 ? drawn - 1 : 1;
}

}  // namespace engine
