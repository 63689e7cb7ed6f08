#include "names/Activities.h"
#include "names/mid.h"
#include "server/answers/activities/running.h"

namespace server {
using vyn::Activities, vyn::mid;

// All that its games keep, as the details have it.
ANSWER(mid::FIFTH_ANNI_GET_INFO) {
  activityDetails(game, Activities::FifthAnniversary);
  const Value details = activityRecord(game, Activities::FifthAnniversary)["details"];
  Value reply = Value::record();
  for (const char* part : {"mono_info", "gacha_info", "party_info", "boss_info"}) {
    reply.set(part, details[part]);
  }
  return reply;
}

}  // namespace server
