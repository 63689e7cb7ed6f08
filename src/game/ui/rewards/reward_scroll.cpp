#include "game/ui/rewards/reward_scroll.h"

#include <algorithm>

#include "game/ui/rewards/item_tips.h"

namespace vyn {

void spreadRewards(ScrollView& row, const std::vector<Reward>& rewards) {
  const auto [width, side] = row.contentSize();
  const auto seen = static_cast<float>(std::min<size_t>(rewards.size(), 4));
  const float gap = (width - side * seen) / (seen + 1);
  float x = gap;
  for (int number = 0; const Reward& reward : rewards) {
    Node& icon = row.add(make<Node>());
    icon.setName("reward_" + std::to_string(++number));
    icon.setContentSize({side, side});
    icon.setPosition(std::exchange(x, x + side + gap), 0);
    setItemAndAddTips(icon, reward.id, reward.count);
  }
  row.setLength(x);
}

}  // namespace vyn
