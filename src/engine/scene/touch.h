#pragma once

#include <functional>
#include <limits>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "engine/core/geometry.h"
#include "engine/core/time.h"

// How nodes are touched. Most callers need one line:
//
//   onTap(*card, [this] { openCard(); });
//
// A touch is offered to the nodes under it from front to back. A node that takes it follows it
// until the finger lifts; a node that swallows it keeps it from all those behind.
namespace engine {

class Node;
class TouchArea;

// A finger, or the mouse, from the moment it touches the screen. All points are in the world.
class Touch {
 public:
  enum class Phase { Began, Moved, Ended, Cancelled };

  int finger = 0;
  Phase phase = Phase::Began;
  Point point, previous, start;
  Point reach;  // the farthest it has been from its start so far, in x and in y

  // Whether the finger is now on the listener's node.
  bool isInside() const;
  // This listener no longer follows the touch. When all listeners of a node pass it as it begins,
  // it goes on to the nodes behind.
  void pass() { passed_ = true; }
  // From now on the touch belongs to this node alone; for all others it is cancelled.
  void takeOver() { takenOver_ = true; }

 private:
  friend class Input;
  const TouchArea* area_ = nullptr;
  bool passed_ = false, takenOver_ = false;
};

using TouchHandler = std::function<void(Touch&)>;

// Something that reacts to the touches of a node, with settings and a memory of its own.
class TouchListener : public Object {
 public:
  virtual void hear(Touch& touch) = 0;
};

// How a node looks while it is touched: as it was, `factor` times its scale, or at that very scale
// (and at scale 1 afterwards).
struct PressScale {
  enum class Kind { None, Times, To } kind = Kind::None;
  float factor = 1;
  static PressScale times(float factor) { return {Kind::Times, factor}; }
  static PressScale to(float scale) { return {Kind::To, scale}; }
};

// How one node takes touches: node.touch(). A node follows one finger at a time. When it is
// removed, hidden or disabled while it is touched, the touch is cancelled for it.
class TouchArea {
 public:
  explicit TouchArea(Node& node) : node_(node) {}

  // The listeners. They all end with the node's clean-up.
  void listen(TouchHandler handler);  // a new function takes the place of the one before
  template <class T>
  T& listener() {  // the one T of this node, made when first asked for
    for (const Ref<TouchListener>& listener : listeners_) {
      if (auto* found = dynamic_cast<T*>(listener.get())) return *found;
    }
    Ref<T> made = make<T>();
    listeners_.push_back(made);
    return *made;
  }
  // For classes of nodes that react by themselves. It stays through a clean-up.
  void setOwn(TouchHandler handler);

  bool isEnabled() const { return enabled_; }
  void setEnabled(bool enabled);
  // Whether touches end here. By default, those do that a listener takes. A node with
  // setSwallow(true) needs no listener for it.
  void setSwallow(bool swallow) { swallow_ = swallow; }
  // Without a hit test, the node is touched in its own rectangle. The point is in its coordinates.
  void setHitTest(std::function<bool(Point own)> test) { hitTest_ = std::move(test); }
  // Called for each touch that begins, before this node and all below it. When it returns false,
  // the touch goes on to what lies beneath as if they weren't there.
  void setFilter(std::function<bool(Point world)> filter) { filter_ = std::move(filter); }
  // Waits for its turn until `other` and all that stands on it have had theirs, wherever this node
  // is drawn.
  void setTurnAfter(Node& other);
  // Turns the mouse's wheel over this node and all that stands on it.
  void setWheel(std::function<void(float steps)> turn) { wheel_ = std::move(turn); }
  // Also follows the touches that nodes below it in the tree swallow, as lists do.
  void setFollowsChildren(bool follows) { followsChildren_ = follows; }
  void setPressScale(PressScale scale) { pressScale_ = scale; }
  const std::optional<PressScale>& pressScale() const { return pressScale_; }
  // Turns the press scale on or off during a touch: buttons do so when the finger leaves them.
  void showPressed(bool pressed);

  bool contains(Point world) const;
  bool isTouched() const { return touched_; }
  // The node's scale without that of being pressed.
  Point restingScale() const;

 private:
  friend class Input;
  friend class Node;
  friend class NodesUnderTouch;
  void leave();    // the node leaves the running scene
  void cleanUp();  // its listeners end
  bool showsPress() const;

  Node& node_;
  Ref<TouchListener> own_;
  std::vector<Ref<TouchListener>> listeners_;
  std::function<bool(Point)> hitTest_, filter_;
  std::function<void(float)> wheel_;
  Weak<Node> turnAfter_;
  std::optional<bool> swallow_;
  std::optional<PressScale> pressScale_;
  struct Press {
    Point scaleBefore, scale;
  };
  std::optional<Press> press_;  // while the node shows that it is pressed
  bool enabled_ = true, followsChildren_ = false, othersWait_ = false;
  bool touched_ = false;
};

constexpr float unlimited = std::numeric_limits<float>::infinity();

struct TapOptions {
  bool swallow = true;
  // By default a button looks pressed in its own way, and other nodes shrink to 0.9.
  std::optional<PressScale> scale = {};
  // A touch that goes farther than this in x or in y is a drag and no tap.
  Point limit{unlimited, unlimited};
  bool limitAtEnd = false;  // only where it ends counts, not how far it was in between
  bool mustEndInside = true;
  std::string sound = {};  // handed to the tap sound; silent when empty
  std::function<void()> press = {}, release = {};
};

// Acts when the node is tapped. A second call replaces the action. A touch that dragged a list
// isn't a tap.
void onTap(Node& node, std::function<void()> action, TapOptions options = {});

// What plays the sounds of taps.
void setTapSound(std::function<void(const std::string& sound)> play);
void playTapSound(const std::string& sound);

// How a held node repeats its step: counted in whole ticks since it was pressed.
struct HoldRepeat {
  double tick = 0.1;       // seconds
  int firstStep = 6;       // the tick of the first step; from there on each tick takes one
  int fastFrom = 40;       // the tick that starts the fast ones and takes no step itself
  double fastTick = 0.03;  // seconds
  int maxSteps = std::numeric_limits<int>::max();  // of one press
  // A finger that goes farther than this in x or in y doesn't hold the node any more.
  float drift = unlimited;
  std::optional<PressScale> scale = {};
  std::function<void()> shortPress = {};  // instead of the one step that a short press takes
  std::function<void()> release = {};     // after every press, however it ended
};

// Steps while the node is held. A second call changes the step, also during a press.
void onHold(Node& node, std::function<void()> step, HoldRepeat settings = {});

// Acts once when the node has been held still for a moment. A shorter press is a tap.
void onLongPress(Node& node, std::function<void()> action, std::function<void()> tap = {});

}  // namespace engine
