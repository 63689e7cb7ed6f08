#pragma once

#include "base/windows/base_window.h"
#include "engine/widgets/list_view.h"

namespace vyn {

// What stands over and behind a fish fight: the reef, both fish with their health, and what is said
// about the fight. The scene puts the fighters on "node_1" and "node_2".
class FightFishBattleWindow : public BaseWindow {
 public:
  // "|" separates its lines. With a TeamType it gets that side's mark.
  void addMessage(const std::string& text, int side = 0);
  // Takes the bar of a side to a fraction of 1.
  void setHPProgress(double fraction, int side);
  // Knocks the loser out. Half a minute later the scene is left.
  void addEndEffect();

 private:
  void willOpen(const Value& params) override;
  void leave();

  Ref<ListView> messages_;
};

}  // namespace vyn
