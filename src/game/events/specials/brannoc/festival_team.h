#pragma once

#include <vector>

#include "game/state/hero/hero.h"

namespace vyn {

// Heroes of the fair. Whatever the player has made of them, all are equally strong there. Each has
// its own table id as its id, so a team holds nobody twice.
std::vector<Ref<Hero>> festivalTeam(const std::vector<int>& tableIDs);

constexpr size_t festivalTeamSize = 5;
// How many heroes offer to come along, of whom the player chooses a team.
constexpr size_t festivalGroupSize = 8;

}  // namespace vyn
