#pragma once

#include "engine/core/geometry.h"

namespace vyn {
using engine::Point;

// The claw machine without its pictures: twelve dolls stand in two rows, and the claw hangs over
// one of them. Its scale stands for the depth, large in front and small at the back. Positions are
// relative to the node "catcher_node".
//
//   back row:           1  2  3  4  5  6  7
//   front row:  chute         8  9 10 11 12
class Claw {
 public:
  static constexpr int slots = 12, firstInFront = 8;
  static constexpr double inFront = 0.75, atBack = 0.51;
  static constexpr Point home{0, -350}, chute{-250, -350};

  // The direction in which the rocker is pushed: one of nine, row by row from the upper left.
  static constexpr int still = 4;
  static int directionOf(Point pushed);

  // `speed` is in pixels per second.
  explicit Claw(double speed) : speed(speed > 0 ? speed : 1) {}
  const double speed;

  // Moves for a thirtieth of a second, and never over the chute.
  void steer(int direction);
  void goHome();

  Point place() const;
  double scale() const { return scale_; }
  int slot() const;  // the doll below it

  static bool isFront(int slot) { return slot >= firstInFront; }
  static Point placeOf(int slot);  // where the claw has to be to grab that doll

 private:
  static constexpr double backRowEnds = 0.63;
  bool isAtBack() const { return scale_ <= backRowEnds; }

  double x_ = home.x, scale_ = inFront;
};

}  // namespace vyn
