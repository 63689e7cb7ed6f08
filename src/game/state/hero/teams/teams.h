#pragma once

#include <optional>
#include <string>
#include <vector>

#include "base/vyn.h"
#include "game/state/hero/pet.h"

// How heroes and pets are ordered, filtered and found in lists, and how a team is written.
namespace vyn {

class Hero;
class Unit;

// The order of every picker, the best in front:
//
//   std::ranges::sort(heroes, heroNormalSort);
bool heroNormalSort(const Ref<Unit>& a, const Ref<Unit>& b);
bool petNormalSort(const Ref<Unit>& a, const Ref<Unit>& b);
// The order in which the player's heroes are leafed through, one by one.
bool heroSortFunc(const Ref<Hero>& a, const Ref<Hero>& b);

// Those whose kind of awakening, row, main attribute and faction all have their bit in the mask: 13
// bits, from the highest down in that order. 0 lets all pass. Without a mask, the player's counts.
std::vector<Ref<Hero>> getFilteredHeros(const std::vector<Ref<Hero>>& heroes,
                                        std::optional<int> mask = {});
// Whether the text is part of one of its names, ignoring case.
bool searchHeroByName(std::string_view text, const Unit& hero);

// A team as servers and saves write it: the ids of its heroes, "7|12|30".
std::string getFormationStr(const std::vector<Ref<Hero>>& heroes);
// The total power. The pet may be empty.
int64_t teamPower(const std::vector<Ref<Hero>>& heroes, const Ref<Pet>& pet);

}  // namespace vyn
