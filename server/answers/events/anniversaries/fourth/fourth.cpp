#include "names/Activities.h"
#include "names/mid.h"
#include "server/answers/activities/activity_rounds.h"

namespace server {
using vyn::Activities;
using vyn::mid;

// What its games keep, as the details have it. The painting board has an answer of its own.
ANSWER(mid::FOURTH_ANNI_GET_INFO) {
  activityDetails(world, Activities::FourthAnniversary);
  const Value record = activityRecord(world, Activities::FourthAnniversary);
  Value reply =
      detailsNow(world, Activities::FourthAnniversary, {"mine_info", "act_catch", "act_campaign"});
  return reply.set("start_time", record["start_time"])
      .set("end_time", record["end_time"])
      .set("stage", isActivityPlayable(world, Activities::FourthAnniversary) ? 1 : 2);
}

}  // namespace server
