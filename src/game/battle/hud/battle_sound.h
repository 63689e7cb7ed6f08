#pragma once

#include <string>

#include "base/vyn.h"

namespace vyn {

// Other sounds end, and a fight's own music begins, or that of all fights.
void playBattleMusic(const Node& owner, const std::string& own = {});
// Sets the volumes as the player wants them in fights. What is off in general stays off.
void applyBattleSound();
// The music steps back for an energy skill.
void lowerBattleMusic(bool lowered);
// The music makes room for the sound of the end, and then for the theme of home, half as loud,
// while the results are read.
void endBattleMusic(Node& scene, bool isWon);
// Sounds are as loud as outside fights.
void restoreSound();

}  // namespace vyn
