#pragma once

#include "game/state/hero/unit.h"

namespace vyn {

// A plain copy of a hero loses its progress in the breach, and has the album's bonus only in its
// owner's game. This record keeps both, for a hero that must be equally strong elsewhere.
Value wholeRecord(const Unit& unit);

}  // namespace vyn
