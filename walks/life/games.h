#pragma once

#include "walks/life/resident.h"

namespace vyn {

// Plays a round of the game in front, as well as a walk can. Returns false where there is none,
// where it isn't played any further today, and where something else has to be done before.
bool playGame(Resident& player);

}  // namespace vyn
