#pragma once

#include "base/windows/base_window.h"
#include "game/home/bars/home_menu.h"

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

  // Points at the button with which the first guide's current lesson begins (first_guide.h).
  void playGuide() override;
  // A hand shows the button of a function that has opened, or of the heroes when `id` is one who
  // can be summoned. The player can do other things meanwhile; a tap on the button removes the
  // hand.
  void playFunctionGuide(int id);
  void removeGuideHand(std::string_view button);
  // Removes the hand when the player has found the function's window, or got the hero, without it.
  static void endFunctionGuide(std::string_view window);

  void willOpen(const Value& params) override;
  void onAppear() override { slideIn(); }

 protected:
  // `step` leads from one button to the next, and the row has `room` for that many. From `outside`
  // the window slides onto the screen.
  HomeWindow(HomeBar bar, Point step, size_t room, Point outside)
      : bar_(bar), step_(step), outside_(outside), room_(room) {}

  void slideIn();
  // Does nothing for a button of another window. The id is that of the function or the hero.
  void showGuideHand(const std::string& button, const std::string& text, int id);

 private:
  void updateSoon();

  // One button, or all that are folded away.
  struct Entry {
    Ref<Node> node;
    HomeButtons buttons;
  };
  void build(const HomeButtons& buttons);
  void addButton(const HomeButton& button, Node& parent, Point position);
  void addMore(const HomeButtons& folded, Point position);

  HomeBar bar_;
  Point step_, outside_;
  size_t room_;
  HomeButtons shown_;
  std::vector<Entry> entries_;
  Ref<Node> hand_;
  Timer update_;
};

}  // namespace vyn
