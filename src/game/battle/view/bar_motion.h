#pragma once

#include <functional>
#include <variant>

#include "base/vyn.h"
#include "engine/widgets/gauge.h"

namespace vyn {

// True: quickly and then braking. False: at once. A number: evenly, in so many seconds.
using BarMotion = std::variant<bool, double>;

// Takes a bar of the battle to a fraction of 1, in place of where it was going.
void setBarProgress(Gauge& bar, double fraction, BarMotion motion, std::function<void()> done = {});
// The same, but it never jumps upwards.
void slideBar(Gauge& bar, double fraction, BarMotion motion, std::function<void()> done = {});

}  // namespace vyn
