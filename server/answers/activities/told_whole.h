#pragma once

#include <algorithm>
#include <vector>

#include "names/Activities.h"

namespace server {

// Activities whose whole record still comes with each reply. Each line goes as soon as their own
// replies tell what they change.
inline bool isToldWhole(int activity) {
  using vyn::Activities;
  // clang-format off
  static const std::vector<int> whole = {
    // festivals
  };
  // clang-format on
  return std::ranges::count(whole, activity) > 0;
}

}  // namespace server
