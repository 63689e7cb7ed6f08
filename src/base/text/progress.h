#pragma once

#include <cstdint>
#include <string>

namespace vyn {

// How far the player has come towards a goal: "1,200/3,000". It never exceeds the goal, since
// "310/50" would read as a mistake.
std::string progressText(int64_t reached, int64_t goal);

}  // namespace vyn
