#pragma once

namespace vyn {

// Sets the volumes as the player wants them in battles. What is off in general stays off.
void applyBattleSound();
// The music steps back for an energy skill.
void lowerBattleMusic(bool lowered);
// The theme of home, half as loud: for whoever reads the results.
void playMusicOfResults();
// As they are outside battles: the sounds alone, for the results with their own music, or both.
void restoreEffects();
void restoreSound();

}  // namespace vyn
