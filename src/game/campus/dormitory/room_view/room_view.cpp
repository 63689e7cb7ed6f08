#include "game/campus/dormitory/room_view/room_view.h"

namespace vyn {

RoomView::RoomView(const RoomPlan& plan, const HouseRecord& house) : plan_(plan) {
  Sprite& wall = add(getHouseBaseWall(house));
  wall.setName("base_wall");
  wall.setPosition(0, 5);
  for (int panel : dormPanels) {
    nets_[panel] = add(createNetRect(plan.geometry().getPanelSize(panel), panel), 2);
    nets_[panel]->setPosition(plan.geometry().getPanelBasePosition(panel) +
                              (panel == DormPanelType::Floor ? Point() : getWallCorrectPositon()));
  }
  setNetVisible(0);
  show();
}

void RoomView::show(const FurniturePile* lifted) {
  Nodes before = std::exchange(furniture_, {});
  keyToZOrder_ = floorDrawingOrder(plan_);
  for (int panel : dormPanels) {
    for (const FurniturePile& pile : plan_.piles(panel)) showPile(pile, *this, before);
  }
  if (lifted) showPile(*lifted, *this, before);
  for (const auto& [serial, gone] : before) gone->removeFromParent();
}

void RoomView::showPile(const FurniturePile& pile, Node& parent, Nodes& before) {
  auto kept = before.extract(pile.serial);
  const Ref<FurnitureNode> node =
      kept ? kept.mapped() : make<FurnitureNode>(plan_.geometry(), pile.attrs);
  furniture_[pile.serial] = node;
  if (!kept && node->picture()) {
    node->picture()->touch().listen([this, piece = node.get()](Touch& touch) {
      if (onTouch) onTouch(*piece, touch);
    });
  }
  if (node->parent().get() != &parent) {
    node->removeFromParent(false);
    parent.addChild(node);
  }
  node->removePieceRect();
  node->setOpacity(255);
  node->setKey(pile.attrs);
  const auto ordered = keyToZOrder_.find(pile.key());
  if (ordered != keyToZOrder_.end()) node->setZ(ordered->second);
  for (const FurniturePile& carried : pile.load) showPile(carried, *node, before);
}

Ref<FurnitureNode> RoomView::nodeOf(const FurniturePile* pile) const {
  return pile ? lookUp(furniture_, pile->serial) : nullptr;
}

std::optional<int> RoomView::zAt(RoomCell cell) const {
  const auto found = keyToZOrder_.find(residentKey(cell));
  return found == keyToZOrder_.end() ? std::nullopt : std::optional(found->second);
}

void RoomView::hideFurniture() {
  for (const auto& [serial, node] : furniture_) node->setVisible(false);
}

void RoomView::clearBedItemEffect() {
  for (const auto& [serial, node] : furniture_) node->setSleeping(false);
}

void RoomView::setNetVisible(int panel) {
  const bool isFloor = panel == DormPanelType::Floor;
  for (const auto& [own, net] : nets_) {
    net->setVisible(panel != 0 && (own == DormPanelType::Floor) == isFloor);
  }
}

// A room that is smaller than the stage stays on it, and a larger one leaves no gap at its edges.
void RoomView::pan(Point by) {
  constexpr Size stage{1280, 720};
  constexpr float play = 10;
  auto between = [](float value, float one, float other) {
    return std::clamp(value, std::min(one, other) - play, std::max(one, other) + play);
  };
  const Size whole = plan_.geometry().getHousePiexlSize() * scaleX();
  const float floor = -plan_.geometry().getPanelBasePosition(DormPanelType::Floor).y * scaleX();
  const Point wanted = position() + by;
  setPosition(between(wanted.x, whole.width / 2, stage.width - whole.width / 2),
              between(wanted.y, stage.height - (whole.height - floor), floor));
}

void RoomView::zoom(float scale) {
  setScale(scale);
  pan({});
}

}  // namespace vyn
