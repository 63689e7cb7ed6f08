#pragma once

#include "game/battle/hud/top_window.h"

namespace vyn {

class Fighter;

// The boxes that fallen enemies leave on the field. A tap opens one, and its item flies to the
// counter at the top.
class DropBoxes : public Node {
 public:
  explicit DropBoxes(BattleTopWindow& top) : top_(&top) {}

  void playDrop(const Fighter& fallen);
  void showAwardActions();  // opens all

 private:
  void showAwardAction(Node& box);

  Weak<BattleTopWindow> top_;
  int arrived_ = 0;
};

}  // namespace vyn
