#pragma once

#include <vector>

#include "engine/graphics/canvas.h"
#include "engine/scene/node.h"

namespace engine {

// A rectangle of one colour. Its opacity is the colour's.
class ColorLayer : public Node {
 public:
  ColorLayer(Color color, Size size);

 protected:
  void draw(Canvas& canvas, const Affine& toScreen, const Shade& shade) override;
};

// A rectangle whose colour changes along a direction, from top to bottom when none is given.
class GradientLayer : public Node {
 public:
  GradientLayer(Color start, Color end, Size size, Point direction = {0, -1});

 protected:
  void draw(Canvas& canvas, const Affine& toScreen, const Shade& shade) override;

 private:
  Color start_, end_;
  Point direction_;
};

// Lines and filled shapes with soft edges, in the order in which they were added.
class DrawNode : public Node {
 public:
  struct Corner {
    Point at;
    Color color;
  };
  void addLine(Point from, Point to, float width, Color color);
  // Through all corners and back to the first.
  void addOutline(const std::vector<Point>& corners, float width, Color color);
  // A band around a closed line, shaded from its inner to its outer edge: a glow, or the dark
  // around a light. Each edge lies `distance` outside the line.
  struct Edge {
    float distance;
    Color color;
  };
  void addGlow(const std::vector<Point>& corners, Edge inner, Edge outer);
  // A convex shape.
  void addPolygon(const std::vector<Point>& corners, Color color);
  // Shaded from the middle to each corner. A straight line from the middle to a corner must lie
  // inside the shape.
  void addPolygon(const Corner& middle, const std::vector<Corner>& corners);
  void addCircle(Point middle, float radius, Color color);
  void removeAll();
  void setBlend(Blend blend) { blend_ = blend; }

 protected:
  void draw(Canvas& canvas, const Affine& toScreen, const Shade& shade) override;

 private:
  // A corner, and where it moves for each pixel of the screen: that makes the soft edges.
  struct SoftCorner {
    Point at, outwards;
    Color color;
  };
  void addBands(size_t first, size_t count, size_t rows);

  std::vector<SoftCorner> corners_;
  std::vector<uint16_t> indices_;
  std::vector<Vertex> vertices_;  // as they were last drawn
  Blend blend_ = Blend::Normal;
};

}  // namespace engine
