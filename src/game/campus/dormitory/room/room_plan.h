#pragma once

#include "game/campus/dormitory/room/panel_mask.h"
#include "game/campus/dormitory/room/room_geometry.h"

namespace vyn {

// The furniture of a room: what stands where, on what, and which cells that leaves free. It needs
// no nodes, so the server and the tests use it too.
//
// What it can't make sense of in a record, such as furniture of a later version, it leaves out of
// the room and writes back as it was.
class RoomPlan {
 public:
  RoomPlan(AreaSize houseSize, const engine::Value& record);
  void load(const engine::Value& record);
  engine::Value getFormationRecord() const;

  const RoomGeometry& geometry() const { return geometry_; }
  const std::vector<FurniturePile>& piles(int panel) const { return panelOf(panel).piles; }
  const PanelMask& mask(int panel) const { return panelOf(panel).mask; }
  const PanelMask& floor() const { return mask(DormPanelType::Floor); }
  const FurniturePile* find(const FurnitureKey& key) const;
  int getTotalComfort() const;

  // The first place, from the middle of its panel outwards, that has room for the item and isn't
  // one of the cells to avoid.
  std::optional<RoomCell> getInitCoordinate(int item, bool isFlipped,
                                            const std::vector<RoomCell>& avoided = {}) const;

  FurniturePile newPiece(const FurnitureAttrs& attrs) { return {attrs, ++lastSerial_}; }
  // Puts it where its key says, whatever else is there; but no key can be given twice.
  bool addItemTree(int panel, FurniturePile pile);
  std::optional<FurniturePile> removeItemTree(const FurnitureKey& key);

 private:
  struct Panel {
    std::vector<FurniturePile> piles;
    PanelMask mask;
    engine::Value unread;  // as in the record
  };
  const Panel& panelOf(int panel) const { return panels_.at(static_cast<size_t>(panel - 1)); }
  Panel& panelOf(int panel) { return panels_.at(static_cast<size_t>(panel - 1)); }
  FurniturePile readPile(int panel, const FurnitureKey& key, PanelMap& unread);
  void initMasks(int panel);

  RoomGeometry geometry_;
  std::array<Panel, 3> panels_;
  int lastSerial_ = 0;
};

int comfortOf(const FurniturePile& pile);

// The z of all that stands on the floor, by its key, and of a resident on each free cell: whatever
// hides another on the screen is drawn after it.
std::map<FurnitureKey, int> floorDrawingOrder(const RoomPlan& plan);
FurnitureKey residentKey(RoomCell cell);

}  // namespace vyn
