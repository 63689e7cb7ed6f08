#pragma once

#include "base/registered.h"
#include "server/game.h"

namespace server {
using vyn::Registered;

// What the player has earned in a ranking of LOAD_RANK_LIST. The made-up others begin with `best`,
// and the player stands among them where the score belongs.
struct RankedScore {
  int subType;  // of SubRankType
  int64_t best;
  int64_t (*of)(const Value& player);
};

// A ranking that its feature keeps itself. It answers {my_rank, rank_info}.
struct OwnRanking {
  int subType;
  Value (*of)(const Value& player);
};

}  // namespace server
