#include "game/modes/pet_tower/pet_campaign_table.h"

#include "base/tables/misc.h"
#include "names/PetCampaignFloorType.h"

namespace vyn {

PetCampaignTable::PetCampaignTable() {
  parse("pet_campaign", "campaign_id");
  std::vector<Reward> sum;
  for (int id : ids()) {
    stages_[{type_(id), floor_(id)}] = id;
    if (type_(id) != PetCampaignFloorType::NORMAL) continue;
    for (const Reward& item : rewards(type_(id), floor_(id), 0, false)) {
      const auto known = std::ranges::find(sum, item.id, &Reward::id);
      (known == sum.end() ? sum.emplace_back(Reward{item.id}) : *known).count += item.count;
    }
    std::ranges::stable_sort(floorItems_[floor_(id)] = sum, std::greater(), &Reward::count);
  }
}

int PetCampaignTable::getMaxLimitFloor(int type) const {
  int count = 0;
  while (getCampaignId(type, count + 1) != 0) ++count;
  return count;
}

std::vector<Reward> PetCampaignTable::rewards(int type, int floor, int vip, bool isFirstWin) const {
  const bool vip6 = vip >= 6;
  std::vector<Reward> all;
  auto add = [&all](const Numbers& items, const Numbers& counts) {
    std::ranges::copy(rewardsOf(items, counts), std::back_inserter(all));
  };
  if (isFirstWin) add(getFirstDrop(type, floor), getFirstDropNum(type, floor, vip6));
  add(getItem(type, floor), getItemNum(type, floor, vip6));
  return all;
}

int64_t PetCampaignTable::getSweepTime(int from, int to) const {
  return static_cast<int64_t>((to - from) * tables::misc->petSweepLayerTime);
}

int64_t PetCampaignTable::speedUpCost(int64_t seconds) const {
  const int64_t ofFloor = std::max<int64_t>(getSweepTime(0, 1), 1);
  return (std::max<int64_t>(seconds, 0) + ofFloor - 1) / ofFloor * tables::misc->petSweepLayerCost;
}

}  // namespace vyn
