#pragma once

#include "game/ui/rewards/reward.h"

namespace vyn {

// What a treasure hunt brings. Its numbers for money are others than those of shops and mails, so
// they become a picture here and go no further.

// An item, or below 0 one of the hunt's kinds of money.
Reward treasureReward(int id, int64_t count);
// What a team brings home that looks for a TreasureProductType. `amount` is what it would be in
// gold. Nothing for a product that isn't one.
Reward getTreasureItem(int product, int64_t amount);

}  // namespace vyn
