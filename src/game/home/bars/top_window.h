#pragma once

#include <deque>

#include "base/windows/window_manager.h"
#include "game/home/bars/home_window.h"

namespace vyn {

// The window "main_scene_top": who plays, the player's money, and news that scroll by. It stays
// above other windows, on a dark strip if they ask for one.
class MainSceneTopWindow : public HomeWindow, public MainSceneTop {
 public:
  MainSceneTopWindow();

  void willOpen(const Value& params) override;

  // Name, picture, level and VIP level.
  void updatePlayerInfo();
  // Offers and events come and go: looks again which buttons there are.
  void updateTopBtn() { updateButtons(); }
  void checkMonthCardShow() { updateButtons(); }
  void updateAchievementRedMark() { updateButtons(); }

  void setBgVisible(bool visible) override;
  // {msg, time}: the text crosses the screen in `time` seconds. It waits for those before it.
  void showBroadcast(const Value& params) override;

 private:
  void showEnergyNotice();
  void showNextBroadcast();

  std::deque<Value> broadcasts_;
};

}  // namespace vyn
