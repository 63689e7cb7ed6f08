#pragma once

#include "game/arenas/arena/arena.h"
#include "game/arenas/common/opponent_team.h"

// How a challenge begins.
namespace vyn {

class BaseWindow;

// Says so while the day's prizes are counted, when nobody fights.
bool challengeTimeDeal();
// Says why not, when there is no ticket or the last fight was too short a while ago.
bool mayChallenge(int tickets, bool isCoolingDown);
// Has the server's word, and opens the choice of the team with these params and the usual ones.
// `modeType` is 0 for the ordinary arena.
void prepareChallenge(BaseWindow& asker, int modeType, const Value& request, OpponentTeam enemy,
                      Value params);
// The window in which a team of this SelectTeamType is chosen: a setting tells which types have the
// newer look.
std::string_view selectionWindow(int type);

}  // namespace vyn
