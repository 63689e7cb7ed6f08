#include "base/tables/gift.h"
#include "base/tables/translation.h"
#include "game/ui/icons/item_icon.h"
#include "game/ui/rewards/item_rows.h"
#include "game/ui/rewards/reward_rule_window.h"

namespace vyn {
namespace {

// Rules with a numbered row of rewards for each of `giftIds`, such as the laps of an outing.
class GoHikingRuleWindow : public RewardRuleWindow {
 protected:
  void layout(const Value& params) override {
    RuleWindow::layout(params);
    for (int lap = 0; int gift : params["giftIds"].integers()) {
      addRewards(tr("OUTING_RULE_CIRCLE_ITEM", ++lap), rewardsOfLap(gift));
    }
  }

 private:
  static std::vector<Reward> rewardsOfLap(int gift) {
    const GiftTable& gifts = *tables::gift;
    std::vector<Reward> rewards;
    if (gifts.crystal(gift) > 0) rewards.push_back({CRYSTAL_ICON, gifts.crystal(gift)});
    if (gifts.mana(gift) > 0) rewards.push_back({MANA_ICON, gifts.mana(gift)});
    for (const Reward& item : getFormatItemsByIdNums(gifts.items(gift), gifts.itemNum(gift))) {
      rewards.push_back(item);
    }
    return rewards;
  }
};

WINDOW(GoHikingRuleWindow)

}  // namespace
}  // namespace vyn
