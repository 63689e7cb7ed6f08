#pragma once

#include "game/events/festivals/sakura/kitchen/sakura.h"

namespace vyn {

// Opens the choice of a team for one of the fights under the blossoms: against the battle's
// monsters, or against rivals in their place, who may have a pet.
void chooseTeam(int campaignType, int stage, int battle, const std::vector<int>& rivals = {},
                int pet = 0);

}  // namespace vyn
