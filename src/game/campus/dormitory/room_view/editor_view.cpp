#include "game/campus/dormitory/room_view/editor_view.h"

#include "game/state/backpack/item_count.h"
#include "game/ui/window.h"

namespace vyn {
namespace {

bool isAllowed(RoomEditor::ErrorKey errorKey) {
  if (!errorKey.empty()) toast(tr(errorKey));
  return errorKey.empty();
}

}  // namespace

// The ring is a child of the room and follows the piece, so it outlives every piece.
EditorView::EditorView(RoomEditor& editor, RoomView& room, std::function<void()> counted)
    : editor_(editor), room_(room), counted_(std::move(counted)), ring_(make<BaseNode>()) {
  ring_->loadRes("windows/dorm/room/select_container");
  room.add(ring_, DormRoomItem::frontZ + 1).setAnchor(engine::centerAnchor);
  ring_->setVisible(false);
  ring_->node("circle")->touch().listen([this](Touch& touch) { drag(touch); });
  ring_->onTap("confirm_btn", [this] { confirm(); });
  ring_->onTap("delete_btn", [this] { remove(); });
  ring_->onTap("flip_btn", [this] {
    editor_.flipSelectItem();
    show();
  });
}

Ref<FurnitureNode> EditorView::selected() const {
  return room_.nodeOf(editor_.selection() ? &editor_.selection()->pile : nullptr);
}

void EditorView::touchPiece(FurnitureNode& piece, const Touch& touch) {
  if (touch.phase != Touch::Phase::Ended || selected().get() == &piece) return;
  if (confirm()) select(getKeyByAttrs(piece.attrs()));
}

void EditorView::select(const FurnitureKey& key) {
  editor_.selectItemTree(key);
  show();
}

void EditorView::drag(const Touch& touch) {
  const Ref<FurnitureNode> piece = selected();
  if (!piece) return;
  if (touch.phase == Touch::Phase::Began) {
    dragStart_ = piece->position();
    return;
  }
  bool hasNewCell = true;
  if (touch.phase == Touch::Phase::Moved) {
    hasNewCell =
        editor_.dragTo(dragStart_ + room_.fromWorld(touch.point) - room_.fromWorld(touch.start));
  } else {
    editor_.snap();
  }
  piece->setKey(editor_.selection()->pile.attrs);
  placeRing();
  if (hasNewCell) showTrial();
}

bool EditorView::confirm() {
  const Ref<FurnitureNode> piece = selected();
  if (!piece) return true;
  if (!isAllowed(editor_.confirmSelectItem())) return false;
  show();
  piece->bounce();
  return true;
}

void EditorView::remove() {
  editor_.deleteSelectItem();
  show();
  counted_();
}

void EditorView::add(int item) {
  if (!confirm()) return;
  if (itemCount(item) <= editor_.inUse(item)) {
    return toast(tr("DORM_FURNITRE_NOT_ENOUGH"));
  }
  if (!isAllowed(editor_.initItem(item))) return;
  show();
  room_.newest()->bounce();
  counted_();
}

void EditorView::clear() {
  if (!confirm()) return;
  editor_.clearMaps();
  show();
  counted_();
}

void EditorView::cancel(const Value& savedRecord) {
  editor_.cancel(savedRecord);
  show();
  counted_();
}

void EditorView::show() {
  const RoomEditor::Selection* selection = editor_.selection();
  room_.show(selection ? &selection->pile : nullptr);
  room_.setNetVisible(selection ? selection->pile.attrs.panel() : 0);
  ring_->setVisible(selection != nullptr);
  if (!selection) return;
  selected()->setOpacity(155);
  placeRing();
  showTrial();
}

void EditorView::placeRing() {
  constexpr float highestUpright = 570;  // of the ring's middle on the stage
  const Ref<FurnitureNode> piece = selected();
  if (!piece) return;
  ring_->setScale(1 / room_.scaleX());
  ring_->setPosition(piece->position() + piece->addPoint().position());
  const bool isHigh = room_.position().y + ring_->position().y * room_.scaleX() > highestUpright;
  if (isHigh == std::exchange(hasButtonsBelow_, isHigh)) return;
  for (const char* name : {"flip_btn", "confirm_btn", "delete_btn"}) {
    Node& button = *ring_->node(name);
    button.setPosition(button.position().x,
                       ring_->background()->contentSize().height - button.position().y);
  }
}

void EditorView::showTrial() {
  selected()->updatePieceRect(editor_.selection()->trial.states());
  ring_->button("flip_btn")->setEnabled(editor_.canFlip());
  ring_->button("confirm_btn")->setEnabled(editor_.canConfirm());
  ring_->button("delete_btn")->setEnabled(editor_.canDelete());
}

}  // namespace vyn
