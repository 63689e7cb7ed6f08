#pragma once

namespace vyn {

class CellList;

// The party to the lighthouse side by side, with the life and the energy that each has left. A tap
// sends somebody forward for the next fight, or back into the second row.
void showParty(CellList& list, bool takesTaps);

}  // namespace vyn
