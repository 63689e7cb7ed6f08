#pragma once

#include "engine/widgets/scroll_view.h"
#include "game/ui/rewards/reward.h"

namespace vyn {

// Icons as high as the row, named as showRewards() does. Up to four are spread evenly; more are
// spaced as four would be, and the row scrolls.
void spreadRewards(ScrollView& row, const std::vector<Reward>& rewards);

}  // namespace vyn
