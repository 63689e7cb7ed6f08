#pragma once

#include "server/world.h"

// Made-up teams of heroes for the modes where other players stand in the way.
namespace server {

// The level of the player's five best heroes, on average.
int teamLevelOf(const Value& player);

// Five different heroes, by hero id from 1: {table_id, level, star, color}.
Value rivalHeroes(int level);
inline const std::vector<int> rivalIDs{1, 2, 3, 4, 5};

}  // namespace server
