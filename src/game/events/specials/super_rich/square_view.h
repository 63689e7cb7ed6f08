#pragma once

#include <vector>

#include "base/figures/hero_animation.h"
#include "base/windows/widget.h"

namespace vyn {

// The market square as it is drawn: a ring of places, and the one who walks around it.
class SquareView {
 public:
  // Fills the node with the places. `tapped` is called with the place that the player taps.
  SquareView(Node& ground, std::function<void(int place)> tapped);

  void showLevel(int place, int level);
  void standAt(int place);
  void walk(int steps, std::function<void()> arrived);    // `steps` places on
  void walkTo(int place, std::function<void()> arrived);  // the shorter way
  int place() const { return place_; }

 private:
  static Point pointOf(int place);
  int next(int place, int by) const;
  void walkAlong(const std::vector<int>& way, std::function<void()> arrived);

  std::vector<Ref<BaseNode>> places_;
  HeroAnimation* walker_;
  int place_ = 1;
};

}  // namespace vyn
