#include "game/arenas/arena/arena_reward.h"

#include <algorithm>
#include <cmath>

#include "base/tables/function_open.h"
#include "game/ui/rewards/item_rows.h"
#include "names/FunctionID.h"

namespace vyn {

std::vector<int> DailyPrizeTable::getRangeTable() const {
  std::vector<int> bounds;
  for (int id = 1; has(id); ++id) bounds.push_back(range(id));
  return bounds;
}

std::vector<Reward> DailyPrizeTable::dailyRewards(int id) const {
  std::vector<Reward> rewards = getFormatItemsByIdNums(dailyItem(id), dailyItemNum(id));
  rewards.insert(rewards.begin(),
                 {moneyReward("crystal", dailyCrystal(id)), moneyReward("mana", dailyMana(id)),
                  moneyReward(coin_, dailyArenaCoin(id))});
  std::erase_if(rewards, [](const Reward& reward) { return reward.count == 0; });
  return rewards;
}

double ArenaRewardTable::rankRewardCrystal(int id) const {
  const bool isChanged = tables::functionOpen->open_control(FunctionID::ID_REWARD_CHANGE) == 1;
  return isChanged ? changedRate_(id) : rate_(id);
}

int ArenaRewardTable::climbReward(int oldRank, int newRank) const {
  const int last = bands.count();
  if (last == 0) return 0;
  double total = 0;
  for (int id = 1; id <= last; ++id) {
    const int worst = id == last ? oldRank : std::min(oldRank, range(id));
    total += std::max(worst - std::max(newRank, range(id - 1)), 0) * rankRewardCrystal(id);
  }
  return std::max(static_cast<int>(std::ceil(total)), 1);
}

}  // namespace vyn
