#pragma once

#include "base/widgets/tab_bar.h"
#include "base/windows/base_window.h"
#include "base/windows/widget.h"
#include "game/ui/bars/eco_sidebar.h"

// The bars along the edges of windows that fill the screen.
namespace vyn {

// On top: the way back, the window's title, perhaps its rules, and the player's money.
//
//   addTopSidebar(*this, {.rule = "ARENA_RULE"});
struct TopSidebar {
  std::string title = {};  // that of the window's row unless it says one
  std::string rule = {};   // the key of a text that the "?" shows, and its title's key
  std::string ruleTitle = {};
  bool hasMoney = true;
  std::vector<EcoSidebar::Slot> money = {};  // gold, crystals and energy unless it says others
  std::function<void()> back = {};           // instead of closing the window
};
// Names in it: "return_btn", "txt_title", "rule" and "eco_sidebar".
BaseWidget& addTopSidebar(BaseWindow& window, const TopSidebar& options = {});

// On the left: a column of tabs, and below them switches.
class WndLeftSidebar : public BaseWidget {
 public:
  WndLeftSidebar();
  TabBar& tabs() const { return *node<TabBar>("list"); }
  // A switch that is off at first; `change` hears each time that the player turns it.
  void addSwitch(std::string_view title, std::function<void(bool on)> change);

 private:
  int switches_ = 0;
};
WndLeftSidebar& addLeftSidebar(BaseWindow& window);

}  // namespace vyn
