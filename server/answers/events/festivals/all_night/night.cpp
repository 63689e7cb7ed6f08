#include "names/Activities.h"
#include "names/mid.h"
#include "server/answers/activities/activity_rounds.h"

// What the games of the Long White Night share. Each keeps its own part of the details.
namespace server {
using vyn::Activities, vyn::mid;

ANSWER(mid::POLAR_NIGHT_INFO) {
  activityDetails(world, Activities::AllNight);
  const Value record = activityRecord(world, Activities::AllNight);
  const Value& details = record["details"];
  return {{"start_time", record["start_time"]},
          {"end_time", record["end_time"]},
          {"fruit", details["fruit"]},
          {"AllNight_slot", details["AllNight_slot"]},
          {"stage", details["stage"]},
          {"pool_info", details["pool_info"]},
          {"gacha_info", {{"award_times", details["gacha_info"]["award_times"]}}},
          {"boss_info", details["boss_info"]}};
}

}  // namespace server
