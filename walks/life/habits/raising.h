#pragma once

#include "walks/life/resident.h"

namespace vyn {

// Gives the five heroes who come first in the list all that they can wear, drink and learn.
void raiseHeroes(Resident& player);

}  // namespace vyn
