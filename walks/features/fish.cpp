#include "base/windows/scenes.h"
#include "names/BattleType.h"
#include "walks/walk.h"

// fish_fight FISH FISH    a new fight between these two, with nothing at stake
namespace vyn {
namespace {

void fishFightStep(Playthrough& game, Words words) {
  director().pushScene(makeScene("FishBattleCreate", {{"battleType", BattleType::Normal},
                                                      {"fighterATableID", words[0]},
                                                      {"fighterBTableID", words[1]}}));
  game.waitUntil([] { return WindowManager::get().isWindowOpen("fight_fish_battle"); },
                 "a fish fight");
}
const Registered<WalkStep> fishFight{{"fish_fight", fishFightStep, 2}};

}  // namespace
}  // namespace vyn
