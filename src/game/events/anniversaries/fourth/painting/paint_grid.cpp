#include "game/events/anniversaries/fourth/painting/paint_grid.h"

#include <cmath>

#include "engine/scene/layout_kind.h"

namespace vyn {
namespace {

constexpr float cellSize = 15;
constexpr Color tints[] = {{255, 123, 119}, {135, 217, 244}, {80, 223, 157},
                           {255, 224, 204}, {255, 255, 255}, {54, 47, 44}};

const LayoutKind kind("paint_grid", [] { return make<PaintGrid>(); });

void choosePaint(LayoutHost& window, const std::string& eraser, int chosen) {
  constexpr float chosenX = 1200, x = 1222;
  for (int color = 1; color <= CellPicture::colors; ++color) {
    Node& swatch = *window.node("color" + std::to_string(color));
    swatch.setScale(color == chosen ? 1 : 0.75f);
    swatch.setPosition(color == chosen ? chosenX : x, swatch.position().y);
  }
  window.node(eraser)->setScale(chosen == 0 ? 1.25f : 1);
}

}  // namespace

PaintGrid::PaintGrid() : Sprite("windows/anniversary4th/painting/block.png") {
  setContentSize({cellSize * CellPicture::columns, cellSize * CellPicture::rows});
  touch().setOwn([this](const Touch& touch) { touched(touch); });
}

CellPicture::Cell PaintGrid::cellAt(Point world) const {
  const Point own = fromWorld(world);
  return {static_cast<int>(std::floor(own.x / cellSize)) + 1,
          CellPicture::rows - static_cast<int>(std::floor(own.y / cellSize))};
}

// A cell is smaller than a fingertip, which rolls a little as it lifts. So what counts is the cell
// in which the finger came down.
void PaintGrid::touched(const Touch& touch) {
  if (touch.phase != Touch::Phase::Ended) return;
  const CellPicture::Cell cell = cellAt(touch.start);
  const float way = (fromWorld(touch.point) - fromWorld(touch.start)).length();
  if (cell.isInside() && way <= cellSize) tapped_(cell);
}

void PaintGrid::drawPicture(Canvas& canvas, const Affine& toScreen, Color color) {
  for (int column = 1; column <= CellPicture::columns; ++column) {
    for (int row = 1; row <= CellPicture::rows; ++row) {
      const int painted = picture_[{column, row}];
      if (painted == 0) continue;
      const Rect place{cellSize * static_cast<float>(column - 1),
                       cellSize * static_cast<float>(CellPicture::rows - row), cellSize, cellSize};
      canvas.picture(shown().texture, shown().area, toScreen, place, tints[painted - 1] * color);
    }
  }
}

void addPalette(LayoutHost& window, const std::string& eraser,
                std::function<void(int color)> chosen) {
  for (int color = 0; color <= CellPicture::colors; ++color) {
    const std::string name = color == 0 ? eraser : "color" + std::to_string(color);
    window.onTap(name,
                 [&window, eraser, chosen, color] {
                   choosePaint(window, eraser, color);
                   chosen(color);
                 },
                 {.scale = PressScale()});
  }
  choosePaint(window, eraser, 1);
  chosen(1);
}

}  // namespace vyn
