#pragma once

#include <array>
#include <vector>

#include "engine/core/value.h"

namespace vyn {
using engine::Value;

// A picture of the painting board: 48 columns and 30 rows, both counted from 1, the first row on
// top. A cell has one of six colours, or is empty.
class CellPicture {
 public:
  static constexpr int columns = 48, rows = 30, colors = 6;
  struct Cell {
    int column, row;
    bool isInside() const;
  };

  int operator[](Cell cell) const;   // 1 to 6; 0 for an empty cell, and beyond the edge
  void paint(Cell cell, int color);  // any other colour empties it
  int count(int color) const;
  int countPainted() const { return columns * rows - count(0); }
  friend bool operator==(const CellPicture&, const CellPicture&) = default;

  // A drawing as the server keeps it and visits show it: for each column a text, "0|3|0|...". It
  // may come from anybody, so what doesn't fit is left out.
  static CellPicture ofMap(const Value& map);
  Value asMap() const;

  // How far a picture has come: for each column a number whose bits are the painted cells, with the
  // last row as the lowest bit. Such cells have the colour 1.
  static CellPicture ofMasks(const Value& masks);
  Value asMasks() const;

 private:
  std::array<std::array<uint8_t, rows>, columns> colors_{};  // column first
};

// The cells that one tap paints: those that should have the tapped one's colour and touch each
// other, also at corners, the nearest first and no more than `max`. They count as painted at once.
std::vector<CellPicture::Cell> fillFrom(CellPicture::Cell tapped, int max,
                                        const CellPicture& wanted, CellPicture& painted);

}  // namespace vyn
