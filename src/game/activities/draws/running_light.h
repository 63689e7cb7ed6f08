#pragma once

#include <functional>
#include <vector>

#include "base/vyn.h"

namespace vyn {

// Runs a light over the places of the prizes, three times round and slower and slower, until it
// stands on the one that was drawn. The places are in the coordinates of the light's parent.
void runLight(Node& light, const std::vector<Point>& places, size_t drawn,
              std::function<void()> done);

}  // namespace vyn
