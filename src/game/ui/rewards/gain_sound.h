#pragma once

#include "base/vyn.h"

namespace vyn {

// Gold clinks, crystals ring, and things are put into the bag: by the first award of a list.
void playGainSound(const Value& award);

}  // namespace vyn
