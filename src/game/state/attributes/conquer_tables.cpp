#include "game/state/attributes/conquer_tables.h"

namespace vyn {

ConquerSchoolCampaignTable::ConquerSchoolCampaignTable() {
  parse("conquer_school_campaign");
  for (int id : ids()) {
    regionOfLev_[lev(id)] = region(id);
    lastLevOfRegion_[region(id)] = lev(id);
  }
}

std::map<int, std::vector<int>> ConquerSchoolCampaignTable::teams(int id) const {
  std::map<int, std::vector<int>> all;
  for (int team = 1; has(id) && team <= teams_.count(); ++team) all[team] = teams_(id, team);
  return all;
}

std::map<int, int> ConquerSchoolCampaignTable::fightIDs(int id) const {
  std::map<int, int> all;
  for (int team = 1; has(id) && team <= fightIDs_.count(); ++team) all[team] = fightIDs_(id, team);
  return all;
}

int ConquerSchoolCampaignTable::getRegionByLev(int lev, int loopID) const {
  if (loopID > 1) return lastLevOfRegion_.empty() ? 0 : lastLevOfRegion_.rbegin()->first;
  return lookUp(regionOfLev_, lev);
}

bool ConquerSchoolCampaignTable::checkAttrOpen(int region, int lev, int loopID) const {
  if (region <= 0 || lev <= 0) return false;
  if (loopID > 1) return true;
  const int reached = getRegionByLev(lev);
  return region < reached || (region == reached && lev == lookUp(lastLevOfRegion_, region));
}

}  // namespace vyn
