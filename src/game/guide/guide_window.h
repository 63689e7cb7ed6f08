#pragma once

#include "game/guide/guiding_window.h"

namespace vyn {

// How the first guide shows a control.
struct Pointing {
  Side hand = Side::Above;
  Point tip{600, 300};          // where she speaks
  bool mirrored = false;        // she stands to the right of her words
  bool isRound = true;          // the light, or else it is a rectangle
  Size size = {};               // of what can be tapped, when it isn't the control's own
  bool letsAllThrough = false;  // not only the control can be tapped
};

// Leads the player's finger to a control: the screen darkens around it, a hand points at it, and
// nothing else can be tapped. What the player reads is the text of the guide's step of now.
//
//   showGuideWnd(*button("fight"), {.hand = Side::Left, .tip = {850, 250}});
//   StoryData::get().setGuideID(GuideStoryType::GUIDE_FIGHT_2_ONE);
//
// The light follows the control and ends with it. It waits while the control is hidden, and while
// something lies over it that has to be answered first.
void showGuideWnd(Node& control, const Pointing& how = {});

// The window "guide". Each step opens it anew, and whoever leads on closes it by its name.
class GuideWindow : public GuidingWindow {
 public:
  void willOpen(const Value& params) override;
  void didClose(const Value& params) override;

  // Shows the step of now at this control.
  void setStencil(Node& control, const Pointing& how);

 private:
  bool takesTouch(Point world);
  void follow();

  Pointing how_;
  Weak<Node> control_;
  Rect followed_;        // where the control was last seen
  bool hasRow_ = false;  // the step's own row says where the light stands
};

}  // namespace vyn
