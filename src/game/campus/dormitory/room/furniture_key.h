#pragma once

#include <optional>

#include "engine/core/value.h"
#include "game/campus/dormitory/dorm_tables.h"
#include "names/DormPanelType.h"

// How a room's furniture is written down. A key names one placed piece: its item, its cell counted
// from 1, and whether it is flipped. What stands on another piece has that one's key in front, and
// counts its cell from that one's top:
//
//   1001#3#2#0             a table
//   1001#3#2#0|2005#1#1#1  a vase on it
//
// The record of a room is a list of its three panels. Each maps every key to the keys of what
// stands on it, joined by "@".
namespace vyn {

using FurnitureKey = std::string;

inline constexpr int dormPanels[] = {DormPanelType::Floor, DormPanelType::LeftWall,
                                     DormPanelType::RightWall};

// A cell of a panel, counted from 0.
struct RoomCell {
  int x = 0, y = 0;
  friend RoomCell operator+(RoomCell a, RoomCell b) { return {a.x + b.x, a.y + b.y}; }
  friend auto operator<=>(const RoomCell&, const RoomCell&) = default;
};

// What is dragged may be between the cells.
struct RoomCoord {
  double x = 0, y = 0;
  RoomCoord() = default;
  RoomCoord(double x, double y) : x(x), y(y) {}
  RoomCoord(RoomCell cell) : x(cell.x), y(cell.y) {}
  friend bool operator==(const RoomCoord&, const RoomCoord&) = default;
};
// The nearest cell; halves go up.
RoomCell getStandardCoord(RoomCoord coord);

// What a key says.
struct FurnitureAttrs {
  int item_id = 0;
  RoomCoord coord = {};
  bool is_flipped = false;       // on the floor turned, on a wall moved to the right one
  FurnitureKey parent_key = {};  // empty for what stands on its panel

  RoomCell cell() const { return getStandardCoord(coord); }
  int panel() const;
  AreaSize size() const { return tables::dormFurnitureItem->getItemSize(item_id, is_flipped); }
  int rank() const { return tables::dormFurnitureItem->floor(item_id); }
};

FurnitureAttrs resolveKey(std::string_view key);
FurnitureKey getKeyByAttrs(const FurnitureAttrs& attrs);
// Whether its last part is written as that of a placed piece: four whole numbers in their range.
bool isPlacedKey(std::string_view key);
inline bool isRootItem(std::string_view key) { return key.find('|') == key.npos; }
int getItemPanelType(int item, bool isFlipped = false);
// The panel cell at which the piece is seen: each cell of height moves it by one on both axes.
RoomCell cellOnPanel(std::string_view key);

// The keys of a panel, each with those that stand on it.
using PanelMap = std::map<FurnitureKey, std::vector<FurnitureKey>>;
PanelMap parseMap(const engine::Value& panel);
// What has lost its parent is left out.
engine::Value getFormationMap(const PanelMap& map);

}  // namespace vyn
