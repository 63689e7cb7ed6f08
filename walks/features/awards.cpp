#include "base/windows/window_manager.h"
#include "walks/walk.h"

namespace vyn {

// "see_awards": lets the heroes and the list of a reward go by.
static const Registered<WalkStep> seeAwards{
    {"see_awards", [](Playthrough& game, Words) {
       for (bool hasSeen = true; hasSeen;) {
         game.passTime(0.5);
         hasSeen = withWindow("summon_hero", [](BaseWindow& window) { window.close(); }) ||
                   withWindow("alert_award", [](BaseWindow& window) { window.close(); });
       }
     }}};

}  // namespace vyn
