#pragma once

#include "base/vyn.h"
#include "engine/scene/label.h"
#include "engine/widgets/gauge.h"
#include "names/RetrainType.h"

namespace vyn {

// What a fighter carries above its head: its level in a frame of its class, its hit points, how
// soon it acts, and an arrow while somebody aims at it.
class HeroHeaderView : public Node {
 public:
  using Done = std::function<void()>;
  HeroHeaderView();

  void setBorderByHeroClass(int heroClass);
  void setLevel(int level);
  // From 0 to 1. A new target replaces the old one, whose `done` is then never called.
  void setHPProgress(float fraction, bool animated, Done done = {});
  void setActionProgress(float fraction, bool animated, Done done = {});
  // One of RetrainType; others look like NONE.
  void setArrowVisible(bool visible, int retrainType = RetrainType::NONE);

  // The arrow's animation.
  void pause();
  void resume();

 private:
  Ref<Sprite> border_, arrow_;
  Ref<Label> level_;
  Ref<Gauge> hp_, action_;
  int arrowRetrainType_ = RetrainType::NONE;
};

}  // namespace vyn
