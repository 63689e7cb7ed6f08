#include "base/tables/translation.h"
#include "game/activities/centre/activities_table.h"
#include "game/activities/centre/award_rule.h"
#include "names/Activities.h"

namespace vyn {
namespace {

// The page that the first guide shows: one gift a day.
const Registered<AwardSteps> dailyGreeting{
    {Activities::NEW_DATE, [](const ActivityFacts& facts) {
       return std::vector<AwardStep>{{.id = 1,
                                      .text = tr("ACTIVITY_GREETING"),
                                      .gift = tables::activities->gift(Activities::NEW_DATE),
                                      .state = AwardStep::stateOf(facts["is_login"], true)}};
     }}};

}  // namespace
}  // namespace vyn
