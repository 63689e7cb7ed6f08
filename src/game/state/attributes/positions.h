#pragma once

#include <algorithm>
#include <vector>

namespace vyn {

// The position of a number's first occurrence in a list, from 1 as in nth(); 0 if there is none.
inline int positionOf(const std::vector<int>& list, int number) {
  const auto place = std::ranges::find(list, number);
  return place == list.end() ? 0 : static_cast<int>(place - list.begin()) + 1;
}

}  // namespace vyn
