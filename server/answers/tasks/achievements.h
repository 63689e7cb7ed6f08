#pragma once

#include "server/world.h"

namespace server {

// The player among the others by points of achievement: {my_rank, rank_info}.
Value achievementRanking(const Value& player);

}  // namespace server
