#pragma once

#include <string_view>

#include "engine/core/value.h"

namespace engine {

// Reads XML property lists (.plist), as sheets of frames and particles have them. Throws an Error
// that names the line of what is wrong.
Value parsePropertyList(std::string_view text);

// The same for one of the game's files. A file that is missing or broken is reported and gives
// nothing.
Value readPropertyList(std::string_view path);

}  // namespace engine
