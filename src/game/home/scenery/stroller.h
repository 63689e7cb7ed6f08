#pragma once

#include "base/vyn.h"
#include "engine/scene/skeleton.h"

namespace vyn {

// A hero who spends the evening on the player's terrace: walks up and down, looks around, and says
// something when tapped.
class Stroller : public Node {
 public:
  // Keeps to the part of the floor between two places.
  Stroller(int hero, float left, float right);

  void onEnter() override;

 private:
  void goOn();
  void walk();
  void stand();
  void speak();

  int hero_;
  float left_, right_;
  Ref<Skeleton> figure_;
  Ref<Node> bubble_;
};

}  // namespace vyn
