#pragma once

#include <algorithm>
#include <cmath>

namespace vyn {

// The gap between the lines of a list. Half of it lies before the first line and after the last.
// Where only these halves would cut off the last line in view, the gap shrinks.
inline float lineGap(float view, size_t lines, float length, float gap) {
  const float seen = std::min(std::floor((view + gap) / (length + gap)), float(lines));
  return seen < 1 ? gap : std::min(gap, view / seen - length);
}

}  // namespace vyn
