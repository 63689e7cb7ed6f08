#include "base/registered.h"
#include "base/windows/window_manager.h"
#include "game/modes/common/dialogue_window.h"
#include "walks/walk.h"

namespace vyn {
namespace {

Ref<DialogueWindow> openDialogue() {
  for (const Ref<BaseWindow>& window : WindowManager::get().windows()) {
    const Ref<DialogueWindow> talk = window.as<DialogueWindow>();
    if (talk && WindowManager::isReady(*talk)) return talk;
  }
  return {};
}

// Taps a dialogue through, and takes the first of all options. None may have come.
const Registered<WalkStep> talkOut{
    {"talk_out", [](Playthrough& game, Words) {
       const auto take = [&](std::string step) { takeSteps(game, {&step, 1}); };
       take("wait 1.2");
       for (int taps = 0; taps < 50; ++taps) {
         const Ref<DialogueWindow> talk = openDialogue();
         if (!talk) return;
         take(talk->name() + (talk->node("list")->visible() ? "/list[1]/btn" : "/touch"));
       }
     }}};

}  // namespace
}  // namespace vyn
