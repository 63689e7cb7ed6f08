#pragma once

namespace vyn {

// Connects the windows with the rest of the game: texts of layouts, sounds of taps, the prompts of
// requests and the sign that they are under way. Called once at the start of a run.
void setUpWindows();

}  // namespace vyn
