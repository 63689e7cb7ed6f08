#pragma once

#include "base/widgets/tab_bar.h"
#include "base/windows/base_window.h"
#include "base/windows/widget.h"
#include "game/ui/bars/eco_sidebar.h"

// The bars along the edges of windows that fill the screen.
namespace vyn {

// On top: the way back, the window's title, perhaps its rules, and the player's money.
//
//   addTopSidebar(*this, {.rule = "ARENA_RULE", .ruleTitle = "ARENA_RULE_TITLE"});
//   addTopSidebar(*this, {.onRule = [this] { openWindow("fish_rule"); }, .money = {{fishCoin}}});
struct TopSidebar {
  std::string title = {};  // by default that of the page or of the window's row
  // The "?" shows a text: its key, its title's key, and a RuleStyle if not the usual one.
  std::string rule = {}, ruleTitle = {};
  int ruleStyle = 0;
  std::function<void()> onRule = {};  // or it does this
  bool hasMoney = true;
  std::vector<EcoSlot> money = {};  // by default gold, crystals and energy
  std::function<void()> back = {};  // instead of closing the window
};
// The window then has the nodes "top_sidebar", with "return_btn", "txt_title" and "rule" in it, and
// "eco_sidebar", a CurrencyBar. It gets no second bar, and none without a "background".
void addTopSidebar(BaseWindow& window, const TopSidebar& options = {});

// A switch with a title, in the left bar.
class SidebarTabButton : public BaseNode {
 public:
  explicit SidebarTabButton(std::string_view title = {});
  void setTitle(std::string_view title);
  void setOnCall(std::function<void()> call) { onCall_.set(*this, std::move(call)); }
  void setOffCall(std::function<void()> call) { offCall_.set(*this, std::move(call)); }
  // Calls the function for that state, even if it hasn't changed.
  void switchTo(bool on);
  bool isOn() const { return isOn_; }

 private:
  Callback<> onCall_, offCall_;
  bool isOn_ = false;
};

// On the left: a column of tabs, and below them switches. Tabs count from 0.
class WndLeftSidebar : public BaseWidget {
 public:
  explicit WndLeftSidebar(int colorMode = 0);

  // A tab whose flag is false is left out, without a gap.
  void createSidebarList(const std::vector<std::string>& titles,
                         const std::vector<bool>& visible = {});
  // `choose` is called for each tap on a tab.
  void registerButton(std::function<void(size_t tab)> choose) {
    choose_.set(*this, std::move(choose));
  }
  TabBar& tabs() const { return *node<TabBar>("list"); }
  const std::vector<Ref<Button>>& getButtonList() const { return tabs().tabs(); }
  const Ref<Button>& getBtnByIdx(size_t tab) const { return getButtonList().at(tab); }
  // A hidden tab keeps its place.
  void setBtnVisible(size_t tab, bool visible);
  void hideBtnByIdx(size_t tab) { setBtnVisible(tab, false); }

  // A switch above those before it, off at first.
  SidebarTabButton& addTabBtn(std::string_view title);
  const std::vector<Ref<SidebarTabButton>>& getTabBtns() const { return tabBtns_; }

 private:
  Callback<size_t> choose_;
  std::vector<Ref<SidebarTabButton>> tabBtns_;
};
// The window's node "left_sidebar", 200 wide; made by the first call.
WndLeftSidebar& addLeftSidebar(BaseWindow& window);

}  // namespace vyn
