#pragma once

#include "base/vyn.h"
#include "game/campus/dormitory/house.h"
#include "game/campus/dormitory/room/room_geometry.h"

// The pictures that a room is put together from.
namespace vyn {

// Its bare floor and walls.
Ref<Sprite> getHouseBaseWall(const HouseRecord& house);
// The grid of a panel of this size.
Ref<Node> createNetRect(RoomCell size, int panel);
// A floor, or the paper of both walls, laid from the item's tiles.
Ref<Node> getPanelItem(int item, RoomCell size);

// The coloured cells under a piece that is being placed.
class PieceRect : public Node {
 public:
  PieceRect(AreaSize size, int panel);
  bool fits(AreaSize size, int panel) const { return size == size_ && panel == panel_; }
  // Shows a DormItemState for each cell, row by row. No nodes are made for it.
  void setPieceRectState(const std::vector<int>& states);

 private:
  const AreaSize size_;
  const int panel_;
};

}  // namespace vyn
