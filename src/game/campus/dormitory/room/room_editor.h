#pragma once

#include "game/campus/dormitory/room/room_plan.h"

namespace vyn {

// What the owner does to a room's furniture. One piece at a time is selected: with its load it is
// then out of the plan, and is dragged and flipped above it until it is put down or taken away.
//
// A command that can't be done returns the key of the text that says why, else an empty one.
class RoomEditor {
 public:
  using ErrorKey = std::string_view;
  struct Selection {
    FurniturePile pile;  // as if it stood on its panel
    PanelMask::Trial trial;
  };

  // At least `heroNumLimit` cells of the floor stay free. `itemRecord` has how many of each item
  // are in use.
  RoomEditor(RoomPlan& plan, int heroNumLimit, const engine::Value& itemRecord);

  const Selection* selection() const { return selection_ ? &*selection_ : nullptr; }
  int64_t inUse(int item) const { return lookUp(itemRecord_, item); }
  int comfort() const;
  // Whether the room may differ from what was last saved.
  bool itemChanged() const { return itemChanged_; }

  // -- The selection

  // Does nothing while another piece is selected.
  void selectItemTree(const FurnitureKey& key);
  // Drags it towards this point of the room, also from wall to wall. Returns whether it is over
  // another cell.
  bool dragTo(Point pixel);
  void snap();  // to the nearest cell
  bool canFlip() const;
  void flipSelectItem();
  bool canConfirm() const { return selection_ && selection_->trial.addKey; }
  // Succeeds when nothing is selected.
  ErrorKey confirmSelectItem();
  bool canDelete() const;
  // What it has carried drops to its place.
  void deleteSelectItem();

  // -- The room. Nothing may be selected.

  // Puts a new piece on the first free place. A floor or wallpaper replaces the one before.
  ErrorKey initItem(int item);
  // Removes all but the dressers.
  void clearMaps();
  void markSaved();
  // Back to the saved record, also from a selection.
  void cancel(const engine::Value& record);

 private:
  void updateSelectInfo();
  bool wantsOtherWall(RoomCoord wanted, float heading) const;
  void swapWall();
  bool leavesRoomForResidents(const FurnitureAttrs& piece) const;
  template <class Test>
  void putAwayRoots(int panel, Test goes);
  void putAway(const FurniturePile& pile);

  RoomPlan& plan_;
  const int heroNumLimit_;
  std::map<int, int64_t> itemRecord_, baseItemRecord_;
  std::optional<Selection> selection_;
  std::optional<Point> draggedTo_;
  bool itemChanged_ = false;
};

}  // namespace vyn
