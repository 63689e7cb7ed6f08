#pragma once

#include "game/state/hero/unit.h"

namespace vyn {

// The potions in the bag that bring a hero or pet to a level, or as near as they go.
struct ExpPotions {
  Value items = Value::list();  // {item_id, item_num}
  int64_t exp = 0;

  Value costs() const;  // as a CostTipWindow lists them
};
// They are used up in the order of `kinds`.
ExpPotions expPotionsToReach(const Unit& unit, int level, const std::vector<int>& kinds);

// The highest level that the player's heroes and pets may have.
int ownLevelCap();
// "120 / 300": how far it is in its level.
std::string expText(const Unit& unit);

}  // namespace vyn
