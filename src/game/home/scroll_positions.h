#pragma once

#include "base/vyn.h"

namespace vyn {

// A fight closes the windows from which it was begun. Those that come back show their lists where
// the player has dragged them to.
void saveScrollPositions();
// Until the player touches the screen. Ends with `stay`.
void restoreScrollPositions(Object& stay);

}  // namespace vyn
