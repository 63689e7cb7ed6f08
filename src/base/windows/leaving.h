#pragma once

// The way out, as Escape and the phone's back key take it.
namespace vyn {

// On a desktop Escape leads one step back: it taps the button of the topmost window that does, or
// beside the window. Answers false where no window is left to close.
bool stepBack();

// Asks whether to leave the game. Until the answer, fights and games stand still.
void askToLeave();
bool isAskedToLeave();

}  // namespace vyn
