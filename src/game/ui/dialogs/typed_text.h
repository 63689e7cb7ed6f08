#pragma once

#include <string>

namespace vyn {

// Whether there are fonts for a text that is paid for and read by others, such as a name. If not,
// it tells the player.
bool checkLegible(const std::string& text);

}  // namespace vyn
