#include "base/pictures/radar_chart.h"

#include <cmath>
#include <numbers>

#include "base/look_up.h"
#include "engine/scene/shapes.h"

namespace vyn {

void drawCyclicPolygonWithColor(Node& node, const RadarChart& chart) {
  node.removeAllChildren();
  const auto count = static_cast<int>(chart.values.size());
  std::vector<DrawNode::Corner> corners;
  std::vector<Point> outline;
  for (int i = 0; i < count; ++i) {
    const double angle = std::numbers::pi * (2.0 / 3 + 2.0 * i / count);
    const double reach = nth(chart.values, i + 1) * chart.radius / chart.valueLimit;
    const Point at = chart.center + Point{static_cast<float>(std::cos(angle) * reach),
                                          static_cast<float>(std::sin(angle) * reach)};
    corners.push_back({at, nth(chart.colors, i + 1)});
    outline.push_back(at);
  }
  DrawNode& drawing = node.add(make<DrawNode>());
  drawing.addPolygon({chart.center, chart.centerColor}, corners);
  drawing.addOutline(outline, 2, {255, 247, 206, 255});
}

void drawColorPentagon(Node& node, const Pentagon& pentagon) {
  const Color yellow{255, 244, 125, static_cast<uint8_t>(pentagon.alpha * 255 + 0.5f)};
  drawCyclicPolygonWithColor(node, {.values = pentagon.values,
                                    .colors = std::vector(pentagon.values.size(), yellow),
                                    .centerColor = yellow,
                                    .center = pentagon.center,
                                    .radius = pentagon.radius});
}

}  // namespace vyn
