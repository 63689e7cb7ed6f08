#include "engine/touch.h"

#include <algorithm>
#include <cmath>

#include "engine/input.h"
#include "engine/node.h"
#include "engine/one.h"

namespace engine {
namespace {

// Listeners keep what was asked of them in a shared record: what they call may ask anew for
// something else while it runs.

class FunctionListener : public TouchListener {
 public:
  void set(TouchHandler handler) {
    handler_ = std::make_shared<const TouchHandler>(std::move(handler));
  }
  void hear(Touch& touch) override {
    const auto handler = handler_;
    if (*handler) (*handler)(touch);
  }

 private:
  std::shared_ptr<const TouchHandler> handler_;
};

class TapListener : public TouchListener {
 public:
  struct Wish {
    std::function<void()> action;
    TapOptions options;
  };
  void set(Wish wish) { wish_ = std::make_shared<const Wish>(std::move(wish)); }

  void hear(Touch& touch) override {
    const auto wish = wish_;
    const TapOptions& options = wish->options;
    if (touch.phase == Touch::Phase::Began) {
      if (options.press) options.press();
      return;
    }
    if (touch.phase == Touch::Phase::Moved) {
      if (options.limitAtEnd || !exceeds(touch.reach, options.limit)) return;
      touch.pass();
    }
    if (options.release) options.release();
    if (touch.phase != Touch::Phase::Ended) return;
    if (exceeds(touch.point - touch.start, options.limit)) return;
    if (options.mustEndInside && !touch.isInside()) return;
    playTapSound(options.sound);
    if (wish->action) wish->action();
  }

 private:
  static bool exceeds(Point way, Point limit) {
    return std::abs(way.x) > limit.x || std::abs(way.y) > limit.y;
  }

  std::shared_ptr<const Wish> wish_;
};

class HoldListener : public TouchListener {
 public:
  struct Wish {
    std::function<void()> step;
    HoldRepeat settings;
  };
  void set(Wish wish) { wish_ = std::make_shared<const Wish>(std::move(wish)); }

  void hear(Touch& touch) override {
    const auto wish = wish_;
    const HoldRepeat& settings = wish->settings;
    if (touch.phase == Touch::Phase::Moved) return;
    timer_.cancel();
    if (touch.phase == Touch::Phase::Began) {
      ticks_ = 0;
      timer_ = scheduler().every(settings.tick, *this, [this] { tick(); });
      return;
    }
    const bool isShort = ticks_ < settings.firstStep;
    if (isShort && touch.phase == Touch::Phase::Ended && touch.isInside()) {
      settings.shortPress ? settings.shortPress() : wish->step();
    }
    if (settings.release) settings.release();
  }

 private:
  void tick() {
    const auto wish = wish_;
    ++ticks_;
    if (ticks_ < wish->settings.firstStep) return;
    if (ticks_ != wish->settings.fastFrom) return wish->step();
    timer_.cancel();
    timer_ = scheduler().every(wish->settings.fastTick, *this, [this] { tick(); });
  }

  std::shared_ptr<const Wish> wish_;
  Timer timer_;
  int ticks_ = 0;
};

struct TapSound {
  std::function<void(const std::string&)> play;
};

}  // namespace

bool Touch::isInside() const { return area_ && area_->contains(point); }

void TouchArea::listen(TouchHandler handler) {
  listener<FunctionListener>().set(std::move(handler));
}

void TouchArea::setOwn(TouchHandler handler) {
  Ref<FunctionListener> own = make<FunctionListener>();
  own->set(std::move(handler));
  own_ = own;
}

void TouchArea::setEnabled(bool enabled) {
  enabled_ = enabled;
  if (!enabled) leave();
}

void TouchArea::setTurnAfter(Node& other) {
  turnAfter_ = &other;
  other.touch().othersWait_ = true;
}

bool TouchArea::contains(Point world) const {
  const Affine toWorld = node_.toWorldTransform();
  if (toWorld.a * toWorld.d == toWorld.b * toWorld.c) return false;  // squeezed to nothing
  const Point own = toWorld.inverse()(world);
  if (hitTest_) return hitTest_(own);
  return Rect{0, 0, node_.contentSize().width, node_.contentSize().height}.contains(own);
}

Point TouchArea::restingScale() const {
  return touched_ ? scaleBefore_ : Point{node_.scaleX(), node_.scaleY()};
}

void TouchArea::leave() {
  if (touched_) input().cancelWhere([this](const Node& node) { return &node == &node_; });
}

void TouchArea::cleanUp() { listeners_.clear(); }

void TouchArea::press() {
  scaleBefore_ = restingScale();
  touched_ = true;
  scalePressed_ = scaleBefore_;
  if (pressScale_.kind == PressScale::Kind::Times)
    scalePressed_ = scaleBefore_ * pressScale_.factor;
  if (pressScale_.kind == PressScale::Kind::To) {
    scalePressed_ = {pressScale_.factor, pressScale_.factor};
    scaleBefore_ = {1, 1};
  }
  node_.setScale(scalePressed_.x, scalePressed_.y);
}

void TouchArea::release() {
  touched_ = false;
  // A node that was scaled by something else meanwhile keeps that.
  if (Point{node_.scaleX(), node_.scaleY()} == scalePressed_) {
    node_.setScale(scaleBefore_.x, scaleBefore_.y);
  }
}

void onTap(Node& node, std::function<void()> action, TapOptions options) {
  node.touch().setSwallow(options.swallow);
  node.touch().setPressScale(options.scale);
  node.touch().listener<TapListener>().set({std::move(action), std::move(options)});
}

void setTapSound(std::function<void(const std::string&)> play) {
  theOne<TapSound>().play = std::move(play);
}

void playTapSound(const std::string& sound) {
  const auto& play = theOne<TapSound>().play;
  if (!sound.empty() && play) play(sound);
}

void onHold(Node& node, std::function<void()> step, HoldRepeat settings) {
  node.touch().setPressScale(settings.scale);
  node.touch().listener<HoldListener>().set({std::move(step), std::move(settings)});
}

}  // namespace engine
