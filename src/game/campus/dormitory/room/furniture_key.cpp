#include "game/campus/dormitory/room/furniture_key.h"

#include <cmath>

#include "base/data/lists.h"
#include "base/text/text.h"

namespace vyn {
using engine::Value;

RoomCell getStandardCoord(RoomCoord coord) {
  return {Value(std::floor(coord.x + 0.5)).toInt(), Value(std::floor(coord.y + 0.5)).toInt()};
}

int FurnitureAttrs::panel() const { return getItemPanelType(item_id, is_flipped); }

FurnitureAttrs resolveKey(std::string_view key) {
  const size_t bar = key.rfind('|');
  const std::vector<double> own = splitToNumber<double>(key.substr(bar + 1), '#');
  return {Value(nth(own, 1)).toInt(),
          {nth(own, 2) - 1, nth(own, 3) - 1},
          nth(own, 4) == 1,
          FurnitureKey(bar == key.npos ? "" : key.substr(0, bar))};
}

FurnitureKey getKeyByAttrs(const FurnitureAttrs& attrs) {
  const std::vector<double> own{static_cast<double>(attrs.item_id), attrs.coord.x + 1,
                                attrs.coord.y + 1, attrs.is_flipped ? 1.0 : 0.0};
  return attrs.parent_key + (attrs.parent_key.empty() ? "" : "|") + joinText(own, "#");
}

bool isPlacedKey(std::string_view key) {
  constexpr double farthest = 1000;
  const FurnitureAttrs attrs = resolveKey(key);
  return std::abs(attrs.coord.x) < farthest && std::abs(attrs.coord.y) < farthest &&
         attrs.coord == RoomCoord(attrs.cell()) && getKeyByAttrs(attrs) == key;
}

int getItemPanelType(int item, bool isFlipped) {
  const std::vector<int>& panels = tables::dormFurnitureItem->placeWall(item);
  if (nth(panels, 1) == DormPanelType::Floor) return DormPanelType::Floor;
  if (isFlipped && isInTable(panels, int{DormPanelType::RightWall}))
    return DormPanelType::RightWall;
  return DormPanelType::LeftWall;
}

RoomCell cellOnPanel(std::string_view key) {
  FurnitureAttrs piece = resolveKey(key);
  RoomCell cell = piece.cell();
  while (!piece.parent_key.empty()) {
    piece = resolveKey(piece.parent_key);
    const int height = piece.size().height;
    cell = cell + piece.cell() + RoomCell{height, height};
  }
  return cell;
}

PanelMap parseMap(const Value& panel) {
  PanelMap map;
  for (const auto& [key, children] : panel.fields()) map[key] = split(children.text(), '@');
  return map;
}

Value getFormationMap(const PanelMap& map) {
  Value::Record panel;
  for (const auto& [key, children] : map) {
    if (isRootItem(key) || map.contains(resolveKey(key).parent_key)) {
      panel.emplace_back(key, joinText(children, "@"));
    }
  }
  return Value::fromFields(std::move(panel));
}

}  // namespace vyn
