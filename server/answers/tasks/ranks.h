#pragma once

#include "base/registered.h"
#include "server/world.h"

namespace server {
using vyn::Registered;

// A ranking of LOAD_RANK_LIST. `of` returns {my_rank, rank_info}.
struct OwnRanking {
  int subType;  // of SubRankType
  Value (*of)(const Value& player);
};

// The answer for a ranking of which only the player's score is stored. The invented rivals start
// with `best`, and the player is placed among them by score.
Value rankingByScore(const Value& player, int subType, int64_t own, int64_t best);

}  // namespace server
