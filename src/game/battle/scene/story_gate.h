#pragma once

#include <functional>

#include "game/battle/modes/fight.h"

namespace vyn {

// Opens the window of a story, and goes on once it has sent STORY_COMPLETE with a state from
// `min` to `max`. A story that can't be shown, or is closed without that, doesn't hold the
// battle up.
void playStoryThen(Fight& fight, std::string_view window, Value params, int min, int max,
                   std::function<void()> next);

}  // namespace vyn
