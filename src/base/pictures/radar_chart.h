#pragma once

#include <vector>

#include "base/vyn.h"

namespace vyn {

// How good a hero is at several things, as one shape: the better, the farther its corner reaches.
// The first corner points up to the left, the others follow anticlockwise.
struct RadarChart {
  std::vector<double> values = {};
  std::vector<Color> colors = {};  // of each corner
  Color centerColor = {};
  Point center{120, 120};
  double valueLimit = 100;  // reaches as far as the radius
  float radius = 110;
};
// Takes the place of all that the node holds.
void drawCyclicPolygonWithColor(Node& node, const RadarChart& chart);

// The same in the game's own yellow.
struct Pentagon {
  std::vector<double> values = {};
  Point center{120, 120};
  float radius = 110;
  float alpha = 0.6f;
};
void drawColorPentagon(Node& node, const Pentagon& pentagon);

}  // namespace vyn
