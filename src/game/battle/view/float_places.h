#pragma once

#include <vector>

#include "base/vyn.h"

namespace vyn {

// Finds room for the numbers that float over a crowd, so that each can be read.
class FloatPlaces : public Object {
 public:
  // The wished place, or the nearest beside it that no young number has. `speed` is the battle's.
  Point takeNear(Point wish, float speed);

 private:
  struct Taken {
    Point place;
    double since;
  };
  std::vector<Taken> taken_;
};

}  // namespace vyn
