#include "game/activities/centre/activity.h"
#include "game/activities/centre/activity_fields.h"
#include "names/Activities.h"

namespace vyn {

// Its award waits once the week is over.
static const Registered<Activity> goalsOfTheWeek{
    {.id = Activities::SevendayGoal, .isWaiting = [](const ActivityFacts& facts) {
       return facts.now > facts["end_time"].integer() && isSingleAwardWaiting(facts);
     }}};

}  // namespace vyn
