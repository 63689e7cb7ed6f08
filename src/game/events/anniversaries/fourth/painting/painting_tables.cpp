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

}  // namespace vyn
