#pragma once

namespace vyn {

// Shows the model's latest records in "apply_reward", if that is open.
void refreshRewardWindow();

}  // namespace vyn
