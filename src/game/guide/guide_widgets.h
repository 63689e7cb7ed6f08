#pragma once

#include "base/windows/layout_host.h"

// What points at a control or speaks to the player without the guide's window. Their owners add,
// show and hide them; they take no touches.
namespace vyn {

// A frame that pulses around its position, and a hand that points at it.
class GuideHand : public LayoutHost {
 public:
  // A circle, unless the size of a rectangle is given.
  explicit GuideHand(std::optional<Size> rect = {});
  // Adds a bubble at that place. Its tail may be moved to the right, and slanted by some degrees.
  void setText(std::string_view text, Point position, float arrowShift = 0, float arrowSkew = 0);
};

constexpr int lanternGirl = 10001051;  // the model of the girl with the lantern
// Who speaks in a guide.
Ref<Node> makeSpeaker(int model, bool mirrored);

// The girl with the lantern and her bubble, which stands on its position.
class GuideTalk : public LayoutHost {
 public:
  explicit GuideTalk(bool left);  // where she stands
  void setString(std::string_view text) { label("talk")->setText(text); }
};

// A bubble without her.
class GuideTalkWin : public LayoutHost {
 public:
  explicit GuideTalkWin(bool left);  // where its tail is
  void setString(std::string_view text) { label("talk")->setText(text); }
};

}  // namespace vyn
