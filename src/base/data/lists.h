#pragma once

#include <algorithm>
#include <functional>
#include <optional>
#include <vector>

#include "engine/core/random.h"

// Finding and drawing in lists. Positions count from 1, as they do in the tables.
namespace vyn {

// Whether an entry, or its `field`, equals the value.
template <class List, class T, class Field = std::identity>
bool isInTable(const List& list, const T& value, Field field = {}) {
  return std::ranges::find(list, value, field) != std::ranges::end(list);
}

// The first of the rising limits that the value doesn't exceed.
template <class List, class T>
std::optional<int> findValue(const List& limits, const T& value) {
  int position = 0;
  for (const auto& limit : limits) {
    ++position;
    if (value <= limit) return position;
  }
  return {};
}

// A random position by weight: the last one when all weights are 0, and 0 for an empty list.
inline int weightedChoise(const std::vector<double>& weights) {
  return weights.empty() ? 0 : static_cast<int>(engine::dice().weighted(weights)) + 1;
}

// The item whose turn it is, in rotation: a different one each day, say. There must be one.
template <class List>
const auto& inTurn(const List& list, int64_t turn) {
  if (list.empty()) throw engine::Error("can't take turns in an empty list");
  return list[static_cast<size_t>(turn) % list.size()];
}

// A random position other than the current one, if there is another.
inline int randomIndex(int current, int count) {
  if (count <= 1) return current;
  const int drawn = engine::dice().whole(1, count);
  if (drawn != current) return drawn;
  return drawn > 1 ? drawn - 1 : drawn + 1;
}

}  // namespace vyn
