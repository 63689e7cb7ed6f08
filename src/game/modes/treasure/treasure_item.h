#pragma once

#include "game/ui/rewards/reward.h"

namespace vyn {

// What a team that looks for a TreasureProductType brings home. `amount` is what it would be in
// gold. Nothing for a product that isn't one.
Reward getTreasureItem(int product, int64_t amount);

}  // namespace vyn
