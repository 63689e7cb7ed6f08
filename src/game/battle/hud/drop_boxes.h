#pragma once

#include "game/battle/hud/top_window.h"

namespace vyn {

class Fighter;

// The boxes that fallen enemies leave on the field. A tap opens one, and its item flies to the
// counter at the top.
class DropBoxes : public Node {
 public:
  // `fieldScale` is how large the field is drawn on the stage.
  explicit DropBoxes(BattleTopWindow& top, double fieldScale = 1)
      : top_(&top), fieldScale_(fieldScale) {}

  void playDrop(const Fighter& fallen);
  void showAwardActions();  // opens all

 private:
  void showAwardAction(Node& box);

  Weak<BattleTopWindow> top_;
  const double fieldScale_;
  int arrived_ = 0;
};

}  // namespace vyn
