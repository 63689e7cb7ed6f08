#pragma once

#include <string>
#include <vector>

#include "engine/scene/node.h"

namespace vyn {

// A sentence for each text on a window that has too little room: it runs over its plate or button,
// its box, its neighbour or the screen, or had to shrink until it is hard to read.
std::vector<std::string> textsThatDontFit(const engine::Node& window);

}  // namespace vyn
