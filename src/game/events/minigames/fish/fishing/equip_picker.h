#pragma once

#include "base/windows/widget.h"
#include "game/events/minigames/fish/fishing/fishing.h"

namespace vyn {

// The icon of what stands at a place in the gear's list; for bait with the number that is left.
void showGear(Node& place, const FishingGear& gear, int64_t chosen, bool gray = false);

// Offers the three of a kind beside the button that shows the chosen one. A tap anywhere else
// closes it.
class ChangeEquipWnd : public BaseNode {
 public:
  explicit ChangeEquipWnd(const FishingGear& gear);

 private:
  void show();
  void choose(int64_t place);
  void close();

  const FishingGear& gear_;
  Fishing& fishing_;
};

}  // namespace vyn
