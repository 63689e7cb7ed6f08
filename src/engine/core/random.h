#pragma once

#include <cstdint>
#include <random>
#include <utility>
#include <vector>

#include "engine/core/object.h"

namespace engine {

// The game's one source of chance: dice().whole(1, 6). With the same seed everything happens again,
// so a test or a replay sees the same fight. Positions count from 0.
class Dice {
 public:
  Dice() : source_(std::random_device()()) {}
  void setSeed(uint64_t seed) { source_.seed(seed); }

  double real();                   // from 0 up to, but not, 1
  int whole(int first, int last);  // both included
  bool chance(double share) { return real() < share; }
  // A random position by weight; the last one when all weights are 0. The list mustn't be empty.
  size_t weighted(const std::vector<double>& weights);
  // A random position other than the current one, if there is another.
  size_t other(size_t current, size_t count);

  template <class List>
  void shuffle(List& list) {
    for (size_t i = list.size(); i > 1; --i) std::swap(list[i - 1], list[below(i)]);
  }
  // Up to `count` items, none twice.
  template <class T>
  std::vector<T> draw(std::vector<T> items, size_t count) {
    shuffle(items);
    if (count < items.size()) items.resize(count);
    return items;
  }
  // There must be an item.
  template <class T>
  T drawOne(const std::vector<T>& items) {
    if (items.empty()) throw Error("can't draw an item from an empty list");
    return draw(items, 1)[0];
  }

 private:
  size_t below(size_t limit);

  std::mt19937_64 source_;
};
Dice& dice();

}  // namespace engine
