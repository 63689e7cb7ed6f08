#include "game/activities/centre/activity.h"
#include "names/Activities.h"

// The page of A Hundred Presents. Each game adds its own button, and what it gives.
namespace vyn {
namespace {

const Registered<Activity> hundredPresents{
    {.id = Activities::FifthAnniversary,
     .steps = [](const ActivityFacts&) -> AwardSteps { return {}; }}};

}  // namespace
}  // namespace vyn
