#pragma once

#include <algorithm>
#include <vector>

namespace vyn {

// Where a number first stands in a list, counted from 1 as nth() does; 0 when it isn't there.
inline int positionOf(const std::vector<int>& list, int number) {
  const auto place = std::ranges::find(list, number);
  return place == list.end() ? 0 : static_cast<int>(place - list.begin()) + 1;
}

}  // namespace vyn
