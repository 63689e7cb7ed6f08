#pragma once

#include "engine/scene/sprite.h"
#include "game/state/player/self_player.h"

// How windows show the local player.
namespace vyn {

// The player's picture in its frame, as large as the place for it.
void showFace(Node& place, SelfPlayer& player);

// Makes a bar as long as a share of its `whole` width.
void fillBar(Sprite& bar, float whole, float share);
// The same for the experience that has been gained on this level.
void fillExpBar(Sprite& bar, float whole, const SelfPlayer& player);

}  // namespace vyn
