#include "game/events/anniversaries/fourth/painting/painting_tables.h"

namespace vyn {

FourthAnniPaintingTable::FourthAnniPaintingTable() {
  for (int picture = 1; picture <= pictures; ++picture) sheets_.emplace_back(picture);
}

CellPicture FourthAnniPaintingTable::picture(int number) const {
  CellPicture picture;
  int column = 0;
  for (int id : getIdsByMapId(number)) {
    ++column;
    int row = 0;
    for (int color : getData(number, id)) picture.paint({column, ++row}, color);
  }
  return picture;
}

void paintCells(Value& board, const std::vector<CellPicture::Cell>& cells) {
  const int stage = board["stage"].toInt(1);
  CellPicture painted = CellPicture::ofMasks(board["map"]);
  for (const CellPicture::Cell& cell : cells) painted.paint(cell, 1);
  if (painted.countPainted() < tables::fourthAnniPaintingTable->picture(stage).countPainted()) {
    board.set("map", painted.asMasks());
    return;
  }
  const bool wasLast = stage == FourthAnniPaintingTable::pictures;
  board.set("stage", stage + 1)
      .set("map", wasLast ? CellPicture().asMap() : CellPicture().asMasks());
}

}  // namespace vyn
