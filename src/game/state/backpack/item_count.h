#pragma once

#include "game/state/player/self_player.h"

namespace vyn {

// How many of an item the player has.
inline int64_t itemCount(int item) { return selfPlayer().getBackpack().getItemNumByID(item); }

}  // namespace vyn
