#include "game/activities/centre/activity.h"
#include "game/events/minigames/fish/fish_misc.h"
#include "game/ui/window.h"
#include "names/Activities.h"

namespace vyn {
namespace {

// The Reef League: anglers at the pier, and fish that fight for their bettors.
const Registered<Activity> reefLeague{
    {.id = Activities::FISH,
     .steps =
         [](const ActivityFacts&) {
           return AwardSteps{{.id = 1,
                              .text = tr("REEF_BASKET"),
                              .gifts = {tables::fishMisc->dailyBasket},
                              .isDaily = true,
                              .counter = "is_awards.1"}};
         },
     .entries = {{.text = "REEF_FISHING", .feature = "activity_fishing_main"},
                 {.text = "REEF_GAMBLING", .feature = "fish_gambling_main"}}}};

}  // namespace
}  // namespace vyn
