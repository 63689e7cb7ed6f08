#pragma once

#include "base/windows/base_window.h"
#include "game/home/home_button.h"

namespace vyn {

// One of the windows that make up the home screen, with the buttons that features have put there.
// The buttons stand in a row that begins at the layout's node "buttons", unless the layout has a
// node for one of them. Guides find them by their ids: getButtonByName("mail").
class HomeWindow : public BaseWindow {
 public:
  // How long the home screen takes to come in.
  static constexpr double entranceSeconds = 0.35;

  // Looks again: which buttons are there, and which have news.
  virtual void updateButtons();
  bool isMarked(std::string_view id) const;

  void willOpen(const Value& params) override;
  void onAppear() override { comeIn(); }

 protected:
  // `step` leads from one button to the next; from `outside` the window slides onto the screen.
  HomeWindow(HomeBar bar, Point step, Point outside) : bar_(bar), step_(step), outside_(outside) {}

  static bool isShown(const HomeButton& button);
  static bool hasNews(const HomeButton& button) { return button.hasNews && button.hasNews(); }
  void comeIn();

 private:
  void build(const std::vector<const HomeButton*>& buttons);
  Ref<Node> makeButton(const HomeButton& button);

  HomeBar bar_;
  Point step_, outside_;
  std::vector<const HomeButton*> shown_;
  std::vector<Ref<Node>> nodes_;  // of those shown
};

}  // namespace vyn
