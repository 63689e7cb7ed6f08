#pragma once

#include "game/battle/modes/battle_mode.h"

// The last step of a fight: the field is cleared, and its end window opens. When the player has
// left already, none of these opens it.
namespace vyn {

// Opens "battle_win", which shows fight.rewards, or "battle_lose".
void finishBattle(Fight& fight);

// -- For modes that end in their own way

// If the window can't be opened, the scene is left. Rewards that the window doesn't show are shown
// in front of it.
void openEndWindow(Fight& fight, EndWindow window);
EndWindow winWindow(const Fight& fight);
// fighterA, fighterB, petA and petB, as end windows take them. The player's side is called A.
Value fighterLists(const Fight& fight, bool playerIsA = true);

// -- For matches

// The win or the loss of a round that brings nothing, as the player's side sees it.
EndWindow roundWindow(const Fight& fight, bool playerIsA = true);
// The same for a round of a match that stays in one scene. With `hasNext`, leaving the window calls
// `nextRound` and then begins that.
void finishSuperArena(Fight& fight, bool hasNext, std::function<void()> nextRound = {});

}  // namespace vyn
