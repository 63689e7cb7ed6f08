#pragma once

#include <optional>

#include "game/battle/view/bar_motion.h"

namespace vyn {

// The bars above a fighter's head: its hit points, for a while after they have changed, and below
// them what is left of its shield.
class FighterHeader : public Node {
 public:
  explicit FighterHeader(int colorType);  // 0 for side A

  // A loss shows at once, and a paler bar trails behind it. At 0 the bars go.
  void setHPProgress(double fraction, BarMotion motion, std::function<void()> done = {});
  void setBuffProgress(double fraction, BarMotion motion, std::function<void()> done = {});
  void setHPProgressVisible(bool visible) { life_->setVisible(visible); }
  void setBuffProgressVisible(bool visible) { shield_->setVisible(visible); }
  void setDuskMask() { showDusk(true); }
  void unsetDuskMask() { showDusk(false); }

  // The last tick in which the hit points are shown.
  void setCount(int tick) { count_ = tick; }
  int getCount() const { return count_; }
  // Each tick, in this order. `shield` is the share that is left of it.
  void update(std::optional<double> shield);
  void updateTime(int tick, bool force = false) { setHPProgressVisible(force || tick <= count_); }

 private:
  Node& addGroup(const char* name, float y);
  void showDusk(bool shown);

  Ref<Node> life_, shield_;
  Ref<Gauge> hpProgress_, easeProgress_, buffProgress_;
  std::optional<double> shownShield_;
  int count_ = 0;
};

}  // namespace vyn
