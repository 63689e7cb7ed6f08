#include "engine/scene/shapes.h"

#include <algorithm>
#include <cmath>
#include <numbers>

#include "engine/scene/layout_kind.h"

namespace engine {
namespace {

Color blended(Color from, Color to, float share) {
  auto part = [&](int a, int b) {
    return static_cast<uint8_t>(
        std::lround(static_cast<float>(a) + static_cast<float>(b - a) * share));
  };
  return {part(from.r, to.r), part(from.g, to.g), part(from.b, to.b), part(from.a, to.a)};
}

Color clear(Color color) { return {color.r, color.g, color.b, 0}; }

Point unit(Point direction) {
  float length = direction.length();
  return length > 0 ? direction * (1 / length) : Point();
}

// For each corner of a closed line, where it moves when both its sides move outwards by 1.
std::vector<Point> outwards(const std::vector<Point>& corners) {
  size_t count = corners.size();
  float area = 0;
  std::vector<Point> sides(count);  // the outward normal of the side that begins at each corner
  for (size_t i = 0; i < count; ++i) {
    Point from = corners[i], to = corners[(i + 1) % count], along = unit(to - from);
    area += from.x * to.y - to.x * from.y;
    sides[i] = {along.y, -along.x};
  }
  std::vector<Point> result(count);
  for (size_t i = 0; i < count; ++i) {
    Point before = sides[(i + count - 1) % count], after = sides[i];
    float turn = before.x * after.x + before.y * after.y;
    // A sharp corner would move out far.
    result[i] = (before + after) * ((area < 0 ? -1.f : 1.f) / std::max(1 + turn, 0.25f));
  }
  return result;
}

std::vector<Point> circle(Point middle, float radius) {
  auto count = static_cast<size_t>(std::clamp(radius, 16.f, 96.f));
  std::vector<Point> corners(count);
  for (size_t i = 0; i < count; ++i) {
    float angle = 2 * std::numbers::pi_v<float> * static_cast<float>(i) / static_cast<float>(count);
    corners[i] = middle + Point{std::cos(angle), std::sin(angle)} * radius;
  }
  return corners;
}

}  // namespace

ColorLayer::ColorLayer(Color color, Size size) {
  setColor(color);
  setOpacity(color.a);
  setContentSize(size);
}

void ColorLayer::draw(Canvas& canvas, const Affine& toScreen, const Shade& shade) {
  canvas.picture({}, {}, toScreen, {0, 0, contentSize().width, contentSize().height}, shade.color);
}

GradientLayer::GradientLayer(Color start, Color end, Size size, Point direction)
    : start_(start), end_(end), direction_(direction) {
  setContentSize(size);
}

void GradientLayer::draw(Canvas& canvas, const Affine& toScreen, const Shade& shade) {
  // How far along the direction each corner lies, from 0 to 1.
  float length = std::abs(direction_.x) + std::abs(direction_.y);
  auto corner = [&](float x, float y) {
    float along = ((x - 0.5f) * direction_.x + (y - 0.5f) * direction_.y) / length + 0.5f;
    return Vertex{{x * contentSize().width, y * contentSize().height},
                  {},
                  blended(start_, end_, along) * shade.color};
  };
  Vertex corners[] = {corner(0, 0), corner(1, 0), corner(0, 1), corner(1, 1)};
  constexpr uint16_t indices[] = {0, 1, 2, 2, 1, 3};
  canvas.triangles({}, corners, indices, toScreen);
}

void DrawNode::addLine(Point from, Point to, float width, Color color) {
  Point along = unit(to - from);
  Point aside = Point{-along.y, along.x} * (width / 2);
  addPolygon({from - aside, to - aside, to + aside, from + aside}, color);
}

// Joins the last corners to closed bands: `rows` corners stand side by side at each of `count`
// places around the shape.
void DrawNode::addBands(size_t first, size_t count, size_t rows) {
  for (size_t i = 0; i < count; ++i) {
    size_t here = first + i * rows, next = first + (i + 1) % count * rows;
    for (size_t row = 0; row + 1 < rows; ++row) {
      for (size_t index : {here, here + 1, next, next, here + 1, next + 1}) {
        indices_.push_back(static_cast<uint16_t>(index + row));
      }
    }
  }
}

void DrawNode::addOutline(const std::vector<Point>& corners, float width, Color color) {
  std::vector<Point> out = outwards(corners);
  size_t first = corners_.size();
  for (size_t i = 0; i < corners.size(); ++i) {
    Point half = out[i] * (width / 2), soft = out[i] * 0.5f;
    corners_.push_back({corners[i] + half, soft, clear(color)});
    corners_.push_back({corners[i] + half, soft * -1, color});
    corners_.push_back({corners[i] - half, soft, color});
    corners_.push_back({corners[i] - half, soft * -1, clear(color)});
  }
  addBands(first, corners.size(), 4);
}

void DrawNode::addGlow(const std::vector<Point>& corners, Edge inner, Edge outer) {
  std::vector<Point> out = outwards(corners);
  size_t first = corners_.size();
  for (size_t i = 0; i < corners.size(); ++i) {
    for (const Edge& edge : {inner, outer}) {
      corners_.push_back({corners[i] + out[i] * edge.distance, {}, edge.color});
    }
  }
  addBands(first, corners.size(), 2);
}

void DrawNode::addPolygon(const std::vector<Point>& corners, Color color) {
  Corner middle{{}, color};
  std::vector<Corner> colored;
  for (Point corner : corners) {
    middle.at = middle.at + corner * (1 / static_cast<float>(corners.size()));
    colored.push_back({corner, color});
  }
  addPolygon(middle, colored);
}

void DrawNode::addPolygon(const Corner& middle, const std::vector<Corner>& corners) {
  std::vector<Point> places;
  for (const Corner& corner : corners) places.push_back(corner.at);
  std::vector<Point> out = outwards(places);
  size_t center = corners_.size(), first = center + 1;
  corners_.push_back({middle.at, {}, middle.color});
  for (size_t i = 0; i < corners.size(); ++i) {
    corners_.push_back({corners[i].at, out[i] * 0.5f, clear(corners[i].color)});
    corners_.push_back({corners[i].at, out[i] * -0.5f, corners[i].color});
    size_t next = first + (i + 1) % corners.size() * 2;
    for (size_t index : {center, first + i * 2 + 1, next + 1}) {
      indices_.push_back(static_cast<uint16_t>(index));
    }
  }
  addBands(first, corners.size(), 2);
}

void DrawNode::addCircle(Point middle, float radius, Color color) {
  addPolygon(circle(middle, radius), color);
}

void DrawNode::removeAll() {
  corners_.clear();
  indices_.clear();
}

void DrawNode::draw(Canvas& canvas, const Affine& toScreen, const Shade& shade) {
  float pixel = 1 / std::max(std::hypot(toScreen.a, toScreen.b), 0.001f);
  vertices_.clear();
  for (const SoftCorner& corner : corners_) {
    vertices_.push_back({corner.at + corner.outwards * pixel, {}, corner.color * shade.color});
  }
  canvas.triangles({}, vertices_, indices_, toScreen, blend_);
}

static const LayoutKind colorKind("color", [] { return make<ColorLayer>(Color(), Size()); });

}  // namespace engine
