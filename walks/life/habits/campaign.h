#pragma once

#include "walks/life/resident.h"

namespace vyn {

// Sweeps the stage that lies open. A player without energy first drinks up to this many bottles of
// it. Returns whether it was swept.
bool sweepStage(Resident& player, int bottles);

}  // namespace vyn
