#include "names/Activities.h"
#include "names/mid.h"
#include "server/answers/activities/activity_rounds.h"

// What the Cocoa Feast's games share. Each keeps its own part of the details.
namespace server {

using vyn::Activities, vyn::mid;

ANSWER(mid::CHOCOLATE_INFO) {
  activityDetails(world, Activities::CHOCOLATE);
  const Value record = activityRecord(world, Activities::CHOCOLATE);
  return detailsNow(world, Activities::CHOCOLATE, {"fruit", "chocolate_slot", "pool"})
      .set("start_time", record["start_time"])
      .set("end_time", record["end_time"])
      .set("stage", isActivityPlayable(world, Activities::CHOCOLATE) ? 1 : 2);
}

}  // namespace server
