#pragma once

#include <algorithm>
#include <cstdint>
#include <span>
#include <vector>

// A number or a list from a reply never decides alone how many nodes are made. What scrolls goes
// through a list that builds only the rows in view; everything else goes through one of these.
namespace vyn {

// How many stars, coins or sparks stand for a number.
constexpr int decorationCount(int64_t wanted) {
  constexpr int64_t max = 40;
  return static_cast<int>(std::clamp<int64_t>(wanted, 0, max));
}

// The first entries of a list, for a place that has no room for more.
template <class T>
std::span<const T> firstOf(const std::vector<T>& entries, size_t max) {
  return {entries.data(), std::min(entries.size(), max)};
}

}  // namespace vyn
