#include "game/modes/common/fog_grid.h"

#include <algorithm>
#include <climits>
#include <queue>
#include <tuple>

namespace vyn {

std::vector<GridCell> FogGrid::findRoad(GridCell start, GridCell target,
                                        const std::function<Passage(int)>& passage) const {
  if (!contains(start) || !contains(target)) return {};
  const int first = convertPositionToNum(start), goal = convertPositionToNum(target);
  if (passage(goal) == Passage::Excluded) return {};

  struct Visit {
    int cost = INT_MAX, from = 0;
    bool isClosed = false;
  };
  std::vector<Visit> visits(size() + 1);
  using Entry = std::tuple<int, int, int>;  // score, arrival, grid: equal scores keep their order
  std::priority_queue<Entry, std::vector<Entry>, std::greater<>> open;
  int arrivals = 0;
  visits[first].cost = 0;
  open.emplace(0, arrivals++, first);

  while (!open.empty() && !visits[goal].isClosed) {
    const int grid = std::get<2>(open.top());
    open.pop();
    if (std::exchange(visits[grid].isClosed, true)) continue;
    const auto [x, y] = convertNumToPosition(grid);
    for (const GridCell cell : {GridCell{x - 1, y}, {x + 1, y}, {x, y - 1}, {x, y + 1}}) {
      if (!contains(cell)) continue;
      const int next = convertPositionToNum(cell);
      if (visits[next].isClosed) continue;
      const Passage kind = passage(next);
      const int cost = visits[grid].cost + 1 + (kind == Passage::Blocked ? size() : 0);
      if (kind == Passage::Excluded || cost >= visits[next].cost) continue;
      visits[next] = {cost, grid};
      const int rest = std::abs(cell.x - target.x) + std::abs(cell.y - target.y);
      open.emplace(cost + rest, arrivals++, next);
    }
  }
  if (!visits[goal].isClosed) return {};

  std::vector<GridCell> road;
  for (int grid = goal; grid != first; grid = visits[grid].from) {
    if (passage(grid) == Passage::Blocked) {
      road.clear();
    } else {
      road.push_back(convertNumToPosition(grid));
    }
  }
  std::ranges::reverse(road);
  return road;
}

bool FogGrid::canReach(int from, int to, const std::function<Passage(int)>& passage) const {
  if (from == to) return contains(to);
  const GridCell target = convertNumToPosition(to);
  const std::vector<GridCell> road = findRoad(convertNumToPosition(from), target, passage);
  return !road.empty() && road.back() == target;
}

std::vector<int> FogGrid::visibleGrids(GridCell from, const std::function<bool(int)>& hides) const {
  std::vector<int> seen;
  const auto see = [&](int dx, int dy) {
    const GridCell cell{from.x + dx, from.y + dy};
    if (contains(cell)) seen.push_back(convertPositionToNum(cell));
    return contains(cell);
  };
  for (const auto& [dx, dy] : {std::pair{1, 0}, {-1, 0}, {0, 1}, {0, -1}}) {
    if (see(dx, dy) && !hides(seen.back())) see(2 * dx, 2 * dy);
  }
  for (const auto& [dx, dy] : {std::pair{1, 1}, {-1, -1}, {-1, 1}, {1, -1}}) see(dx, dy);
  return seen;
}

std::vector<int> changedGrids(const std::vector<int>& flags, const std::function<int(int)>& known) {
  std::vector<int> grids;
  for (int grid = 1; grid <= std::ssize(flags); ++grid) {
    if (flags[grid - 1] != known(grid)) grids.push_back(grid);
  }
  return grids;
}

}  // namespace vyn
