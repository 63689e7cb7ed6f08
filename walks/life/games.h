#pragma once

#include "walks/life/resident.h"

namespace vyn {

// Plays a round of the game in front, as well as a walk can. Answers false where there is none, or
// where it isn't played any further today.
bool playGame(Resident& player);

}  // namespace vyn
