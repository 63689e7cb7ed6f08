#pragma once

#include "engine/core/value.h"

// The way into a fight of the snowmen.
namespace vyn {

// Lets the player choose who fights beside the snowman, against this neighbour: the reply that
// tells of the neighbour's heros and enemy_info.
void chooseSnowTeam(const engine::Value& enemy);
// Likewise who defends him.
void chooseSnowDefense();

}  // namespace vyn
