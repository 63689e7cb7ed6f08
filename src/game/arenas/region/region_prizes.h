#pragma once

#include "game/ui/rewards/reward.h"

// What the region arena pays, as its pages and its rules show it.
namespace vyn {

std::vector<Reward> dailyPrizeOfLevel(int level);
std::vector<Reward> seasonPrizeOfBand(int id);
std::vector<Reward> casualPrizeOfBand(int id);

}  // namespace vyn
