#pragma once

#include <optional>

#include "base/vyn.h"
#include "engine/scene/shapes.h"
#include "game/guide/side.h"

namespace vyn {

// Lights up one place of the screen and points at it with a hand. It takes no touches.
class Spotlight : public Node {
 public:
  struct Pulse {
    float seconds = 0, scale = 1;
  };
  struct Style {
    Side hand = Side::Above;   // on another side where the screen ends too soon
    bool isRound = true;       // or a rectangle whose corners are a little soft
    bool hasEdge = true;       // golden, with ripples
    bool darkens = true;       // the rest of the screen
    bool wasDark = false;      // the light before has only just gone out
    std::string picture = {};  // a frame that pulses in place of the golden edge
    Pulse pulse = {};          // of the ripples, where they aren't the usual
    float handRise = 0;        // lifts a hand that stands above or below
    // Where the hand taps, seen from the middle of the place. The light has no edge then.
    std::optional<Point> tapsAt = {};
  };
  explicit Spotlight(Style style);

  // Where the light falls, in this node's coordinates. It may move at any time. All is dark before.
  void lightUp(const Rect& place);
  const Rect& place() const { return place_; }
  // Around all that must be seen: the place and the hand.
  const Rect& taken() const { return taken_; }

 private:
  void placeHand();
  void placeFrame();
  void paint();

  Style style_;
  Rect place_, taken_;
  double seconds_ = 0;  // since it was lit
  Ref<DrawNode> light_ = make<DrawNode>();
  Ref<Node> frame_;
  Ref<Node> hand_ = make<Node>();  // stands at the tip of its finger
};

}  // namespace vyn
