#include "engine/widgets/gauge.h"

#include <numbers>

#include "engine/scene/layout_kind.h"

namespace engine {

// Both answer the outline of what is filled, in pixels of the picture.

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

void Gauge::drawPicture(Canvas& canvas, const Affine& toScreen, Color color) {
  if (percent_ <= 0) return;
  const Size size = contentSize(), whole = shown().size;
  const bool isAcross = fill_ == Fill::FromLeft || fill_ == Fill::FromRight;
  std::vector<Vertex> corners;
  std::vector<uint16_t> indices;
  // A bar that is stretched keeps its round ends, which are half as long as it is high.
  if (isAcross && size.width > size.height && whole.width > whole.height) {
    const Rect part = trimmed();
    const float scale = size.height / whole.height, end = size.height / 2;
    const auto inPicture = [&](float x) {
      if (x <= end) return x / scale;
      if (x >= size.width - end) return whole.width - (size.width - x) / scale;
      const float pixels = whole.height / 2;
      return pixels + (x - end) / (size.width - 2 * end) * (whole.width - 2 * pixels);
    };
    float from = part.x * scale, to = size.width - (whole.width - part.right()) * scale;
    const float filled = size.width * percent_ / 100;
    if (fill_ == Fill::FromLeft) to = std::min(to, filled);
    if (fill_ == Fill::FromRight) from = std::max(from, size.width - filled);
    if (from >= to) return;
    for (const float stop : {from, end, size.width - end, to}) {
      const float x = std::clamp(stop, from, to);
      for (const float y : {part.y, part.top()}) {
        corners.push_back(corner({inPicture(x), y}, color));
        corners.back().at.x = flippedX() ? size.width - x : x;
      }
    }
    for (uint16_t i = 0; i < 6; ++i) {
      indices.insert(indices.end(),
                     {i, static_cast<uint16_t>(i + 1), static_cast<uint16_t>(i + 2)});
    }
    return canvas.triangles(shown().texture, corners, indices, toScreen, blend());
  }
  if (percent_ >= 100) return Sprite::drawPicture(canvas, toScreen, color);
  for (Point point : fill_ == Fill::Ring ? filledRing() : filledBar()) {
    corners.push_back(corner(point, color));
  }
  for (uint16_t i = 2; i < corners.size(); ++i) {
    indices.insert(indices.end(), {0, static_cast<uint16_t>(i - 1), i});
  }
  canvas.triangles(shown().texture, corners, indices, toScreen, blend());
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
