#pragma once

#include "game/activities/centre/award_step.h"

// The Locked Chests: a key opens one of them.
namespace vyn {

// The first two chests hold pieces of heroes.
constexpr int lastHeroChest = 2;
// The chance, from 0 to 1, that the chest's next hero is new: one whom the player hasn't met yet
// comes more often than the others.
double chanceOfNewHero(int chest, const ActivityFacts& facts);

}  // namespace vyn
