#pragma once

#include "game/guide/guide_window_base.h"

namespace vyn {

// Leads the player's finger to a control: the screen darkens around it, a hand points at it, and
// nothing else can be tapped. What the player reads is the text of the guide's current step.
//
//   showGuideWnd(*button("fight"), {.hand = Side::Left, .tip = {850, 250}});
//   StoryData::get().setGuideID(GuideStoryType::GUIDE_FIGHT_2_ONE);
//
// The light follows the control and ends with it. It waits while the control is hidden, and while
// something covers it that has to be answered first. If the player's taps on the control have no
// effect, the guide closes.
void showGuideWnd(Node& control, const GuideOptions& how = {});
// For a control that may be rebuilt, or be somewhere else from one moment to the next.
using FindControl = std::function<Ref<Node>()>;
void showGuideWnd(FindControl find, const GuideOptions& how = {});

// The window "guide". Each step reopens it, and the code that leads on closes it by its name.
class GuideWindow : public GuideWindowBase {
 public:
  void willOpen(const Value& params) override;
  void didClose(const Value& params) override;

  // Shows the current step at this control.
  void setStencil(Node& control, const GuideOptions& how);
  void setStencil(FindControl find, const GuideOptions& how);
  // Whether the step's row in GuideNewTable only says where the girl speaks.
  static bool checkOldGuide(int step);

 private:
  bool takesTouch(Point world);
  void countTap();
  void follow();
  void setSeen(bool isSeen, bool isNew);

  GuideOptions how_;
  FindControl find_;
  int taps_ = 0;  // on the control, with a pause before each
  Timer sinceTap_;
  bool isSeen_ = true;   // nothing lies over the control
  Rect followed_;        // where the control was last seen
  Point spokenAbout_;    // where its middle was when she looked for her place
  bool hasRow_ = false;  // the step's own row says where the light stands
};

}  // namespace vyn
