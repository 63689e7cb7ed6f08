#pragma once

#include "base/windows/base_window.h"
#include "game/guide/guide_widgets.h"
#include "game/guide/spotlight.h"

namespace vyn {

// How a guide shows a control.
struct GuideOptions {
  Side hand = Side::Above;
  Point tip{600, 300};           // where she speaks
  bool mirrored = false;         // she stands to the right of her words
  bool isRound = true;           // the light, or else it is a rectangle
  Size size = {};                // of what can be tapped, when it isn't the control's own
  bool allowsOtherTaps = false;  // all else stays bright, and can be tapped
  std::optional<Point> at = {};  // the middle of the light, when it isn't the control's own
  std::string text = {};         // what she says, when it isn't the text of the step
  int machine = 0;               // 1 or 2: that picture frames the light
  float handRise = 0;            // lifts a hand that stands above or below
  // As on the home screen: the light has no edge, and the hand taps at `effectPos` from its middle.
  bool isMainScene = false;
  Point effectPos = {};

  Spotlight::Style style() const;
};

// A window that shows the player something: a light on one place of the dark screen, a hand that
// points there, and the girl with the lantern, who says what it is about. All points are those of
// the window, which is as large as the stage. Its layout is "windows/guide_window/guide_tip".
class GuideWindowBase : public BaseWindow {
 public:
  bool holdsPlayer() const override { return true; }

  // Strictly inside the light. The point is in the world.
  bool isTouchInContent(Point world) const;
  // Where the light falls, in the world. Empty without one.
  Rect spotlightArea() const;

  void onExit() override;

 protected:
  // Darkens the screen, at once if the previous guide has just left it dark. Nothing is lit up yet.
  void beginDark(Spotlight::Style style);
  // Where the light falls. It may move at any time; the style counts when it is lit.
  void light(Point middle, Size size, Spotlight::Style style);

  // She stands to the left of her words, or mirrored to the right. The text may have colours.
  void say(const std::string& text, bool mirrored);
  // Around that point, or near it where she hides neither the light and the hand nor texts and
  // icons.
  void speakAt(Point middle);

  // Everything as a row of the table guide_new says.
  void showRow(int step, const GuideOptions& how = {});

  // Whether something lies over this point of the page that comes first: a box that asks something,
  // or a screen that has opened since.
  bool isCovered(const Ref<BaseWindow>& page, Point world) const;

  void askToSkip(std::function<void()> skip);

  int speaker_ = lanternGirl;  // her model

 private:
  std::vector<Rect> areasToKeepVisible() const;
  void showSpeaker(Point feet, bool mirrored);
  void showBubble(const std::string& text, Point middle, Side tip);

  bool isDark_ = false;
  Ref<Spotlight> spotlight_;
};

}  // namespace vyn
