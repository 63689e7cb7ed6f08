#pragma once

#include "game/ui/rewards/reward_rule_window.h"

namespace vyn {

// The hero whose pieces a prize holds, or 0.
int heroOfPrize(int item);

// All prizes of a pool, six in a line below the titles of their groups. Heroes show their faces.
class PoolListWindow : public RuleWindow {
 protected:
  void addPrizes(const std::vector<Reward>& prizes, bool marksOwned = false);
};

}  // namespace vyn
