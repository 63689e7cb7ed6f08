#pragma once

#include "server/world.h"

namespace server {

// The player among the others by points of achievement: {my_rank, rank_info}.
Value achievementRanking(const Value& player);

// Friends fight for nothing and all day long. It counts for achievements, as every fight, and for
// nothing that pays each day.
void countFriendlyFight(Value& player, bool isWon);

}  // namespace server
