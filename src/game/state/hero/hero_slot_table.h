#pragma once

#include "base/tables/hero.h"

namespace vyn {

// The maximum number of hero slots: one for each hero that exists.
struct HeroSlotTable {
  int maxHeroSlotNum() const { return static_cast<int>(tables::hero->getWholeHeroes().size()); }
};
TABLE(HeroSlotTable, heroSlot)

}  // namespace vyn
