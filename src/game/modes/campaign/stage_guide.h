#pragma once

#include "game/guide/guide_window.h"

// The first guide's way over the map and a stage's panel to the choice of the team.
namespace vyn::stageGuide {

// Each does nothing unless it is its turn.
void playOnMap(BaseWindow& map);
void playOnPanel(Node& start);
void onTeamSelectionOpened();

// Begins the guide in the panel of the hidden boss that has just come, if the chapter has one:
// once.
void startBossGuide(int chapter);

}  // namespace vyn::stageGuide
