#pragma once

#include "base/widgets/price_button.h"
#include "game/ui/rewards/reward.h"

namespace vyn {

// Says on a button what it takes out of the bag: items, or money by its number below 0.
void setPrice(PriceButton& button, const Reward& price);

}  // namespace vyn
