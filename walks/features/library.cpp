#include "base/registered.h"
#include "base/windows/window_manager.h"
#include "walks/walk.h"

namespace vyn {
namespace {

// "wedding_out": taps through the ceremony and the vow.
const Registered<WalkStep> weddingOut{
    {"wedding_out", [](Playthrough& game, Words) {
       constexpr int maxTaps = 20;
       for (int tap = 0; tap < maxTaps && WindowManager::get().isWindowOpen("get_married"); ++tap) {
         const bool speaks = WindowManager::get().isWindowOpen("hero_talk_wnd");
         const std::string steps[] = {speaks ? "hero_talk_wnd/container" : "get_married/background",
                                      "wait 1"};
         takeSteps(game, steps);
       }
     }}};

}  // namespace
}  // namespace vyn
