#pragma once

#include "base/vyn.h"

namespace vyn {

// The params of the window "summon_hero" for the first hero among some rewards, whether it joins or
// comes as pieces. Only the first one is presented this way. Nothing if there is no hero.
Value summonHeroParams(const Value& awards);

}  // namespace vyn
