#include "game/campus/dormitory/room_view/room_art.h"

#include "base/pictures/placing.h"
#include "engine/graphics/material.h"
#include "game/state/attributes/house_tables.h"
#include "names/DormItemState.h"

namespace vyn {
namespace {

constexpr int cellStates = 3;

Sprite& addCellPicture(Node& grid, const std::string& name, RoomCell cell, int panel) {
  return addPicture(grid, "windows/dorm/room/" + name + ".png", calculateAnchorPoint(1, 1, panel),
                    getPiexlPosition(cell, panel));
}

std::string sideOf(int panel) {
  if (panel == DormPanelType::Floor) return "floor";
  return panel == DormPanelType::LeftWall ? "left" : "right";
}

std::string getPieceByState(int panel, int state) {
  const std::string color = state == DormItemState::OnGround ? "green"
                            : state == DormItemState::OnItem ? "blue"
                                                             : "red";
  if (panel == DormPanelType::Floor) return "floor_piece_" + color;
  return "wall_piece_" + color + "_" + sideOf(panel);
}

// `left` is the number of cells from the tile's corner to the end of the panel.
const std::string& tilePicture(int item, int panel, RoomCell cell, RoomCell left, AreaSize tile) {
  const DormFurnitureItemTable& table = *tables::dormFurnitureItem;
  if (panel != DormPanelType::Floor) {
    const bool isOutermost = panel == DormPanelType::LeftWall ? cell.x == 0 : left.x <= tile.length;
    return isOutermost ? table.wallIcon(item) : table.icon(item);
  }
  const int cut = (left.x < tile.length ? 2 : 0) + (left.y < tile.width ? 1 : 0);
  return cut == 0 ? table.icon(item) : nth(table.expandIcons(item), cut);
}

// The right wall is mirrored, and the left one lies in the shade.
Ref<Node> getItemByPiece(int item, RoomCell size, int panel) {
  const bool isMirrored = panel == DormPanelType::RightWall;
  const AreaSize tile = tables::dormFurnitureItem->getItemSize(item, isMirrored);
  const auto l = static_cast<float>(size.x), w = static_cast<float>(size.y);
  const Size whole = panel == DormPanelType::Floor
                         ? Size{l * DormUnit::xunit * 2, w * DormUnit::yunit}
                         : Size{l * DormUnit::xunit, (w + l / 2) * DormUnit::yunit};
  const Point anchor = calculateAnchorPoint(size.x, size.y, panel);
  const Point origin{anchor.x * whole.width, anchor.y * whole.height};
  const Ref<Node> tiles = make<Node>();
  tiles->setContentSize(whole);
  if (tile.length < 1 || tile.width < 1) return tiles;
  for (int x = 0; x < size.x; x += tile.length) {
    for (int y = 0; y < size.y; y += tile.width) {
      addPicture(*tiles, tilePicture(item, panel, {x, y}, {size.x - x, size.y - y}, tile),
                 calculateAnchorPoint(tile.length, tile.width, panel),
                 origin + getPiexlPosition(RoomCell{x, y}, panel))
          .setFlippedX(isMirrored);
    }
  }
  if (panel == DormPanelType::LeftWall) {
    tiles->setMaterial(engine::Material::mask(0.93f, 0.93f, 0.95f), true);
  }
  return tiles;
}

}  // namespace

Ref<Sprite> getHouseBaseWall(const HouseRecord& house) {
  const auto wall = make<Sprite>(house.expansions() > 0 ? tables::dormExpand->bg(house.expansions())
                                                        : tables::dormHouse->house(house.table_id));
  const AreaSize size = house.size();
  wall->setAnchor(
      0.5f, static_cast<float>(size.length) / static_cast<float>(size.length + size.height + 1));
  return wall;
}

Ref<Node> createNetRect(RoomCell size, int panel) {
  const Ref<Node> net = make<Node>();
  net->setName(sideOf(panel) + "_net");
  for (int x = 0; x < size.x; ++x) {
    for (int y = 0; y < size.y; ++y) addCellPicture(*net, net->name() + "_piece", {x, y}, panel);
  }
  return net;
}

Ref<Node> getPanelItem(int item, RoomCell size) {
  if (getItemPanelType(item) == DormPanelType::Floor) {
    return getItemByPiece(item, size, DormPanelType::Floor);
  }
  const Ref<Node> walls = make<Node>();
  const Size left = walls->add(getItemByPiece(item, size, DormPanelType::LeftWall)).contentSize();
  walls->add(getItemByPiece(item, size, DormPanelType::RightWall)).setPosition(left.width, 0);
  walls->setContentSize({2 * left.width, left.height});
  return walls;
}

PieceRect::PieceRect(AreaSize size, int panel) : size_(size), panel_(panel) {
  for (int y = 0; y < size.width; ++y) {
    for (int x = 0; x < size.length; ++x) {
      for (int state = 1; state <= cellStates; ++state) {
        addCellPicture(*this, getPieceByState(panel, state), {x, y}, panel).setTag(state);
      }
    }
  }
}

void PieceRect::setPieceRectState(const std::vector<int>& states) {
  int index = 0;
  for (const Ref<Node>& piece : children()) {
    piece->setVisible(piece->tag() == nth(states, index++ / cellStates + 1));
  }
}

}  // namespace vyn
