#pragma once

#include "game/arenas/arena/arena.h"
#include "game/arenas/common/opponent_team.h"

// How a challenge begins.
namespace vyn {

class BaseWindow;

// Says why not, when there is no ticket or the last fight was too short a while ago.
bool mayChallenge(int tickets, bool isCoolingDown);
// Has the server's word, and opens the choice of the team with these params and the usual ones.
void prepareChallenge(BaseWindow& asker, const Value& request, const OpponentTeam& enemy,
                      Value params);

}  // namespace vyn
