#pragma once

#include "base/windows/widget.h"

namespace vyn {

// The evening over the academy, as it is seen from the player's terrace: clouds drift by, lanterns
// rise, and the player can look a little to the left and to the right.
class Scenery : public BaseNode {
 public:
  Scenery();

  // Another picture instead of the evening; an empty path brings the evening back. The isles and
  // the heroes stay.
  void setPicture(const std::string& path);

  // Turns the view, within limits. What is near moves most.
  void look(float sideways);
  // Where somebody can stand: on the terrace, in the scenery's coordinates.
  Ref<Node> floor() const { return node("floor"); }

 private:
  void turn(double seconds);

  float sideways_ = 0, wanted_ = 0;
  Timer turning_;
};

}  // namespace vyn
