#include "game/coop/illusion/illusion_tables.h"

namespace vyn {

std::vector<int> IllusionCampaignTable::skillId(int id) const {
  if (!has(id)) return {};
  std::vector<int> skills;
  for (const Column<int>& skill : skills_) skills.push_back(skill(id));
  return skills;
}

int IllusionCampaignTable::nextBoss(int id) const {
  // More steps than there are rows would mean a cycle.
  for (size_t steps = 0; steps < size(); ++steps) {
    id = next_(id);
    if (!has(id)) break;
    if (isHidden_(id) == 0) return id;
  }
  return 0;
}

}  // namespace vyn
