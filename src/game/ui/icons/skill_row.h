#pragma once

#include "base/vyn.h"

namespace vyn {

// The skills of a monster side by side, as high as the container. Each tells what it does while a
// finger holds it; 0 is left out.
void showSkills(Node& container, const std::vector<int>& skills);

}  // namespace vyn
