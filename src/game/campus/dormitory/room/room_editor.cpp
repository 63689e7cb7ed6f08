#include "game/campus/dormitory/room/room_editor.h"

namespace vyn {
namespace {

// Each piece stays over the same spot of the mirrored picture below it.
void mirrorLoad(FurniturePile& pile) {
  for (FurniturePile& carried : pile.load) {
    std::swap(carried.attrs.coord.x, carried.attrs.coord.y);
    carried.attrs.is_flipped = !carried.attrs.is_flipped;
    mirrorLoad(carried);
  }
}

}  // namespace

RoomEditor::RoomEditor(RoomPlan& plan, int heroNumLimit, const engine::Value& itemRecord)
    : plan_(plan), heroNumLimit_(heroNumLimit) {
  for (const auto& [item, count] : itemRecord.fields()) {
    itemRecord_[engine::Value(item).toInt()] = count.toInt();
  }
  baseItemRecord_ = itemRecord_;
}

int RoomEditor::comfort() const {
  return plan_.getTotalComfort() + (selection_ ? comfortOf(selection_->pile) : 0);
}

void RoomEditor::selectItemTree(const FurnitureKey& key) {
  itemChanged_ = true;
  if (selection_ || !tables::dormFurnitureItem->has(resolveKey(key).item_id)) return;
  std::optional<FurniturePile> pile = plan_.removeItemTree(key);
  if (!pile) return;
  pile->attrs.coord = cellOnPanel(key);
  selection_ = {std::move(*pile), {}};
  updateSelectInfo();
}

void RoomEditor::updateSelectInfo() {
  auto& [pile, trial] = *selection_;
  pile.replaceParent({});
  trial = plan_.mask(pile.attrs.panel()).getItemMask(pile.attrs);
  if (trial.addKey && plan_.find(*trial.addKey)) trial.addKey.reset();
}

bool RoomEditor::dragTo(Point pixel) {
  if (!selection_) return false;
  FurnitureAttrs& piece = selection_->pile.attrs;
  const RoomGeometry& geometry = plan_.geometry();
  const std::pair before(piece.cell(), piece.panel());
  const float heading = pixel.x - draggedTo_.value_or(geometry.calculatePosition(piece)).x;
  draggedTo_ = pixel;

  RoomCoord wanted = geometry.getPanelCoordByPiexl(pixel, piece);
  if (wantsOtherWall(wanted, heading)) {
    swapWall();
    wanted = piece.coord;
  }
  piece.coord = plan_.mask(piece.panel()).correctCoordByPanel(piece, wanted);
  if (std::pair(piece.cell(), piece.panel()) == before) return false;
  updateSelectInfo();
  return true;
}

// Near the corner a wide piece is beyond the end of both walls; there the finger's direction
// decides.
bool RoomEditor::wantsOtherWall(RoomCoord wanted, float heading) const {
  const FurnitureAttrs& piece = selection_->pile.attrs;
  if (getItemPanelType(piece.item_id, true) != DormPanelType::RightWall) return false;
  if (piece.is_flipped) return wanted.x < -0.5 && heading < 0;
  return wanted.x > plan_.geometry().getItemMaxCoord(piece).x + 0.5 && heading > 0;
}

void RoomEditor::swapWall() {
  FurnitureAttrs& piece = selection_->pile.attrs;
  piece.is_flipped = !piece.is_flipped;
  const int corner = piece.is_flipped ? 0 : plan_.geometry().getItemMaxCoord(piece).x;
  piece.coord = RoomCell{corner, piece.cell().y};
}

void RoomEditor::snap() {
  draggedTo_.reset();
  if (!selection_) return;
  selection_->pile.attrs.coord = selection_->pile.attrs.cell();
  updateSelectInfo();
}

bool RoomEditor::canFlip() const {
  return selection_ && selection_->pile.attrs.panel() == DormPanelType::Floor;
}

void RoomEditor::flipSelectItem() {
  if (!canFlip()) return;
  FurnitureAttrs& piece = selection_->pile.attrs;
  piece.coord = flipCoordinate(piece.coord, piece.size());
  piece.is_flipped = !piece.is_flipped;
  mirrorLoad(selection_->pile);
  updateSelectInfo();
}

RoomEditor::ErrorKey RoomEditor::confirmSelectItem() {
  if (!selection_) return {};
  if (!canConfirm()) return "DORM_PLACE_CURRENT_SELECT";
  const FurnitureAttrs placed = resolveKey(*selection_->trial.addKey);
  if (!leavesRoomForResidents(placed)) return "DORM_NO_SPACE_LEFT_2";
  selection_->pile.attrs = placed;
  plan_.addItemTree(placed.panel(), std::move(selection_->pile));
  selection_.reset();
  return {};
}

bool RoomEditor::leavesRoomForResidents(const FurnitureAttrs& piece) const {
  if (!piece.parent_key.empty() || piece.panel() != DormPanelType::Floor ||
      piece.rank() < PanelMask::GROUND_LAYER) {
    return true;
  }
  const AreaSize size = piece.size();
  return std::ssize(plan_.floor().getFreeGrid()) - size.length * size.width >= heroNumLimit_;
}

bool RoomEditor::canDelete() const {
  return selection_ && (canConfirm() || selection_->pile.load.empty()) &&
         !tables::dormFurnitureItem->isDresser(selection_->pile.attrs.item_id);
}

void RoomEditor::deleteSelectItem() {
  if (!canDelete()) return;
  const auto [pile, trial] = *std::exchange(selection_, {});
  const FurnitureAttrs deleted = trial.addKey ? resolveKey(*trial.addKey) : pile.attrs;
  for (FurniturePile carried : pile.load) {
    carried.attrs.parent_key = deleted.parent_key;
    carried.attrs.coord = carried.attrs.cell() + deleted.cell();
    // One that lands exactly on its twin would have the same key.
    if (!leavesRoomForResidents(carried.attrs) || !plan_.addItemTree(deleted.panel(), carried))
      putAway(carried);
  }
  --itemRecord_[deleted.item_id];
}

RoomEditor::ErrorKey RoomEditor::initItem(int item) {
  const DormFurnitureItemTable& table = *tables::dormFurnitureItem;
  itemChanged_ = true;
  FurnitureAttrs piece{item};
  if (table.coversPanel(item)) {
    putAwayRoots(piece.panel(), [&](int other) { return table.coversPanel(other); });
  } else {
    std::optional<RoomCell> cell = plan_.getInitCoordinate(item, false);
    if (!cell && piece.panel() == DormPanelType::LeftWall) {
      piece.is_flipped = true;
      cell = plan_.getInitCoordinate(item, true);
    }
    if (!cell) return "DORM_NO_SPACE_LEFT";
    piece.coord = *cell;
  }
  if (!leavesRoomForResidents(piece) || !plan_.addItemTree(piece.panel(), plan_.newPiece(piece))) {
    return "DORM_NO_SPACE_LEFT";
  }
  ++itemRecord_[item];
  return {};
}

void RoomEditor::clearMaps() {
  itemChanged_ = true;
  for (int panel : dormPanels) {
    putAwayRoots(panel, [](int item) { return !tables::dormFurnitureItem->isDresser(item); });
    for (const FurniturePile& dresser : std::vector(plan_.piles(panel))) {
      for (const FurniturePile& carried : dresser.load) {
        plan_.removeItemTree(carried.key());
        putAway(carried);
      }
    }
  }
}

template <class Test>
void RoomEditor::putAwayRoots(int panel, Test goes) {
  for (const FurniturePile& pile : std::vector(plan_.piles(panel))) {
    if (goes(pile.attrs.item_id) && plan_.removeItemTree(pile.key())) putAway(pile);
  }
}

void RoomEditor::putAway(const FurniturePile& pile) {
  pile.forEach([this](const FurniturePile& piece) { --itemRecord_[piece.attrs.item_id]; });
}

void RoomEditor::markSaved() {
  itemChanged_ = false;
  baseItemRecord_ = itemRecord_;
}

void RoomEditor::cancel(const engine::Value& record) {
  selection_.reset();
  plan_.load(record);
  itemRecord_ = baseItemRecord_;
}

}  // namespace vyn
