#pragma once

#include <string>

#include "engine/graphics/screen.h"

namespace vyn {

// Saves what the game looks like just now. Throws when the file can't be written.
void savePicture(engine::Screen& screen, const std::string& file);

}  // namespace vyn
