#pragma once

#include "base/windows/layout_host.h"
#include "game/campus/dormitory/house.h"

namespace vyn {

// Fills in how comfortable a room is, what that brings its residents, and what the next level
// would.
void updateComfortInfo(LayoutHost& window, const HouseRecord& house, int comfort);

}  // namespace vyn
