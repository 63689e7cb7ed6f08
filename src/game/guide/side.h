#pragma once

#include <cmath>
#include <numbers>

#include "engine/core/geometry.h"

namespace vyn {

// On which side of a place something stands.
enum class Side { None, Above, Below, Left, Right };

// The step from the place to that side: {0, 1} for what is above.
inline engine::Point directionTo(Side side) {
  constexpr engine::Point ways[] = {{0, 0}, {0, 1}, {0, -1}, {-1, 0}, {1, 0}};
  return ways[static_cast<int>(side)];
}

// The rotation of a picture at that side, when it was drawn for the place's lower side.
inline float rotationFor(engine::Point way) {
  return std::atan2(-way.x, -way.y) * 180 / std::numbers::pi_v<float>;
}

}  // namespace vyn
