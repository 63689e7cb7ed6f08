#pragma once

#include "base/tables/hero.h"

namespace vyn {

// The player's room for heroes: each has a place, from the first day.
struct HeroSlotTable {
  int maxHeroSlotNum() const { return static_cast<int>(tables::hero->getWholeHeroes().size()); }
};
TABLE(HeroSlotTable, heroSlot)

}  // namespace vyn
