#pragma once

#include "server/world.h"

namespace server {

// The player among the others by points of achievement: {my_rank, rank_info}.
Value achievementRanking(const Value& player);

// Fights between friends are free and without limit. So they count for achievements, as every fight
// does, but not for what pays each day.
void countFriendlyFight(Value& player, bool isWon);

}  // namespace server
