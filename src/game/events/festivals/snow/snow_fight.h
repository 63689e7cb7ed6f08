#pragma once

#include "engine/core/value.h"

// The way into a fight of the snowmen.
namespace vyn {

// Lets the player choose who fights beside the snowman, against a neighbour. `enemy` is the reply
// with the neighbour's heros and enemy_info.
void chooseSnowTeam(const engine::Value& enemy);
// Lets the player choose who defends him.
void chooseSnowDefense();

}  // namespace vyn
