#include "base/windows/window_manager.h"
#include "game/state/player/self_player.h"
#include "walks/walk.h"

namespace vyn {
namespace {

// No screen asks in this form, and a hero can't be written in a walk.
const Registered<WalkStep> askToLend{
    {"ask_to_lend", [](Playthrough&, Words) {
       openWindow("choose_heros_alert", {{"hero", selfPlayer().getHeros().at(1)}});
     }}};

}  // namespace
}  // namespace vyn
