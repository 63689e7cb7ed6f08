#pragma once

#include <string>

namespace vyn {

// For what is paid for and read by others, such as a name: whether there are fonts for it. If not,
// it tells the player.
bool checkLegible(const std::string& text);

}  // namespace vyn
