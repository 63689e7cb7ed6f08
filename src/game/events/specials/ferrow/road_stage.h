#pragma once

#include "base/figures/hero_animation.h"

namespace vyn {

class Hero;

// The pier: the party stands on the left, and on the right what has come its way. The ground is a
// node of a layout, on whose lower edge they walk.
class RoadStage {
 public:
  explicit RoadStage(Node& ground) : ground_(&ground) {}

  // Those who have fallen stay behind. Called again with the same heroes, it redraws nothing.
  void showParty(const std::vector<Ref<Hero>>& heroes);
  // An event of the road, up to which the party walks; 0 for none.
  void meet(int event);

 private:
  void walkUp();

  Ref<Node> ground_, met_;
  std::vector<Ref<HeroAnimation>> party_;
  std::vector<int> people_;
  int event_ = 0;
};

}  // namespace vyn
