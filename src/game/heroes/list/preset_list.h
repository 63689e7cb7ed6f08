#pragma once

#include "base/windows/base_window.h"
#include "game/state/hero/teams/saved_teams.h"

// The player's saved teams, as the roster and the window "hero_preset" list them. Both lists are
// notified of every change by HERO_PRESET_REFRESH.
namespace vyn {

std::string presetCountText();  // "New team (3/10)"

void beginPreset();  // unless there is no room for another
void adjustPreset(const SavedTeams::Team& team);
void offerToDeletePreset(BaseWindow& asker, const SavedTeams::Team& team);

}  // namespace vyn
