#include "names/Activities.h"
#include "names/mid.h"
#include "server/answers/activities/activity_rounds.h"

// What the Cocoa Feast's games share. Each keeps its own part of the details.
namespace server {

using vyn::Activities, vyn::mid;

ANSWER(mid::CHOCOLATE_INFO) {
  const Value details = activityDetails(world, Activities::CHOCOLATE);
  const Value record = activityRecord(world, Activities::CHOCOLATE);
  Value reply{{"start_time", record["start_time"]},
              {"end_time", record["end_time"]},
              {"stage", isActivityPlayed(world, Activities::CHOCOLATE) ? 1 : 2}};
  for (const char* part : {"fruit", "chocolate_slot", "pool"}) reply.set(part, details[part]);
  return reply;
}

}  // namespace server
