#include "game/events/minigames/fish/fishing/fishing_tables.h"

#include <algorithm>

#include "game/activities/centre/activity_fields.h"
#include "game/events/minigames/fish/fights/fish_table.h"
#include "names/mid.h"

namespace vyn {

int ActivityFishShopTable::getItemNum() const {
  int count = 0;
  while (itemID(count + 1) > 0) ++count;
  return count;
}

using Items = const std::vector<int>&;
const FishingGear FishingGear::rod{"btn_rod", "fishing_rod", mid::ACTIVITY_FISHING_CHANGE_ROD,
                                   []() -> Items { return tables::fishMisc->rods; }, false};
const FishingGear FishingGear::hook{"btn_hook", "fishhook", mid::ACTIVITY_FISHING_CHANGE_HOOK,
                                    []() -> Items { return tables::fishMisc->hooks; }, false};
const FishingGear FishingGear::bait{"btn_bait", "fishing_bait", mid::ACTIVITY_FISHING_CHANGE_BAIT,
                                    []() -> Items { return tables::fishMisc->baits; }, true};

int FishingGear::item(int64_t place) const {
  const std::vector<int>& all = items();
  return place >= 1 && place <= std::ssize(all) ? all[static_cast<size_t>(place) - 1] : 0;
}

FishingLevel fishingLevel(int64_t exp) {
  FishingLevel level{.exp = exp};
  for (int need : tables::fishMisc->levelsExp) {
    level.need = need;
    if (need > level.exp) return level;
    level.exp -= need;
    ++level.lev;
  }
  level.need = 0;
  return level;
}

int caughtKinds(const Value& collect) {
  return static_cast<int>(std::ranges::count_if(
      collect.fields(), [](const auto& fish) { return fish.second["count"].integer() > 0; }));
}

bool isBookDue(const Value& details) {
  return caughtKinds(details["self_collect"]) == ActivityFishTable::count &&
         details["is_award"].integer() == 0;
}

void countCatch(Value& details, int fish, double weight) {
  addToField(details, "fishing_info.fishing_exp", tables::activityFish->exp(fish));
  Value& own = details.edit("self_collect").edit(std::to_string(fish));
  addToField(own, "count", 1);
  if (weight > own["max_weight"].number()) own.set("max_weight", weight);
}

}  // namespace vyn
