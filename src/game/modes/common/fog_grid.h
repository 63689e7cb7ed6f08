#pragma once

#include <cstdlib>
#include <functional>
#include <vector>

// A floor of square cells that is uncovered by walking it: where cells lie, what is seen from one,
// and the way from one to another. Clients and the server go by the same rules.
namespace vyn {

// Column and row, from 1 at the bottom left. 0, 0 is nowhere.
struct GridCell {
  int x = 0, y = 0;
  bool operator==(const GridCell&) const = default;
};

// The same cell, or one beside it.
inline bool isNeighBour(GridCell a, GridCell b) {
  return std::abs(a.x - b.x) + std::abs(a.y - b.y) <= 1;
}

enum class Passage {
  Free,
  Blocked,   // a way may lead to it, and ends before it
  Excluded,  // no way does
};

// Grid ids count from 1, row by row.
struct FogGrid {
  int columns, rows;

  constexpr int size() const { return columns * rows; }
  bool contains(GridCell c) const { return c.x >= 1 && c.x <= columns && c.y >= 1 && c.y <= rows; }
  bool contains(int grid) const { return grid >= 1 && grid <= size(); }
  int convertPositionToNum(GridCell cell) const { return (cell.y - 1) * columns + cell.x; }
  GridCell convertNumToPosition(int grid) const {
    return contains(grid) ? GridCell{(grid - 1) % columns + 1, (grid - 1) / columns + 1}
                          : GridCell{};
  }

  // The steps after `start`. It goes round what blocks if it can, and else ends before it.
  std::vector<GridCell> findRoad(GridCell start, GridCell target,
                                 const std::function<Passage(int grid)>& passage) const;
  bool canReach(int from, int to, const std::function<Passage(int grid)>& passage) const;
  // The eight cells around, and the second in each straight line unless the first hides it.
  std::vector<int> visibleGrids(GridCell from, const std::function<bool(int grid)>& hides) const;
};

// The grids, ascending, whose flag in `flags` isn't the `known` one.
std::vector<int> changedGrids(const std::vector<int>& flags,
                              const std::function<int(int grid)>& known);

}  // namespace vyn
