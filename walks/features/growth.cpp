#include "base/windows/window_manager.h"
#include "game/state/player/self_player.h"
#include "walks/finger.h"
#include "walks/walk.h"

namespace vyn {

// summon_out: watches a summon to its end, and taps each hero's show away.
static const Registered<WalkStep> summonOut{
    {"summon_out", [](Playthrough& game, Words) {
       WindowManager& windows = WindowManager::get();
       auto isOver = [&] {
         const Ref<Node> buttons = findPlace("summon_result/buttons");
         return !windows.isWindowOpen("summon_hero") && (!buttons || buttons->visible());
       };
       auto showsHero = [&] { return windows.isWindowOpen("summon_hero") && !windows.isMoving(); };
       while (!isOver()) {
         game.waitUntil([&] { return isOver() || showsHero(); }, "the next of a summon");
         const std::string steps[] = {"summon_hero/background"};
         if (showsHero()) takeSteps(game, steps);
       }
     }}};

}  // namespace vyn
