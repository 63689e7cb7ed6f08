#pragma once

#include <string>

#include "base/vyn.h"

namespace engine {
class Screen;
}

namespace vyn {

// Connects the windows with the rest of the game: texts of layouts, sounds of taps, the prompts of
// requests and the sign that they are under way. Called once at the start of a run.
void setUpWindows();

// Opens a window on an empty scene, lets it come in, and saves what a player would see as a PNG.
// Answers whether the picture was written.
bool savePictureOfWindow(Screen& screen, std::string_view name, const Value& params,
                         const std::string& file);

}  // namespace vyn
