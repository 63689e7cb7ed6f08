#pragma once

#include "base/windows/layout_host.h"
#include "engine/core/callback.h"
#include "engine/scene/sprite.h"
#include "game/events/anniversaries/fourth/painting/cell_picture.h"

namespace vyn {

// Shows the painted cells of a picture, in one piece, and reports which one was tapped. A layout
// that has room for it says "paint_grid blocks at 359,141".
class PaintGrid : public Sprite {
 public:
  PaintGrid();

  void show(const CellPicture& picture) { picture_ = picture; }
  // Calls back with the cell in which the finger came down, if it lifts no more than a cell away.
  void onCell(std::function<void(CellPicture::Cell cell)> tapped) {
    tapped_.set(*this, std::move(tapped));
  }

 protected:
  void drawPicture(Canvas& canvas, const Affine& toScreen, Color color) override;

 private:
  CellPicture::Cell cellAt(Point world) const;
  void touched(const Touch& touch);

  CellPicture picture_;
  Callback<CellPicture::Cell> tapped_;
};

// The paints beside a picture, "color1" to "color6", and an eraser, which is colour 0. The chosen
// one stands out; initially that is the first.
void addPalette(LayoutHost& window, const std::string& eraser,
                std::function<void(int color)> chosen);

}  // namespace vyn
