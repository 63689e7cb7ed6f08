#pragma once

#include "game/ui/rewards/reward.h"

// What the region arena pays, and its pages and rules show.
namespace vyn {

std::vector<Reward> dailyPrizeOfLevel(int level);
// Of a band of ranks. The player's level adds to its gold.
std::vector<Reward> seasonPrizeOfBand(int id, int level);
std::vector<Reward> casualPrizeOfBand(int id);
std::vector<Reward> playoffPrizeOfBand(int id);

}  // namespace vyn
