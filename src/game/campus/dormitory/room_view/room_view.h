#pragma once

#include "engine/scene/touch.h"
#include "game/campus/dormitory/room/room_plan.h"
#include "game/campus/dormitory/room_view/room_item.h"

namespace vyn {

// A room on the stage: its walls, and a node for each piece of its plan. It can be moved and
// zoomed. Its origin is the back corner of the floor.
class RoomView : public Node {
 public:
  RoomView(const RoomPlan& plan, const HouseRecord& house);

  // Called for touches on furniture.
  std::function<void(FurnitureNode& piece, Touch& touch)> onTouch;

  // Brings the nodes up to the plan and to the piece that is lifted out of it.
  void show(const FurniturePile* lifted = nullptr);
  Ref<FurnitureNode> nodeOf(const FurniturePile* pile) const;
  Ref<FurnitureNode> nodeOf(const FurnitureKey& key) const { return nodeOf(plan_.find(key)); }
  // The piece that came into the room last.
  Ref<FurnitureNode> newest() const { return furniture_.rbegin()->second; }
  // The z of a resident on a free cell.
  std::optional<int> zAt(RoomCell cell) const;
  void hideFurniture();
  void clearBedItemEffect();
  // The grid of the floor or those of both walls; 0 shows none.
  void setNetVisible(int panel);

  // Both keep it in sight.
  void pan(Point by);
  void zoom(float scale);

 private:
  using Nodes = std::map<int, Ref<FurnitureNode>>;  // by serial
  void showPile(const FurniturePile& pile, Node& parent, Nodes& before);

  const RoomPlan& plan_;
  Nodes furniture_;
  std::map<int, Ref<Node>> nets_;
  std::map<FurnitureKey, int> keyToZOrder_;
};

}  // namespace vyn
