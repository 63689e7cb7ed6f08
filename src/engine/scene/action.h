#pragma once

#include <functional>
#include <memory>
#include <optional>
#include <utility>
#include <vector>

#include "engine/core/geometry.h"
#include "engine/core/object.h"
#include "engine/graphics/texture.h"

// What nodes do over time, written like a sentence:
//
//   card->run(sequence(moveTo(0.2, {10, 20}), call([this] { deal(); }), removeSelf()));
//
// An action runs while its node is part of the running scene, and ends with the node's clean-up.
// It is a plan: the same one can run again, and on many nodes. However long a frame lasts, no time
// is lost between the steps of a sequence.
//
// Several actions can run on one node. Relative moves (moveBy, splineBy, shake) add up with all
// others; of two absolute ones that pull at the same property, the later one counts.
namespace engine {

class Node;

class Action {
 public:
  // Where a run takes place, and whether it was stopped from within.
  struct Stage {
    Node& node;
    const bool& stopped;
  };
  // One run of the plan. It lets time pass, and at its end returns the seconds that were left over.
  using Run = std::function<std::optional<double>(const Stage& stage, double seconds)>;

  explicit Action(std::function<Run()> begin)
      : begin_(std::make_shared<const std::function<Run()>>(std::move(begin))) {}
  Run begin() const { return (*begin_)(); }

 private:
  std::shared_ptr<const std::function<Run()>> begin_;
};

// How a change spreads over its time. "In" starts gently, "Out" ends gently.
// clang-format off
enum class Ease {
  Linear,
  SineIn, SineOut, SineInOut,
  QuadIn, QuadOut, QuadInOut,
  CubicIn, CubicOut, CubicInOut,
  ExpoIn, ExpoOut, ExpoInOut,
  BackIn, BackOut, BackInOut,           // runs a little past the end
  ElasticIn, ElasticOut, ElasticInOut,  // swings like a spring
  BounceIn, BounceOut, BounceInOut      // drops like a ball
};
// clang-format on
// How far a change has come when `progress` of its time has passed; both run from 0 to 1.
float eased(Ease ease, float progress);

// An action of a known length that goes evenly from 0 to 1, so it can be eased.
struct Tween {
  using Change = std::function<void(float progress)>;
  double seconds;
  std::function<Change(Node&)> begin;
  Ease ease = Ease::Linear;

  operator Action() const;
};
Tween ease(Ease ease, Tween tween);

// Place.
Tween moveTo(double seconds, Point target);
Tween moveBy(double seconds, Point distance);
// A curve that leaves towards `control1` and arrives from `control2`.
Tween bezierTo(double seconds, Point control1, Point control2, Point target);
Tween bezierBy(double seconds, Point control1, Point control2, Point distance);
// A smooth way through all points (splineBy: relative to the start). Tension 1 makes it straight.
Tween splineTo(double seconds, std::vector<Point> points, float tension = 0);
Tween splineBy(double seconds, std::vector<Point> points, float tension = 0);
// Trembles and calms down where it began. A strength of 1 throws the node 10 units at first.
Tween shake(double seconds, float strength);

// Shape, in factors and degrees.
Tween scaleTo(double seconds, float x, float y);
Tween scaleTo(double seconds, float scale);
Tween scaleBy(double seconds, float factor);
Tween rotateTo(double seconds, float degrees);
Tween rotateBy(double seconds, float degrees);
Tween skewTo(double seconds, Point degrees);
// Turns a card about its vertical axis: at 0 degrees it faces the player, at 90 its edge does. A
// card that starts on its edge opens until it is scaled as wide as high.
Tween flip(double seconds, float fromDegrees, float toDegrees);

// Look.
Tween fadeTo(double seconds, uint8_t opacity);
Tween fadeIn(double seconds);
Tween fadeOut(double seconds);
Tween tintTo(double seconds, Color color);
Tween tintBy(double seconds, int red, int green, int blue);

// Shows the frames of an animation once; for a Sprite.
Tween animate(FrameAnimation animation);

// Calls back with every number that is shown on the way.
Tween count(double seconds, double from, double to, std::function<void(double number)> change);

// At once.
Action call(std::function<void()> callback);
Action show();
Action hide();
// Takes the node away with clean-up, so nothing that follows in the sequence is done.
Action removeSelf();

// Put together.
Action delay(double seconds);
Action sequence(std::vector<Action> steps);
Action together(std::vector<Action> parts);  // ends with the last of them
template <class... Others>
Action sequence(Action first, Others... others) {
  return sequence(std::vector<Action>{std::move(first), std::move(others)...});
}
template <class... Others>
Action together(Action first, Others... others) {
  return together(std::vector<Action>{std::move(first), std::move(others)...});
}
Action repeat(int times, Action action);
Action forever(Action action);
Action speed(float factor, Action action);
// Runs an action on another node as part of this one, so that many nodes can share one end. It
// counts as done when that node is cleaned up.
Action on(const Ref<Node>& node, Action action);

}  // namespace engine
