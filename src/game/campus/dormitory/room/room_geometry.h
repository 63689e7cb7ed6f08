#pragma once

#include "engine/core/geometry.h"
#include "game/campus/dormitory/room/furniture_key.h"

// A room is a box seen from its front corner: a floor and two walls, each a grid of cells. On the
// floor, x runs away to the right and y away to the left; on a wall, x runs to the right and y up.
// Pixels count from the back corner of the floor.
namespace vyn {
using engine::Point;

// A cell of the floor is twice `xunit` wide and `yunit` high; one of a wall is half as wide.
struct DormUnit {
  static constexpr float xunit = 40, yunit = 40;
};

// From a panel's origin to a cell, and back.
Point getPiexlPosition(RoomCoord coord, int panel);
RoomCoord getCoordinateByPiexl(Point pixel, int panel);
// The anchor that puts the first corner of a picture of this many cells at its position.
Point calculateAnchorPoint(int length, int width, int panel);
// What hangs on a wall keeps this far above the floor.
constexpr Point getWallCorrectPositon() { return {0, 30}; }
// The origin of a piece of this size once it has turned.
RoomCoord flipCoordinate(RoomCoord coord, AreaSize size);
// Where a resident looks for a bed.
std::vector<RoomCell> getBedSearchCoordinate(RoomCell cell);

class RoomGeometry {
 public:
  explicit RoomGeometry(AreaSize houseSize) : houseSize_(houseSize) {}
  AreaSize houseSize() const { return houseSize_; }

  // The number of cells along x and along y.
  RoomCell getPanelSize(int panel) const;
  bool contains(RoomCell cell, int panel) const;
  // The last cell at which the piece is all inside its panel.
  RoomCell getItemMaxCoord(const FurnitureAttrs& piece) const;

  engine::Size getHousePiexlSize() const;
  Point getPanelBasePosition(int panel) const;
  // What the piece's cell counts from: in the room, or in the piece that carries it.
  Point basePosition(const FurnitureAttrs& piece) const;
  Point calculatePosition(const FurnitureAttrs& piece) const;
  RoomCoord getPanelCoordByPiexl(Point pixel, const FurnitureAttrs& piece) const;
  // By its panel and cell alone. What lies flat is below all that stands.
  int calculateZOrder(const FurnitureAttrs& piece) const;

  // The cells in rings around the panel's middle. Some come twice, and some are outside of it.
  std::vector<RoomCell> getSearchCoordinateList(int panel) const;
  // Along the four sides of the piece, without the corners.
  std::vector<RoomCell> getItemSearchCoordinate(const FurnitureAttrs& piece) const;

 private:
  AreaSize houseSize_;
};

}  // namespace vyn
