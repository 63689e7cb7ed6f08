#include "names/mid.h"
#include "server/answers/events/anniversaries/fifth/feast.h"

namespace server {
using vyn::mid;

// All that its games keep, as the details have it.
ANSWER(mid::FIFTH_ANNI_GET_INFO) {
  activityDetails(world, feast);
  const Value details = activityRecord(world, feast)["details"];
  Value reply = Value::record();
  for (const char* part : {"mono_info", "gacha_info", "party_info", "boss_info"}) {
    reply.set(part, details[part]);
  }
  return reply;
}

}  // namespace server
