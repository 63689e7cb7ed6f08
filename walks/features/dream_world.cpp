#include "base/registered.h"
#include "base/windows/window_manager.h"
#include "walks/walk.h"

namespace vyn {
namespace {

// Taps a dialogue of the dream world through, and takes the first of all options.
const Registered<WalkStep> dreamTalkOut{
    {"dream_talk_out", [](Playthrough& game, Words) {
       const auto take = [&](std::string step) { takeSteps(game, {&step, 1}); };
       const Ref<BaseWindow> talk = WindowManager::get().getWindow("dream_world_story");
       take("wait 1.2");
       for (int taps = 0; taps < 50 && talk && WindowManager::isReady(*talk); ++taps) {
         take(talk->node("list")->visible() ? "dream_world_story/list[1]/btn"
                                            : "dream_world_story/touch");
       }
     }}};

}  // namespace
}  // namespace vyn
