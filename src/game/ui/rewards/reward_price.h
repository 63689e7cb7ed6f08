#pragma once

#include "base/widgets/price_button.h"
#include "game/ui/rewards/reward.h"

namespace vyn {

// How much the player has of a kind of money, by its name; nothing where that belongs to an event.
std::optional<int64_t> ownMoney(const std::string& money);

// Shows on a button what it costs: items, or money by its id below 0.
void setPrice(PriceButton& button, const Reward& price);

}  // namespace vyn
