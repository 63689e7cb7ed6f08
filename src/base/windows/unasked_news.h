#pragma once

#include <functional>

namespace vyn {

// For news that may come at any time, such as a purchase that the phone's store has finished at
// last. Each is told as soon as the player is free: not in a fight or a game, not while a guide or
// a story leads on, and not before the question that is open has its answer.
void tellWhenFree(std::function<void()> tell);

}  // namespace vyn
