#include "engine/widgets/scroll_view.h"

#include <cmath>

#include "engine/graphics/canvas.h"
#include "engine/graphics/edge_fade.h"
#include "engine/scene/layout_kind.h"
#include "engine/scene/sprite.h"
#include "engine/scene/touch.h"

namespace engine {
namespace {

// How quickly a glide loses its speed, and how hard the ends pull back; both per second.
constexpr double friction = 2.5, pull = 14;
constexpr float slowest = 8;         // units per second; slower than this is standing still
constexpr double memory = 0.1;       // seconds of a drag that give its speed
constexpr double briefest = 0.05;    // least seconds of a flick, also when all of it came at once
constexpr float speedOfNoTap = 100;  // a touch on content that glides this fast only stops it
constexpr float resistance = 0.5f;   // past its ends, the content follows the finger half way

// What is seen through the window. Where the content goes on beyond an edge, it fades out towards
// that edge, and an arrow of the style "more" stands there. Its picture points down.
class Content : public Node {
 protected:
  void drawAll(Canvas& canvas, const Affine& toScreen, const Shade& inherited) override {
    const Rect view = window();
    const Size size = contentSize();
    const float left = hidden(view.x), right = hidden(size.width - view.right());
    const float below = hidden(view.y), above = hidden(size.height - view.top());
    const bool isTurned = toScreen.b != 0 || toScreen.c != 0;
    if (isTurned || left + right + below + above == 0) {
      return Node::drawAll(canvas, toScreen, inherited);
    }
    const bool isUpright = left + right == 0;
    const float widest = ScrollView::fadeLength(isUpright ? view.height : view.width);
    const float scale = isUpright ? toScreen.d : toScreen.a;
    const Rect pixels = toScreen(view);
    const EdgeFade fade{isUpright, isUpright ? pixels.y : pixels.x,
                        isUpright ? pixels.top() : pixels.right(),
                        std::min(widest, isUpright ? below : left) * scale,
                        std::min(widest, isUpright ? above : right) * scale};
    Shade faded = inherited;
    faded.material = canvas.materialUnder(inherited.material, fade.material());
    Node::drawAll(canvas, toScreen, faded);

    const Point middle = view.middle();
    constexpr float inwards = signSize.height / 2;
    const auto sign = [&](float hidden, Point place, float turn) {
      if (hidden > 0) drawSign(canvas, toScreen, inherited, hidden, place, turn);
    };
    sign(below, {middle.x, view.y + inwards}, 0);
    sign(left, {view.x + inwards, middle.y}, 90);
    sign(above, {middle.x, view.top() - inwards}, 180);
    sign(right, {view.right() - inwards, middle.y}, 270);
  }

 private:
  static constexpr Size signSize{44, 22};

  // The window in the content's own coordinates.
  Rect window() const {
    const Size size = parent()->contentSize();
    return {-position().x, -position().y, size.width, size.height};
  }
  // Less than this is only the space around the last row.
  static float hidden(float length) { return std::max(0.0f, length - 12); }

  void drawSign(Canvas& canvas, const Affine& toScreen, const Shade& inherited, float hidden,
                Point place, float turn) {
    if (!sign_) {
      sign_ = make<Sprite>();
      sign_->setStyle("more");
      sign_->setAnchor(centerAnchor);
      sign_->setContentSize(signSize);
    }
    sign_->setPosition(place);
    sign_->setRotation(turn);
    sign_->setOpacity(static_cast<uint8_t>(255 * std::min(1.0f, hidden / 12)));
    sign_->visit(canvas, toScreen, inherited);
  }

