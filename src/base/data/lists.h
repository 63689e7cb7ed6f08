#pragma once

#include <algorithm>
#include <functional>
#include <optional>
#include <vector>

#include "engine/core/random.h"

// Finding and drawing in lists. Positions count from 1, as they do in the tables.
namespace vyn {

// Whether an entry equals the value, or what it holds at `field` does.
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

// A position, the more often the heavier its weight; the last when all weigh nothing, 0 of none.
inline int weightedChoise(const std::vector<double>& weights) {
  return weights.empty() ? 0 : static_cast<int>(engine::dice().weighted(weights)) + 1;
}

// The item whose turn it is: another each day, say, and after the last the first again. There must
// be one.
template <class List>
const auto& inTurn(const List& list, int64_t turn) {
  if (list.empty()) throw engine::Error("there is nothing whose turn it could be");
  return list[static_cast<size_t>(turn) % list.size()];
}

// Another position than the current one, where there is another.
inline int randomIndex(int current, int count) {
  if (count <= 1) return current;
  const int drawn = engine::dice().whole(1, count);
  if (drawn != current) return drawn;
  return drawn > 1 ? drawn - 1 : drawn + 1;
}

}  // namespace vyn
