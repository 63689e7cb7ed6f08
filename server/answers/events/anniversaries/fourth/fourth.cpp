#include "names/Activities.h"
#include "names/mid.h"
#include "server/answers/activities/activity_rounds.h"

namespace server {
using vyn::Activities;
using vyn::mid;

// All that its games keep, as the details have it.
ANSWER(mid::FOURTH_ANNI_GET_INFO) {
  activityDetails(world, Activities::FourthAnniversary);
  const Value record = activityRecord(world, Activities::FourthAnniversary);
  Value reply = record["details"];
  return reply.set("start_time", record["start_time"]).set("end_time", record["end_time"]);
}

}  // namespace server
