#pragma once

#include "base/vyn.h"

namespace vyn {

// Plays the sound of gold, of crystals or of other things, for the first award of a list.
void playGainSound(const Value& award);

}  // namespace vyn
