#pragma once

#include "base/windows/layout_host.h"
#include "game/campus/dormitory/room/room_editor.h"

namespace vyn {

// The drawer at the bottom of a room that is being furnished: the classes of furniture, and the
// pieces of the chosen class with how many of each are still free.
class FurnitureDrawer {
 public:
  FurnitureDrawer(LayoutHost& window, const RoomEditor& editor, std::function<void(int item)> add);

  // Shows the drawer pulled out, or hides it altogether.
  void setShown(bool isShown);
  void refreshCounts();
  void showItems();  // as the bag has them now

 private:
  void slide(bool out);
  // Of the main type, or with 0 the main types themselves.
  void showClasses(int mainType);
  void showClassCell(LayoutHost& cell, int type);
  void updateScrollList();
  std::vector<int> getFurnitureIds() const;
  int64_t freeCount(int item) const;

  LayoutHost& window_;
  const RoomEditor& editor_;
  std::function<void(int)> add_;
  int mainType_ = 0, subType_ = 0;
  bool isShowOwnItem_ = false;
};

}  // namespace vyn
