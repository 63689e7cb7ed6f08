#pragma once

#include "game/events/common/catch_game/catch_game.h"

namespace vyn {

// The mine as a catching game, for client and server.
CatchGame::Setup goldSetup();

}  // namespace vyn
