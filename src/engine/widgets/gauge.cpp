#include "engine/widgets/gauge.h"

#include <array>
#include <cmath>
#include <numbers>

#include "engine/scene/layout_kind.h"

namespace engine {
namespace {

// A bar that is stretched keeps its round ends, which are half as long as it is high.
class LongBar {
 public:
  LongBar(Size bar, Size picture)
      : length_(bar.width),
        end_(bar.height / 2),
        pixels_(picture.width),
        scale_(picture.height / bar.height) {}

  // Where the filled part begins, where its round ends meet the middle, and where it stops.
  std::array<float, 4> stops(Rect part, float from, float filled) const {
    const float first = part.x / scale_, last = length_ - (pixels_ - part.right()) / scale_;
    const float begin = std::clamp(from, first, last),
                stop = std::clamp(from + filled, first, last);
    return {begin, std::clamp(end_, begin, stop), std::clamp(length_ - end_, begin, stop), stop};
  }
  float inPicture(float x) const {
    if (x <= end_) return x * scale_;
    if (x >= length_ - end_) return pixels_ - (length_ - x) * scale_;
    const float endPixels = end_ * scale_;
    return std::lerp(endPixels, pixels_ - endPixels, (x - end_) / (length_ - 2 * end_));
  }

 private:
  float length_, end_;    // in units
  float pixels_, scale_;  // of the picture: its length, and how many there are to a unit
};

}  // namespace

// Both return the outline of what is filled, in pixels of the picture.

std::vector<Point> Gauge::filledBar() const {
  Rect part = trimmed();
  Size whole = shown().size;
  float share = percent_ / 100;
  Rect filled{0, 0, whole.width, whole.height};
  if (fill_ == Fill::FromLeft || fill_ == Fill::FromRight) {
    filled.width *= share;
    if (fill_ == Fill::FromRight) filled.x = whole.width - filled.width;
  } else {
    filled.height *= share;
    if (fill_ == Fill::FromTop) filled.y = whole.height - filled.height;
  }
  part = part.within(filled);
  return {
      {part.x, part.y}, {part.right(), part.y}, {part.right(), part.top()}, {part.x, part.top()}};
}

std::vector<Point> Gauge::filledRing() const {
  Rect part = trimmed();
  Size whole = shown().size;
  Point middle{whole.width / 2, whole.height / 2};
  // Where a hand that points in a direction leaves the picture.
  auto edge = [&](float angle) {
    Point hand{std::sin(angle), std::cos(angle)};
    float x = hand.x > 0 ? part.right() - middle.x : middle.x - part.x;
    float y = hand.y > 0 ? part.top() - middle.y : middle.y - part.y;
    float length =
        std::min(x / std::max(std::abs(hand.x), 1e-6f), y / std::max(std::abs(hand.y), 1e-6f));
    return middle + hand * length;
  };
  float end = percent_ / 100 * 2 * std::numbers::pi_v<float>;
  std::vector<Point> outline{middle, edge(0)};
  for (Point corner : {Point{part.right(), part.top()}, Point{part.right(), part.y},
                       Point{part.x, part.y}, Point{part.x, part.top()}}) {
    float angle = std::atan2(corner.x - middle.x, corner.y - middle.y);
    if (angle < 0) angle += 2 * std::numbers::pi_v<float>;
    if (angle < end) outline.push_back(corner);
  }
  outline.push_back(edge(end));
  return outline;
}

bool Gauge::isLong() const {
  const Size size = contentSize(), whole = shown().size;
  const bool isAcross = fill_ == Fill::FromLeft || fill_ == Fill::FromRight;
  return isAcross && size.width > size.height && whole.width > whole.height;
}

void Gauge::drawPicture(Canvas& canvas, const Affine& toScreen, Color color) {
  if (percent_ <= 0) return;
  if (isLong()) return drawLongBar(canvas, toScreen, color);
  if (percent_ >= 100) return Sprite::drawPicture(canvas, toScreen, color);
  std::vector<Vertex> corners;
  for (Point point : fill_ == Fill::Ring ? filledRing() : filledBar()) {
    corners.push_back(corner(point, color));
  }
  std::vector<uint16_t> fan;
  for (uint16_t i = 2; i < corners.size(); ++i) {
    const uint16_t before = i - 1;
    fan.insert(fan.end(), {0, before, i});
  }
  canvas.triangles(shown().texture, corners, fan, toScreen, blend());
}

void Gauge::drawLongBar(Canvas& canvas, const Affine& toScreen, Color color) {
  const float length = contentSize().width, filled = length * percent_ / 100;
  const float from = fill_ == Fill::FromLeft ? 0 : length - filled;
  const LongBar bar(contentSize(), shown().size);
  const Rect part = trimmed();
  std::vector<Vertex> corners;
  for (float x : bar.stops(part, from, filled)) {
    for (float y : {part.y, part.top()}) {
      corners.push_back(corner({bar.inPicture(x), y}, color));
      corners.back().at.x = flippedX() ? length - x : x;
    }
  }
  // An end, the middle, and the other end.
  constexpr uint16_t strip[] = {0, 1, 2, 1, 2, 3, 2, 3, 4, 3, 4, 5, 4, 5, 6, 5, 6, 7};
  canvas.triangles(shown().texture, corners, strip, toScreen, blend());
}

static std::vector<std::string_view> layoutWords(Gauge::Fill) {
  return {"from_left", "from_right", "from_bottom", "from_top", "ring"};
}

static Ref<Gauge> makeGauge(const std::string& path) {
  Ref<Gauge> gauge = make<Gauge>(path);
  gauge->setAnchor(0.5f, 0.5f);
  return gauge;
}

static const LayoutKind gaugeKind("gauge", makeGauge,
                                  {{"fill", &Gauge::setFill}, {"percent", &Gauge::setPercent}});

}  // namespace engine
