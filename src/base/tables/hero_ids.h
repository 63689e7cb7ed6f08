#pragma once

#include <cstdint>
#include <string>
#include <string_view>

#include "names/PartnerType.h"

namespace vyn {

// What can be read from the ids of heroes. A table id stands for a kind of hero, a partner id for
// one that somebody owns.

// NORMAL or SUPER; 0 for a number that isn't a hero's.
int getPartnerTypeByTableID(int64_t tableID);
int getPartnerTypeByPartnerID(int64_t partnerID);
inline bool isSuperHero(int64_t tableID) {
  return getPartnerTypeByTableID(tableID) == PartnerType::SUPER;
}
// The same hero before it awoke.
int getOriginHeroId(int tableID);
std::string getOriginHeroIds(std::string_view tableIDs);  // "11001002|10001005"

}  // namespace vyn
