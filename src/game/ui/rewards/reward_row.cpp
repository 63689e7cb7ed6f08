#include "game/ui/rewards/reward_row.h"

#include "base/node_limits.h"
#include "base/pictures/labels.h"
#include "base/text/localizer.h"
#include "game/ui/rewards/item_tips.h"

namespace vyn {
void showRewards(Node& container, const std::vector<Reward>& all, const RewardRow& look) {
  constexpr size_t maxIcons = 40;  // more would be too small to be told apart
  const auto rewards = firstOf(all, maxIcons);
  container.removeAllChildren();
  if (rewards.empty()) return;
  const Size space = container.contentSize();
  float side = look.icon > 0 ? look.icon : space.height;
  float gap = look.gap >= 0 ? look.gap : side / 4;
  const float count = static_cast<float>(rewards.size()), whole = count * (side + gap) - gap;
  if (!look.countsBeside && space.width > 0 && whole > space.width) {
    // Smaller icons, since the numbers on them would shrink with the row.
    side *= space.width / whole;
    gap *= space.width / whole;
  }
  Node& row = container.add(make<Node>());
  float x = 0;
  for (int number = 0; const Reward& reward : rewards) {
    Node& icon = row.add(make<Node>());
    icon.setName("reward_" + std::to_string(++number));
    icon.setContentSize({side, side});
    icon.setPosition(x, 0);
    reward.showIcon(icon, !look.countsBeside);
    if (look.hasTips) addRewardTips(icon, reward);
    x += side;
    if (look.countsBeside) {
      Label& count = row.add(createLabel(countText(reward.count), look.countStyle));
      count.setPosition(x + 6, side / 2);
      x = count.bounds().right();
    }
    x += gap;
  }
  const float width = x - gap;
  row.setContentSize({width, side});
  row.setAnchor(look.align, 0.5f);
  row.setPosition(space.width * look.align, space.height / 2);
  if (space.width > 0 && width > space.width) row.setScale(space.width / width);
  container.cascadeOpacityBelow();  // unavailable rewards are shown paler
}

}  // namespace vyn
