#pragma once

#include <functional>
#include <variant>

#include "base/vyn.h"
#include "engine/widgets/gauge.h"

namespace vyn {

// True: fast, then slowing down. False: at once. A number: at constant speed, taking that many
// seconds.
using BarMotion = std::variant<bool, double>;

// Moves a bar of the battle to a fraction of 1, replacing any move under way.
void setBarProgress(Gauge& bar, double fraction, BarMotion motion, std::function<void()> done = {});
// The same, but it never jumps upwards.
void slideBar(Gauge& bar, double fraction, BarMotion motion, std::function<void()> done = {});

}  // namespace vyn
