#pragma once

#include <algorithm>
#include <functional>
#include <vector>

#include "engine/core/callback.h"
#include "engine/scene/clip.h"

namespace engine {

class Touch;

enum class Direction { Vertical, Horizontal };

// A window onto a longer content, which the player drags. The content glides on when the finger
// lets go of it, and springs back where it was drawn past its ends.
//
// Positions count from the beginning of the content: its top, or its left side.
class ScrollView : public ClipNode {
 public:
  explicit ScrollView(Size size = {}, Direction direction = Direction::Vertical);

  Direction direction() const { return direction_; }
  void setDirection(Direction direction);
  void setContentSize(Size size) override;  // of the window, not of what lies in it
  // Children stand on the content, whose own coordinates begin at its bottom left corner.
  void addChild(Ref<Node> child, int z = 0, int tag = 0) override;
  Node& content() const { return *content_; }
  // How long the content is along the direction; across, it fills the window.
  float length() const { return length_; }
  void setLength(float length);

  float scrolled() const { return scrolled_; }
  float lastPosition() const;  // where the end of the content is seen
  void scrollTo(float position, double seconds = 0);
  // The same as if the player had dragged it there.
  void dragTo(float position, double seconds = 0);
  // Nobody has moved it since the player dragged it.
  bool isWhereDragged() const { return isWhereDragged_; }
  // The length of the fade at an edge beyond which the content goes on.
  static float fadeLength(float window) { return std::min(40.0f, window / 5); }
  // Content that doesn't fill the window lies at its bottom or right side.
  void setAlignsAtEnd(bool aligns);
  // Without it, the content stops at its ends.
  void setBounce(bool bounces) { bounces_ = bounces; }
  // Called whenever the content has moved.
  void onScroll(std::function<void()> listener) { scrollListener_.set(*this, std::move(listener)); }

  // A touch that goes this far along the direction drags the content, and is no tap any more for
  // what stands on it.
  void setDragThreshold(float distance) { dragThreshold_ = distance; }
  // Whether the last touch went at least this far.
  bool wasDragged(float distance) const { return reach_ >= distance; }

  void onExit() override;

 protected:
  // The content moved, or the window changed.
  virtual void update();
  float along(Size size) const {
    return direction_ == Direction::Vertical ? size.height : size.width;
  }
  float across(Size size) const {
    return direction_ == Direction::Vertical ? size.width : size.height;
  }

 private:
  // One step of a movement; returns whether there is more to come.
  using Movement = std::function<bool(double seconds)>;

  void touched(Touch& touch);
  void drag(const Touch& touch);
  void letGo();
  bool glide(double seconds);
  bool springBack(double seconds);
  float way(const Touch& touch) const;
  float speedOfFinger() const;
  void move(Movement movement);
  void stop() { movement_.cancel(); }
  void setScrolled(float position);
  float nearestInside(float position) const;

  struct Trace {
    double time;
    float position;
  };

  Direction direction_;
  Ref<Node> content_;
  float length_ = 0, scrolled_ = 0, speed_ = 0;
  float dragThreshold_ = 20, reach_ = 0;
  bool bounces_ = true, alignsAtEnd_ = false, isDragged_ = false, isWhereDragged_ = false;
  std::vector<Trace> traces_;  // recent positions under the finger, which give the speed of a flick
  Timer movement_;
  Callback<> scrollListener_;
};

}  // namespace engine
