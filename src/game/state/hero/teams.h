#pragma once

#include <string>
#include <vector>

#include "base/vyn.h"

namespace vyn {

class Hero;

// The order in which the player's heroes are shown, the best in front:
//
//   std::ranges::sort(heroes, heroSortFunc);
bool heroSortFunc(const Ref<Hero>& a, const Ref<Hero>& b);

// A team as servers and saves write it: the ids of its heroes, "7|12|30".
std::string getFormationStr(const std::vector<Ref<Hero>>& heroes);

}  // namespace vyn
