#pragma once

#include "base/windows/widget.h"
#include "game/campus/dormitory/room/room_editor.h"
#include "game/campus/dormitory/room_view/room_view.h"

namespace vyn {

// The editor under the finger: the selected piece with its ring of buttons and its coloured cells.
// Commands return whether they were done, and tell the player why not.
class EditorView {
 public:
  // `counted` is called when pieces have come into the room or left it.
  EditorView(RoomEditor& editor, RoomView& room, std::function<void()> counted);

  // Selects the piece that was tapped. It is then dragged by its ring.
  void touchPiece(FurnitureNode& piece, const Touch& touch);
  void select(const FurnitureKey& key);
  bool confirm();
  // These two put the selection down first.
  void add(int item);
  void clear();
  void cancel(const Value& savedRecord);
  // The buttons keep their size however the room is zoomed, and high on a wall they hang below.
  void placeRing();

 private:
  void show();
  void showTrial();
  void drag(const Touch& touch);
  void remove();
  Ref<FurnitureNode> selected() const;

  RoomEditor& editor_;
  RoomView& room_;
  std::function<void()> counted_;
  Ref<BaseNode> ring_;
  bool hasButtonsBelow_ = false;
  Point dragStart_;
};

}  // namespace vyn
