#include "base/tables/misc.h"
#include "base/tables/translation.h"
#include "game/activities/centre/activities_table.h"
#include "game/activities/centre/activity.h"
#include "game/state/player/deed_names.h"
#include "names/Activities.h"
#include "names/CampaignType.h"

namespace vyn {

// Its award waits once the week is over.
static const Registered<Activity> goalsOfTheWeek{
    {.id = Activities::SevendayGoal,
     .counts = {{.place = "win_count", .deed = deed::fightWon, .kind = CampaignType::NORMAL}},
     .steps = [](const ActivityFacts& facts) -> AwardSteps {
       const int64_t goal = tables::misc->getValue("week_goal_wins").integer();
       const int64_t due = facts["end_time"].integer();
       const OptionalCount wins = facts["win_count"];
       return {{.id = 1,
                .text = tr("ACTIVITY_WEEK_GOAL", goal),
                .gifts = {tables::activities->gift(Activities::SevendayGoal)},
                .progress = wins,
                .target = goal,
                .isOpen = due < facts.now,
                .readyAt = wins >= goal ? due + 1 : 0,
                .counter = "is_awarded"}};
     },
     .hasRedMark =
         [](const ActivityFacts& facts) {
           return facts.now > facts["end_time"].integer() && isSingleAwardWaiting(facts);
         }}};

}  // namespace vyn
