#include "game/campus/dormitory/room/room_geometry.h"

namespace vyn {

Point getPiexlPosition(RoomCoord coord, int panel) {
  const auto x = static_cast<float>(coord.x), y = static_cast<float>(coord.y);
  if (panel == DormPanelType::Floor) {
    return {(x - y) * DormUnit::xunit, (x + y) * DormUnit::yunit / 2};
  }
  const float slant = panel == DormPanelType::LeftWall ? x / 2 : -x / 2;
  return {x * DormUnit::xunit, (y + slant) * DormUnit::yunit};
}

RoomCoord getCoordinateByPiexl(Point pixel, int panel) {
  const double across = double{pixel.x} / DormUnit::xunit, up = double{pixel.y} / DormUnit::yunit;
  if (panel == DormPanelType::Floor) return {up + across / 2, up - across / 2};
  return {across, panel == DormPanelType::LeftWall ? up - across / 2 : up + across / 2};
}

Point calculateAnchorPoint(int length, int width, int panel) {
  const auto l = static_cast<float>(length), w = static_cast<float>(width);
  if (panel == DormPanelType::LeftWall || l + w <= 0) return {};
  return panel == DormPanelType::Floor ? Point{w / (l + w), 0} : Point{0, l / (l + 2 * w)};
}

RoomCoord flipCoordinate(RoomCoord coord, AreaSize size) {
  return {coord.x + (size.length - size.width), coord.y - (size.length - size.width)};
}

std::vector<RoomCell> getBedSearchCoordinate(RoomCell cell) {
  const auto [x, y] = cell;
  return {{x + 1, y}, {x - 1, y}, {x, y - 1}, {x, y + 1}};
}

RoomCell RoomGeometry::getPanelSize(int panel) const {
  if (panel == DormPanelType::Floor) return {houseSize_.length, houseSize_.width};
  return {panel == DormPanelType::LeftWall ? houseSize_.length : houseSize_.width,
          houseSize_.height};
}

bool RoomGeometry::contains(RoomCell cell, int panel) const {
  const RoomCell size = getPanelSize(panel);
  return cell.x >= 0 && cell.y >= 0 && cell.x < size.x && cell.y < size.y;
}

RoomCell RoomGeometry::getItemMaxCoord(const FurnitureAttrs& piece) const {
  const AreaSize size = piece.size();
  return getPanelSize(piece.panel()) + RoomCell{-size.length, -size.width};
}

engine::Size RoomGeometry::getHousePiexlSize() const {
  return {static_cast<float>(houseSize_.length) * DormUnit::xunit * 2,
          static_cast<float>(houseSize_.length + houseSize_.height) * DormUnit::yunit};
}

Point RoomGeometry::getPanelBasePosition(int panel) const {
  const auto length = static_cast<float>(houseSize_.length);
  if (panel == DormPanelType::Floor) return {0, -length * DormUnit::yunit};
  if (panel == DormPanelType::RightWall) return {};
  return {-length * DormUnit::xunit, -length * DormUnit::yunit / 2};
}

Point RoomGeometry::basePosition(const FurnitureAttrs& piece) const {
  if (!piece.parent_key.empty()) {
    return {0, static_cast<float>(resolveKey(piece.parent_key).size().height) * DormUnit::yunit};
  }
  const int panel = piece.panel();
  const bool hangs =
      panel != DormPanelType::Floor && !tables::dormFurnitureItem->coversPanel(piece.item_id);
  return getPanelBasePosition(panel) + (hangs ? getWallCorrectPositon() : Point());
}

Point RoomGeometry::calculatePosition(const FurnitureAttrs& piece) const {
  return basePosition(piece) + getPiexlPosition(piece.coord, piece.panel());
}

RoomCoord RoomGeometry::getPanelCoordByPiexl(Point pixel, const FurnitureAttrs& piece) const {
  return getCoordinateByPiexl(pixel - basePosition(piece), piece.panel());
}

int RoomGeometry::calculateZOrder(const FurnitureAttrs& piece) const {
  const int panel = piece.panel(), rank = piece.rank();
  const bool isFloor = panel == DormPanelType::Floor;
  if (rank < 2) return isFloor ? rank + 1 : rank;
  const int base = isFloor ? 20000 : panel == DormPanelType::RightWall ? 10000 : 0;
  const RoomCell size = getPanelSize(panel);
  return static_cast<int>(
      std::ceil((size.x - piece.coord.x) + (size.y - piece.coord.y) * 100 + 26 + base));
}

std::vector<RoomCell> RoomGeometry::getSearchCoordinateList(int panel) const {
  const RoomCell size = getPanelSize(panel), middle{(size.x + 1) / 2, (size.y + 1) / 2};
  std::vector<RoomCell> cells;
  auto addMirrored = [&](int x, int y) {
    for (RoomCell offset : {RoomCell{x, y}, {-x, y}, {x, -y}, {-x, -y}}) {
      cells.push_back(middle + offset);
    }
  };
  for (int ring = 0; ring <= middle.x; ++ring) {
    for (int side = 0; side <= ring; ++side) {
      addMirrored(ring, side);
      if (side != ring) addMirrored(side, ring);
    }
  }
  return cells;
}

std::vector<RoomCell> RoomGeometry::getItemSearchCoordinate(const FurnitureAttrs& piece) const {
  const AreaSize size = piece.size();
  const RoomCell front = piece.cell() + RoomCell{-1, -1};
  const RoomCell back = piece.cell() + RoomCell{size.length, size.width};
  std::vector<RoomCell> cells;
  for (int i = 1; i <= size.length; ++i) {
    cells.insert(cells.end(), {front + RoomCell{i, 0}, back + RoomCell{-i, 0}});
  }
  for (int i = 1; i <= size.width; ++i) {
    cells.insert(cells.end(), {front + RoomCell{0, i}, back + RoomCell{0, -i}});
  }
  std::erase_if(cells, [&](RoomCell cell) { return !contains(cell, piece.panel()); });
  return cells;
}

}  // namespace vyn
