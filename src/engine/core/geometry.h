#pragma once

#include <algorithm>
#include <cmath>
#include <cstdint>
#include <cstring>

// Plain values of the plane. The origin is bottom left and y points up.
namespace engine {

struct Point {
  float x = 0, y = 0;
  friend Point operator+(Point a, Point b) { return {a.x + b.x, a.y + b.y}; }
  friend Point operator-(Point a, Point b) { return {a.x - b.x, a.y - b.y}; }
  friend Point operator*(Point a, float by) { return {a.x * by, a.y * by}; }
  friend bool operator==(const Point&, const Point&) = default;
  float length() const { return std::hypot(x, y); }
};

inline constexpr Point centerAnchor{0.5f, 0.5f};

struct Size {
  float width = 0, height = 0;
  friend Size operator*(Size a, float by) { return {a.width * by, a.height * by}; }
  friend bool operator==(const Size&, const Size&) = default;
};

struct Rect {
  float x = 0, y = 0, width = 0, height = 0;
  float right() const { return x + width; }
  float top() const { return y + height; }
  Point middle() const { return {x + width / 2, y + height / 2}; }
  bool empty() const { return width <= 0 || height <= 0; }
  bool contains(Point p) const { return p.x >= x && p.x <= right() && p.y >= y && p.y <= top(); }
  bool touches(const Rect& o) const {
    return x <= o.right() && o.x <= right() && y <= o.top() && o.y <= top();
  }
  // What both cover; empty when that is nothing.
  Rect within(const Rect& o) const {
    float left = std::max(x, o.x), bottom = std::max(y, o.y);
    return {left, bottom, std::max(std::min(right(), o.right()) - left, 0.f),
            std::max(std::min(top(), o.top()) - bottom, 0.f)};
  }
  // The smallest rectangle around both; an empty one counts for nothing.
  Rect with(const Rect& o) const {
    if (empty()) return o;
    if (o.empty()) return *this;
    float left = std::min(x, o.x), bottom = std::min(y, o.y);
    return {left, bottom, std::max(right(), o.right()) - left, std::max(top(), o.top()) - bottom};
  }
  friend bool operator==(const Rect&, const Rect&) = default;
};

struct Color {
  uint8_t r = 255, g = 255, b = 255, a = 255;
  friend bool operator==(Color a, Color b) { return std::memcmp(&a, &b, sizeof(Color)) == 0; }
  // White changes nothing.
  friend Color operator*(Color a, Color b) {
    auto times = [](int x, int y) { return static_cast<uint8_t>((x * y + 127) / 255); };
    return {times(a.r, b.r), times(a.g, b.g), times(a.b, b.b), times(a.a, b.a)};
  }
};

// Moves, turns and stretches points: x' = a x + c y + tx, y' = b x + d y + ty.
struct Affine {
  float a = 1, b = 0, c = 0, d = 1, tx = 0, ty = 0;

  Point operator()(Point p) const { return {a * p.x + c * p.y + tx, b * p.x + d * p.y + ty}; }
  friend bool operator==(const Affine&, const Affine&) = default;
  // First `inner`, then this.
  Affine operator*(const Affine& inner) const {
    return {a * inner.a + c * inner.b,        b * inner.a + d * inner.b,
            a * inner.c + c * inner.d,        b * inner.c + d * inner.d,
            a * inner.tx + c * inner.ty + tx, b * inner.tx + d * inner.ty + ty};
  }
  // The way back. For one that squeezes everything to nothing, which can't be undone, it returns
  // the identity.
  Affine inverse() const {
    float area = a * d - b * c;
    if (area == 0) return {};
    return {d / area,
            -b / area,
            -c / area,
            a / area,
            (c * ty - d * tx) / area,
            (b * tx - a * ty) / area};
  }
  // The upright rectangle around what `r` becomes.
  Rect operator()(const Rect& r) const {
    Point p[] = {(*this)(Point{r.x, r.y}), (*this)(Point{r.right(), r.y}),
                 (*this)(Point{r.x, r.top()}), (*this)(Point{r.right(), r.top()})};
    float left = std::min({p[0].x, p[1].x, p[2].x, p[3].x});
    float bottom = std::min({p[0].y, p[1].y, p[2].y, p[3].y});
    return {left, bottom, std::max({p[0].x, p[1].x, p[2].x, p[3].x}) - left,
            std::max({p[0].y, p[1].y, p[2].y, p[3].y}) - bottom};
  }
};

}  // namespace engine
