#include "names/mid.h"
#include "server/answers/events/anniversaries/fifth/feast.h"

namespace server {
using vyn::mid;

// The state of all its games.
ANSWER(mid::FIFTH_ANNI_GET_INFO) {
  activityDetails(world, feast);
  Value now = detailsNow(world, feast, {"mono_info", "gacha_info", "party_info", "boss_info"});
  for (const char* other : {"had", "is_collected", "guests"}) now.edit("party_info").remove(other);
  return now;
}

}  // namespace server
