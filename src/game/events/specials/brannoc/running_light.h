#pragma once

#include <functional>
#include <map>

#include "base/vyn.h"

namespace vyn {

// Runs a light over the prizes, three times round and slower and slower, until it stands on the row
// that was drawn. The places of the rows are counted from a corner of the light's parent.
void runLight(Node& light, Point corner, const std::map<int, Point>& places, int drawn,
              std::function<void()> done);

}  // namespace vyn
