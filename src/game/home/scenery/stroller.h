#pragma once

#include "base/vyn.h"
#include "engine/scene/skeleton.h"
#include "game/state/hero/hero.h"

namespace vyn {

// A hero who spends the evening on the player's terrace: walks up and down, looks around, and says
// something when tapped.
class Stroller : public Node {
 public:
  // Keeps to the part of the floor between two places.
  Stroller(const Hero& hero, float left, float right);

  void onEnter() override;

 private:
  void dress(const Hero& hero);
  void goOn();
  void walk();
  void stand();
  void speak();

  const int64_t heroID_;
  int tableID_ = 0, model_ = 0;
  float left_, right_;
  Ref<Skeleton> figure_;
  Ref<Node> bubble_;
};

}  // namespace vyn
