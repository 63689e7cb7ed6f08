#include "names/Activities.h"
#include "names/mid.h"
#include "server/answers/activities/activity_rounds.h"

// What the games of the Long White Night share. Each keeps its own part of the details.
namespace server {
using vyn::Activities, vyn::mid;

ANSWER(mid::POLAR_NIGHT_INFO) {
  activityDetails(world, Activities::AllNight);
  const Value record = activityRecord(world, Activities::AllNight);
  Value reply{{"start_time", record["start_time"]}, {"end_time", record["end_time"]}};
  for (const char* part :
       {"fruit", "AllNight_slot", "stage", "pool_info", "gacha_info", "boss_info"}) {
    reply.set(part, record["details"][part]);
  }
  return reply;
}

}  // namespace server
