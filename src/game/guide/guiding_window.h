#pragma once

#include "base/windows/base_window.h"
#include "game/guide/spotlight.h"

namespace vyn {

// A window that shows the player something: a light on one place of the dark screen, a hand that
// points there, and the girl with the lantern, who says what it is about. All points are those of
// the window, which is as large as the stage. Its layout is "windows/guide_window/guide_tip".
class GuidingWindow : public BaseWindow {
 public:
  // Strictly inside the light. The point is in the world.
  bool isTouchInContent(Point world) const;

 protected:
  // Where the light falls. It may move at any time; the style counts when it is lit.
  void light(Point middle, Size size, Spotlight::Style style);

  // She stands to the left of her words, or mirrored to the right. The text may have colours.
  void say(const std::string& text, bool mirrored);
  // Around that point, or as near as the screen allows without hiding the light and the hand.
  void speakAt(Point middle);

  // Everything as a row of the table guide_new says.
  void showRow(int step);

  // Whether something lies over this point of the page that comes first: a box that asks something,
  // or a screen that has opened since.
  bool isCovered(const Ref<BaseWindow>& page, Point world) const;

  void askToSkip(std::function<void()> skip);

 private:
  void showSpeaker(Point feet, bool mirrored);
  void showBubble(const std::string& text, Point middle, Side tip);

  Ref<Spotlight> spotlight_;
};

}  // namespace vyn
