#pragma once

#include "base/data/config_table.h"

namespace vyn {

// The steps by which the player's room for heroes can grow.
struct HeroSlotTable : ConfigTable {
  Column<int> slots{this, "slot_num"};
  HeroSlotTable() { parse("hero_slot"); }

  int maxHeroSlotNum() const { return ids().empty() ? 0 : slots(ids().back()); }
};
TABLE(HeroSlotTable, heroSlot)

}  // namespace vyn
