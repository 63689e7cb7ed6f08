#pragma once

#include "game/events/common/catch_game/catch_game.h"

namespace vyn {

// The moles as a catching game, for client and server.
CatchGame::Setup hammerSetup();

}  // namespace vyn
