#pragma once

#include "game/state/hero/hero.h"

// What a hero likes to have in its house: an item for each of its stars, put on at the dresser.
namespace vyn {

constexpr int houseEquipSlots = 5;

bool mayUseDresser(const Hero& hero);
// Whether the bag holds something for one of its empty slots.
bool isCanEquip(const Ref<Hero>& hero);

}  // namespace vyn
