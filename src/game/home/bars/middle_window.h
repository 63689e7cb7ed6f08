#pragma once

#include "game/home/bars/home_window.h"

namespace vyn {

// The window "main_scene_middle": the places in the picture. An open place carries its name and
// leads to its feature, or to a choice of several. One that opens later says from which level on.
class MainSceneMiddleWindow : public HomeWindow {
 public:
  MainSceneMiddleWindow() : HomeWindow(HomeBar::Picture, {}, 0, {}) {}

  void willOpen(const Value& params) override;
  void onAppear() override { node("places")->setVisible(true); }
  void onHide() override { node("places")->setVisible(false); }
  void onCleanup() override;
  void updateButtons() override;

 private:
  void addSign(Node& place);
  void updatePlace(Node& place);
};

}  // namespace vyn
