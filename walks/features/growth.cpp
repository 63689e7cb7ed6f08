#include "base/windows/window_manager.h"
#include "game/heroes/summon/summon_result_window.h"
#include "walks/walk.h"

namespace vyn {

// summon_out: watches a summon to its end, and taps each hero's show away.
static const Registered<WalkStep> summonOut{
    {"summon_out", [](Playthrough& game, Words) {
       WindowManager& windows = WindowManager::get();
       auto isRevealing = [](const Ref<BaseWindow>& window) {
         const Ref<Node> buttons = window->nodeByName("buttons");
         return window.as<SummonResultWindow>() && buttons && !buttons->visible();
       };
       auto isOver = [&] {
         return !windows.isWindowOpen("summon_hero") &&
                std::ranges::none_of(windows.windows(), isRevealing);
       };
       auto showsHero = [&] { return windows.isWindowOpen("summon_hero") && !windows.isMoving(); };
       while (!isOver()) {
         game.waitUntil([&] { return isOver() || showsHero(); }, "the next of a summon");
         const std::string steps[] = {"summon_hero/background"};
         if (showsHero()) takeSteps(game, steps);
       }
     }}};

}  // namespace vyn
