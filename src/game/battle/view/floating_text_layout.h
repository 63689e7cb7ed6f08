#pragma once

#include <vector>

#include "base/vyn.h"

namespace vyn {

// Finds room for the numbers and words that float over a crowd, so that each can be read and the
// fighters stay in sight.
class FloatingTextLayout : public Object {
 public:
  struct FloatingText {
    Point place;  // of its middle
    Size size;
    bool rises = true;
  };
  // Nothing is moved above `ceiling` to make room.
  explicit FloatingTextLayout(float ceiling = std::numeric_limits<float>::max())
      : ceiling_(ceiling) {}

  // The wanted place, or the nearest without an overlap while both rise. `speed` is the battle's.
  Point takeNear(FloatingText wish, float speed);

 private:
  struct Taken {
    FloatingText shown;
    double since;
  };
  const float ceiling_;
  std::vector<Taken> taken_;
};

}  // namespace vyn
