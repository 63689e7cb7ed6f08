#pragma once

#include "game/arenas/arena/arena.h"
#include "game/arenas/common/opponent_team.h"

// How a challenge begins.
namespace vyn {

class BaseWindow;

// Whether fights are allowed now; if not, says so. None take place while the prizes are counted.
bool challengeTimeDeal();
// Whether there is a ticket and the last fight was long enough ago; if not, says so.
bool mayChallenge(int tickets, bool isCoolingDown);
// Asks the server first, then opens the choice of the team with these params and the usual ones.
// `modeType` is 0 for the ordinary arena.
void prepareChallenge(BaseWindow& asker, int modeType, const Value& request, OpponentTeam enemy,
                      Value params);
// The window in which a team of this SelectTeamType is chosen: a setting says which types have the
// newer look.
std::string_view selectionWindow(int type);

}  // namespace vyn
