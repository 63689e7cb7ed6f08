#pragma once

#include "game/state/hero/unit.h"

namespace vyn {

// A plain copy of a hero starts its breach anew, and has the album only in its owner's game. This
// record keeps both, for a hero that must be as strong elsewhere as it is at home.
Value wholeRecord(const Unit& unit);

}  // namespace vyn
