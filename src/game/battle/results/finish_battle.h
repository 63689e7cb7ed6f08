#pragma once

#include "game/battle/modes/battle_mode.h"

// The last step of a fight: the field is cleared, and its end window opens. When the player has
// left already, none of these shows anything.
namespace vyn {

// Opens "battle_win" or "battle_lose", and gives the player what was won, unless settleBattle()
// has.
//
//   reply  favor, exps, tutorCoin, star_crystal, awards.awards, and what the mode's winFields name
//   data   what the result has put together, such as items, mana and a guild boss's progress
void finishBattle(Fight& fight, const Value& reply = {}, const Value& data = {});
// Gives it at once, for a result that waits or shows something before it finishes. What the server
// has granted is then the player's also if the login comes anew meanwhile, or nobody waits.
void settleBattle(Fight& fight, const Value& reply = {}, const Value& data = {});

// -- Its pieces, for modes that end in their own way

// Where the window can't be opened, the scene is left.
void openEndWindow(Fight& fight, EndWindow window);
// Gives the player what the window of a win tells. openEndWindow() does so by itself.
void creditEnd(const Fight& fight, EndWindow& window);
// Shows what the replies have brought and nobody has shown yet. openEndWindow() does so by itself.
void showGained(Fight& fight);
// Closes "battle_lose" or "battle_win", whichever is open.
void closeBattleEndWindow(std::function<void()> closed);

// fighterA, fighterB, petA and petB, as end windows take them. The player's side is called A.
Value fighterLists(const Fight& fight, bool playerIsA = true);
// The win or the loss of a fight that brings nothing, as the player's side sees it.
EndWindow roundWindow(const Fight& fight, bool playerIsA = true);
// The same for a round of a match that stays in one scene. With `hasNext`, leaving the window calls
// `nextRound` and then begins that.
void finishSuperArena(Fight& fight, bool hasNext, std::function<void()> nextRound = {});

// Adds the reply's `items` to what the window of the win shows and gives, unless it is a replay.
void appendDrops(Fight& fight, const Value& items);
// Shows the rewards of a fight that the server has played, once: they came with the params under
// this key, and became the player's when the server's reply was read.
void showAwards(Fight& fight, const char* key);

}  // namespace vyn
