#pragma once

#include <functional>

namespace vyn {

// For news that may come at any time, such as a purchase that the phone's store has completed.
// `tell` is called as soon as the player is free: not during a fight, a game, a guide or a story,
// nor while a question is open.
void tellWhenFree(std::function<void()> tell);
// Whether the player is free now, for news with conditions of its own.
bool isPlayerFree();

}  // namespace vyn
