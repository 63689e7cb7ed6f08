#include "game/battle/scene/battle_scene.h"
#include "walks/walk.h"

// watch_match: watches the rounds of a peak match, and leaves the window that follows each.
namespace vyn {
namespace {

void watchMatchStep(Playthrough& game, Words) {
  const std::string round[] = {"until battle_top", "fight_out", "wait 3", "btn_return", "wait 1"};
  do {
    takeSteps(game, round);
  } while (BattleCreate::running());
}

const Registered<WalkStep> watchMatch{{"watch_match", watchMatchStep}};

}  // namespace
}  // namespace vyn
