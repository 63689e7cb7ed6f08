#include "base/tables/hero_ids.h"

#include "base/names/constants.h"
#include "base/tables/misc.h"
#include "base/text/text.h"

namespace vyn {

int getPartnerTypeByTableID(int64_t tableID) {
  if (tableID <= 0) return 0;
  bool isNormal = tableID > tables::misc->partnerTableInitID;
  return isNormal ? PartnerType::NORMAL : PartnerType::SUPER;
}

int getPartnerTypeByPartnerID(int64_t partnerID) {
  if (partnerID <= 0) return 0;
  bool isSuper = partnerID >= tables::misc->superPartnerInitID;
  return isSuper ? PartnerType::SUPER : PartnerType::NORMAL;
}

int getOriginHeroId(int tableID) {
  return tableID > AWAKEN_HERO_START_ID && !isSuperHero(tableID) ? tableID - AWAKEN_HERO_DIFF
                                                                 : tableID;
}

std::string getOriginHeroIds(std::string_view tableIDs) {
  std::vector<int> ids = splitToNumber(tableIDs, '|');
  for (int& id : ids) id = getOriginHeroId(id);
  return joinText(ids, "|");
}

}  // namespace vyn