  Ref<Sprite> sign_;
};

}  // namespace

ScrollView::ScrollView(Size size, Direction direction)
    : ClipNode(size), direction_(direction), content_(make<Content>()) {
  ClipNode::addChild(content_);
  touch().setFollowsChildren(true);
  touch().setOwn([this](Touch& touch) { touched(touch); });
  constexpr float step = 90;
  touch().setWheel([this](float steps) { dragTo(nearestInside(scrolled_ - steps * step), 0.1); });
  setScrolled(0);
}

void ScrollView::setDirection(Direction direction) {
  direction_ = direction;
  update();
}

void ScrollView::setContentSize(Size size) {
  ClipNode::setContentSize(size);
  setScrolled(nearestInside(scrolled_));
}

void ScrollView::addChild(Ref<Node> child, int z, int tag) {
  content_->addChild(std::move(child), z, tag);
}

void ScrollView::setLength(float length) {
  length_ = length;
  setScrolled(isDragged_ || movement_.running() ? scrolled_ : nearestInside(scrolled_));
}

float ScrollView::lastPosition() const { return std::max(0.0f, length_ - along(contentSize())); }

float ScrollView::nearestInside(float position) const {
  return std::clamp(position, 0.0f, lastPosition());
}

void ScrollView::setScrolled(float position) {
  const bool isMoved = position != std::exchange(scrolled_, position);
  update();
  if (isMoved) scrollListener_();
}

void ScrollView::setAlignsAtEnd(bool aligns) {
  alignsAtEnd_ = aligns;
  update();
}

void ScrollView::update() {
  const Size view = contentSize();
  const float shift = alignsAtEnd_ ? std::max(0.0f, along(view) - length_) : 0;
  if (direction_ == Direction::Vertical) {
    content_->setContentSize({view.width, length_});
    content_->setPosition(0, view.height - length_ + scrolled_ - shift);
  } else {
    content_->setContentSize({length_, view.height});
    content_->setPosition(shift - scrolled_, 0);
  }
}

void ScrollView::onExit() {
  ClipNode::onExit();
  if (movement_.running()) scrollTo(scrolled_);
}

void ScrollView::move(Movement movement) {
  stop();
  movement_ = eachFrame([this, movement = std::move(movement)](double seconds) {
    if (!movement(seconds)) stop();
  });
}

void ScrollView::dragTo(float position, double seconds) {
  scrollTo(position, seconds);
  isWhereDragged_ = true;
}

void ScrollView::scrollTo(float position, double seconds) {
  stop();
  isWhereDragged_ = false;
  speed_ = 0;
  const float to = nearestInside(position);
  if (seconds <= 0) return setScrolled(to);
  const float from = scrolled_;
  double passed = 0;
  move([=, this](double elapsed) mutable {
    passed += elapsed;
    const double left = std::max(0.0, 1 - passed / seconds);
    setScrolled(to + (from - to) * static_cast<float>(left * left * left));
    return left > 0;
  });
}

// How far the touch has moved along the content, in this view's own units.
float ScrollView::way(const Touch& touch) const {
  const Point now = fromWorld(touch.point), before = fromWorld(touch.previous);
  return direction_ == Direction::Vertical ? now.y - before.y : before.x - now.x;
}

void ScrollView::touched(Touch& touch) {
  switch (touch.phase) {
    case Touch::Phase::Began:
      if (movement_.running() && std::abs(speed_) > speedOfNoTap) touch.takeOver();
      stop();
      speed_ = 0;
      reach_ = 0;
      isDragged_ = false;
      return;
    case Touch::Phase::Moved:
      reach_ = direction_ == Direction::Vertical ? touch.reach.y : touch.reach.x;
      if (isDragged_) return drag(touch);
      if (reach_ < dragThreshold_) return;
      isDragged_ = true;
      touch.takeOver();
      traces_ = {{clock().seconds(), scrolled_}};
      return move([this](double) {
        const double now = clock().seconds();
        traces_.push_back({now, scrolled_});
        while (now - traces_[1].time >= memory) traces_.erase(traces_.begin());
        return true;
      });
    case Touch::Phase::Ended:
    case Touch::Phase::Cancelled:
      return letGo();
  }
}

void ScrollView::drag(const Touch& touch) {
  const float way = this->way(touch);
  float position = scrolled_ + way;
  if (!bounces_) position = nearestInside(position);
  if (position != nearestInside(position)) position = scrolled_ + way * resistance;
  setScrolled(position);
  isWhereDragged_ = true;
}

float ScrollView::speedOfFinger() const {
  const double time = clock().seconds() - traces_.front().time;
  return static_cast<float>((scrolled_ - traces_.front().position) / std::max(time, briefest));
}

void ScrollView::letGo() {
  stop();
  speed_ = std::exchange(isDragged_, false) ? speedOfFinger() : 0;
  if (speed_ == 0 && scrolled_ == nearestInside(scrolled_)) return;
  move([this](double seconds) {
    return scrolled_ == nearestInside(scrolled_) ? glide(seconds) : springBack(seconds);
  });
}

bool ScrollView::glide(double seconds) {
  const double kept = std::exp(-friction * seconds);
  const float position = scrolled_ + static_cast<float>(speed_ * (1 - kept) / friction);
  const float end = nearestInside(position);
  if (position != end) {
    // The glide ends at the edge, and springs back for the rest of the frame, however long that is.
    const double left = 1 - friction * (end - scrolled_) / speed_;
    speed_ *= static_cast<float>(left);
    setScrolled(end);
    return bounces_ && springBack(seconds + std::log(left) / friction);
  }
  speed_ *= static_cast<float>(kept);
  setScrolled(position);
  return std::abs(speed_) > slowest;
}

// Comes to rest at the end without swinging.
bool ScrollView::springBack(double seconds) {
  const float end = nearestInside(scrolled_);
  const double away = scrolled_ - end, push = speed_ + pull * away;
  const double kept = std::exp(-pull * seconds), left = (away + push * seconds) * kept;
  speed_ = static_cast<float>(push * kept - pull * left);
  const bool isHome = std::abs(left) < 0.5 && std::abs(speed_) < slowest;
  setScrolled(isHome ? end : end + static_cast<float>(left));
  return !isHome;
}

static const LayoutKind scrollKind("scroll", [] { return make<ScrollView>(); },
                                   {{"length", &ScrollView::setLength},
                                    {"horizontal", [](ScrollView& view) {
                                       view.setDirection(Direction::Horizontal);
                                     }}});

}  // namespace engine
