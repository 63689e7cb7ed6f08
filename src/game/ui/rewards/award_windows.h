#pragma once

#include "base/windows/base_window.h"
#include "game/ui/rewards/reward.h"

namespace vyn {

// The window "alert_award": what the player has just got. The lines pop up one after the other. The
// first tap, wherever it lands, only shows them all, so nobody closes the window in a hurry without
// having seen it. Its params:
//
//   awards, spiritAwards  lists of rewards as the server sends them, here added up by kind
//   name                  which heading: that of a reward unless it says something else
//   type                  "march" makes the window send GOT_MARCH_AWARD when it closes
//   callback              called once it has closed, before ALERT_AWARD_CLOSE
class AlertAwardWindow : public BaseWindow {
 public:
  void willOpen(const Value& params) override;
  void didOpen(const Value& params) override;
  void willClose(const Value& params) override;
  void didClose(const Value& params) override;

 private:
  void showTitle(const std::string& name);
  float lineHeight() const;
  Ref<Node> makeLine(size_t index);
  Ref<Node> makeOnlyLine(const Value& award);
  void showNextLine();
  void showAllLines();
  void scrollToShown(double seconds);

  Value callback_;
  bool isMarch_ = false;
  Value awards_;
  size_t shown_ = 0;  // how many have popped up
  Timer reveal_;
};

// A small panel that is as high as its list of rewards:
//
//   common_award  `awards` of item_id and item_num; a tap beside it closes it
//   gift_award    `awards` as the server sends them; a tap beside it closes it
//   gift_tips     what is in a gift (`gift_id`), or `awards`, while a finger holds its icon;
//                 `title` and `title_color` ("#ffcc00") change the heading
//
// `callback` is called once it has closed.
class RewardPanelWindow : public BaseWindow {
 public:
  void willOpen(const Value& params) override;
  void didClose(const Value& params) override;

 protected:
  struct Style {
    RewardLine line;
    std::vector<Reward> (*rewards)(const Value& params);
    bool takesTouches = true;
  };
  explicit RewardPanelWindow(Style style) : style_(std::move(style)) {}

 private:
  Style style_;
  Value callback_;
};

}  // namespace vyn
