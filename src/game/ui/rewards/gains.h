#pragma once

#include "engine/widgets/scroll_view.h"
#include "game/ui/rewards/reward.h"

namespace vyn {

// Rewards with their names below, as far apart as the row allows; more than four scroll. The icons
// are named "reward_1", "reward_2" and so on.
void showNamedRewards(ScrollView& row, const std::vector<Reward>& rewards);

// What the player has just got: the same, popping in one after the other. Such windows have the
// same background in their layouts:
//
//   picture night style plate size 620,200 at 50%,148
//     clip stage size 612,192 at 4,4
//       picture glory style glory at 50%,50%
void showGains(ScrollView& row, const std::vector<Reward>& gains);

}  // namespace vyn
