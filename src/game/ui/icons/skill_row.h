#pragma once

#include "base/vyn.h"

namespace vyn {

// The skills of a monster side by side, as high as the container. Each explains itself while held;
// 0 is left out.
void showSkills(Node& container, const std::vector<int>& skills);

}  // namespace vyn
