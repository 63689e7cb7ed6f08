#include "engine/scene/touch.h"

#include <algorithm>
#include <cmath>

#include "engine/core/singleton.h"
#include "engine/scene/input.h"
#include "engine/scene/node.h"

namespace engine {
namespace {

// Listeners keep their settings in a shared record, since a callback may replace them while it
// runs.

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

bool exceeds(Point way, Point limit) {
  return std::abs(way.x) > limit.x || std::abs(way.y) > limit.y;
}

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
    if (touch.phase == Touch::Phase::Moved) {
      if (exceeds(touch.reach, {settings.drift, settings.drift})) timer_.cancel();
      return;
    }
    timer_.cancel();
    if (touch.phase == Touch::Phase::Began) {
      ticks_ = 0;
      timer_ = scheduler().every(settings.tick, *this, [this] { tick(); });
      return;
    }
    const bool isShort = ticks_ < settings.firstStep;
    if (isShort && touch.phase == Touch::Phase::Ended && touch.isInside()) {
      if (settings.shortPress) {
        settings.shortPress();
      } else {
        wish->step();
      }
    }
    if (settings.release) settings.release();
  }

 private:
  void tick() {
    const auto wish = wish_;
    const HoldRepeat& settings = wish->settings;
    ++ticks_;
    if (ticks_ < settings.firstStep) return;
    if (ticks_ - settings.firstStep + 1 >= settings.maxSteps) timer_.cancel();
    if (ticks_ != settings.fastFrom) return wish->step();
    timer_.cancel();
    timer_ = scheduler().every(settings.fastTick, *this, [this] { tick(); });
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
  Point own = toWorld.inverse()(world);
  const Size size = node_.contentSize();
  if (showsPress()) {  // a node doesn't slip from under the finger by being pressed
    const Point pivot{node_.anchor().x * size.width, node_.anchor().y * size.height};
    own.x = pivot.x + (own.x - pivot.x) * press_->scale.x / press_->scaleBefore.x;
    own.y = pivot.y + (own.y - pivot.y) * press_->scale.y / press_->scaleBefore.y;
  }
  return hitTest_ ? hitTest_(own) : Rect{0, 0, size.width, size.height}.contains(own);
}

// A node that something else has scaled since it was pressed keeps that scale.
bool TouchArea::showsPress() const {
  return press_ && press_->scale == Point{node_.scaleX(), node_.scaleY()};
}

Point TouchArea::restingScale() const {
  return showsPress() ? press_->scaleBefore : Point{node_.scaleX(), node_.scaleY()};
}

void TouchArea::showPressed(bool pressed) {
  if (!pressed) {
    if (showsPress()) node_.setScale(press_->scaleBefore.x, press_->scaleBefore.y);
    press_.reset();
  } else if (!press_ && pressScale_ && pressScale_->kind != PressScale::Kind::None) {
    const Point now{node_.scaleX(), node_.scaleY()};
    const float factor = pressScale_->factor;
    const bool isRelative = pressScale_->kind == PressScale::Kind::Times;
    press_ = isRelative ? Press{now, now * factor} : Press{{1, 1}, {factor, factor}};
    node_.setScale(press_->scale.x, press_->scale.y);
  }
}

void TouchArea::leave() {
  if (touched_) input().cancelWhere([this](const Node& node) { return &node == &node_; });
}

void TouchArea::cleanUp() { listeners_.clear(); }

static void shrinkWhenPressed(Node& node, std::optional<PressScale> scale) {
  if (!scale) scale = node.touch().pressScale().value_or(PressScale::times(0.9f));
  node.touch().setPressScale(*scale);
}

void onTap(Node& node, std::function<void()> action, TapOptions options) {
  node.touch().setSwallow(options.swallow);
  shrinkWhenPressed(node, options.scale);
  node.touch().listener<TapListener>().set({std::move(action), std::move(options)});
}

void setTapSound(std::function<void(const std::string&)> play) {
  singleton<TapSound>().play = std::move(play);
}

void playTapSound(const std::string& sound) {
  const auto& play = singleton<TapSound>().play;
  if (!sound.empty() && play) play(sound);
}

void onHold(Node& node, std::function<void()> step, HoldRepeat settings) {
  shrinkWhenPressed(node, settings.scale);
  node.touch().listener<HoldListener>().set({std::move(step), std::move(settings)});
}

void onLongPress(Node& node, std::function<void()> action, std::function<void()> tap) {
  if (!tap) tap = [] {};
  onHold(node, std::move(action),
         {.tick = 0.2, .firstStep = 1, .maxSteps = 1, .drift = 10, .shortPress = std::move(tap)});
}

}  // namespace engine
