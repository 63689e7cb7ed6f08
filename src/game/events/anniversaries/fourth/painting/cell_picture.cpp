#include "game/events/anniversaries/fourth/painting/cell_picture.h"

#include <algorithm>

#include "base/text/text.h"

namespace vyn {

bool CellPicture::Cell::isInside() const {
  return column >= 1 && column <= columns && row >= 1 && row <= rows;
}

int CellPicture::operator[](Cell cell) const {
  if (!cell.isInside()) return 0;
  return colors_[static_cast<size_t>(cell.column - 1)][static_cast<size_t>(cell.row - 1)];
}

void CellPicture::paint(Cell cell, int color) {
  if (!cell.isInside()) return;
  colors_[static_cast<size_t>(cell.column - 1)][static_cast<size_t>(cell.row - 1)] =
      static_cast<uint8_t>(color >= 1 && color <= colors ? color : 0);
}

int CellPicture::count(int color) const {
  ptrdiff_t found = 0;
  for (const auto& column : colors_) found += std::ranges::count(column, color);
  return static_cast<int>(found);
}

CellPicture CellPicture::ofMap(const Value& map) {
  CellPicture picture;
  for (int column = 1; column <= columns; ++column) {
    int row = 0;
    for (int color : splitToNumber<int>(map[static_cast<size_t>(column - 1)].text(), '|')) {
      picture.paint({column, ++row}, color);
    }
  }
  return picture;
}

Value CellPicture::asMap() const {
  Value map = Value::list();
  for (const auto& column : colors_) {
    std::string text;
    for (int color : column) text += (text.empty() ? "" : "|") + std::to_string(color);
    map.add(text);
  }
  return map;
}

CellPicture CellPicture::ofMasks(const Value& masks) {
  CellPicture picture;
  for (int column = 1; column <= columns; ++column) {
    int64_t bits = masks[static_cast<size_t>(column - 1)].integer();
    for (int row = rows; row >= 1; --row, bits /= 2) picture.paint({column, row}, bits % 2 != 0);
  }
  return picture;
}

Value CellPicture::asMasks() const {
  Value masks = Value::list();
  for (const auto& column : colors_) {
    int64_t bits = 0;
    for (int color : column) bits = 2 * bits + (color != 0);
    masks.add(bits);
  }
  return masks;
}

std::vector<CellPicture::Cell> fillFrom(CellPicture::Cell tapped, int max,
                                        const CellPicture& wanted, CellPicture& painted) {
  std::vector<CellPicture::Cell> cells{tapped};
  painted.paint(tapped, 1);
  const auto isFull = [&] { return std::ssize(cells) >= max; };
  for (size_t next = 0; next < cells.size() && !isFull(); ++next) {
    const CellPicture::Cell from = cells[next];
    for (int i = 0; i < 9 && !isFull(); ++i) {
      const CellPicture::Cell cell{from.column + i / 3 - 1, from.row + i % 3 - 1};
      if (!cell.isInside() || painted[cell] != 0 || wanted[cell] != wanted[tapped]) continue;
      painted.paint(cell, 1);
      cells.push_back(cell);
    }
  }
  return cells;
}

}  // namespace vyn
