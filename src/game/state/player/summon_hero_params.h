#pragma once

#include "base/vyn.h"

namespace vyn {

// The params of the window "summon_hero" for the first hero among some rewards, whether it joins or
// has come as pieces: only that one has a show of its own. Nothing without one.
Value summonHeroParams(const Value& awards);

}  // namespace vyn
