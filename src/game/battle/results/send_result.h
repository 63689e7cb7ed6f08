#pragma once

#include "game/battle/modes/fight.h"

namespace vyn {

// The scene calls it once a round: after the fight and its story, or when the player has left it.
void sendBattleResult(Fight& fight, bool exited = false);
// The same for a hidden fight.
void sendHiddenResult(Fight& fight);
// For the guide's statistics: the story before the battle (1) or after it (2, 3) has been read.
void sendStoryOperationLog(int point);

}  // namespace vyn
