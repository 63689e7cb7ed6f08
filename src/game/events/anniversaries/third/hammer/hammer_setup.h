#pragma once

#include "game/events/common/catch_game/catch_game.h"

namespace vyn {

// The moles as a catching game, for the player's side and the server's.
CatchGame::Setup hammerSetup();

}  // namespace vyn
