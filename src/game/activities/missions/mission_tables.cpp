#include "game/activities/missions/mission_tables.h"

#include "base/data/lists.h"

namespace vyn {

std::vector<int> ActivityPartyTimelineTable::getPartners() const {
  std::vector<int> partners;
  for (int day : ids()) {
    const int partner = partnerId(day);
    if (partner > 0 && !isInTable(partners, partner)) partners.push_back(partner);
  }
  return partners;
}

}  // namespace vyn
