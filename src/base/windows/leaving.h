#pragma once

#include <functional>
#include <string_view>

#include "base/vyn.h"

// The way out, as Escape and the phone's back key take it.
namespace vyn {

// What lies behind a window and closes it.
constexpr std::string_view besideWindow = "beside";

// Whether a tap on it only leads back, by its name: "close", "return_btn" and the like.
bool isWayBack(const Node& node);

// On a desktop Escape leads one step back: it taps the button of the topmost window that does, or
// beside the window. Returns false where no window is left to close.
bool stepBack();

// For something that is open inside a window, such as a card: while it is shown, the key calls
// `putAway` instead of closing the window. `putAway` may ask first, if the player would lose
// something.
void interceptBack(Node& open, std::function<void()> putAway);

// Asks whether to leave the game. Until the answer, fights and games stand still.
void askToLeave();
bool isAskedToLeave();

}  // namespace vyn
