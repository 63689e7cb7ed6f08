#pragma once

#include <string_view>

#include "base/vyn.h"

namespace vyn {

// A place in a ranking: a medal for the first three, a number for all others. It stands at the
// container's origin, with its "left", "middle" or "right" there.
void setRankLabel(Node& container, int rank, std::string_view align = "left");

}  // namespace vyn
