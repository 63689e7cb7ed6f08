#pragma once

#include "base/vyn.h"

namespace vyn {

// A list of rewards with one entry for each kind that came several times. Heroes and spirit
// equipment stay separate.
Value mergeDuplicates(const Value& rewards);

}  // namespace vyn
