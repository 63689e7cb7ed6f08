#pragma once

#include "game/home/bars/home_window.h"

namespace vyn {

// The window "main_scene_bottom": what the player needs all the time. It also signals when the home
// screen has come to rest, so that guides can begin.
class MainSceneBottomWindow : public HomeWindow {
 public:
  MainSceneBottomWindow() : HomeWindow(HomeBar::Bottom, {104, 0}, 10, {0, -120}) {}

  void willOpen(const Value& params) override;
  // Whether the player wants the button of questions and answers.
  void updateFaqBtnShow() { updateButtons(); }
  // The pets have opened, and their first egg is in the bag: since before, or as a gift.
  void playPetGuide(bool hadEgg);

 private:
  void dispatchWhenStill();

  Timer untilStill_;
};

// What stands in the bottom window's node "chat_bar".
struct HomeTicker {
  void (*add)(Node& place);
};

}  // namespace vyn
