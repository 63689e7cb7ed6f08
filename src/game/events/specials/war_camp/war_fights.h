#pragma once

#include "engine/core/value.h"

namespace vyn {

class BaseWindow;

// Shows a fight of this CampaignType that the server has played, {report}, and comes back to that
// window. `isWatched`: it was over before.
void showWarFight(const engine::Value& reply, int type, const char* window, bool isWatched = false);
// Opens the choice of a new team's members, or of those of a team that is there.
void editWarTeam(const engine::Value& team = {});

}  // namespace vyn
