#pragma once

#include <string>

#include "base/vyn.h"

namespace vyn {

// Stops all other sounds, and plays the fight's own music `own` or else the common one.
void playBattleMusic(const Node& owner, const std::string& own = {});
// Sets the volumes that the player has chosen for fights. What is off in general stays off.
void applyBattleSound();
// Lowers the music during an energy skill, or restores it.
void lowerBattleMusic(bool lowered);
// Makes room for the sound of the end, then plays the home theme at half volume while the player
// reads the results.
void endBattleMusic(Node& scene, bool isWon);
// Restores the volumes used outside fights.
void restoreSound();

}  // namespace vyn
