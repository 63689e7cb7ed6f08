#pragma once

#include "base/figures/hero_animation.h"

namespace vyn {

class Hero;

// A hero on a small stage. Each tap plays its next pose and the voice line for it.
class PosingFigure : public Node {
 public:
  // Fills the place.
  static PosingFigure& addTo(Node& place, float scale = 1);

  // A fresh figure, in the hero's own look unless a model is given.
  void show(const Ref<Hero>& hero, int modelID = 0);
  const Ref<HeroAnimation>& figure() const { return figure_; }

  bool playsAllVoiceLines = false;  // also those that the hero has yet to unlock

  void cheer(const std::map<int, double>& gains);

 private:
  void nextPose();
  void rest();
  void speak(const std::string& sound) const;

  Ref<Hero> hero_;
  Ref<HeroAnimation> figure_;
  float scale_ = 1;
  int modelState_ = 0;   // the next pose
  bool isShow_ = false;  // a pose is playing
};

}  // namespace vyn
