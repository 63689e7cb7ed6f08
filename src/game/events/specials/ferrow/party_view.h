#pragma once

#include "base/vyn.h"

namespace vyn {

class CellList;
class Hero;

// The party to the lighthouse side by side, with the life and the energy that each has left. A tap
// sends somebody forward for the next fight, or back into the second row.
void showParty(CellList& list, const std::vector<Ref<Hero>>& party, bool takesTaps);

}  // namespace vyn
