#pragma once

#include "walks/life/resident.h"

namespace vyn {

// Sweeps the stage that lies open. Whoever has no energy left drinks up to so many bottles of it.
// Returns whether it was swept.
bool sweepStage(Resident& player, int bottles);

}  // namespace vyn
