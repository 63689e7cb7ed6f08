#include "game/modes/incubus/battle_unlimit.h"
#include "walks/walk.h"

// Steps in the endless defence:
//
//   defend ready       plays until a hero can be called
//   defend wave N      until that wave has come; those before it just fall
//   defend win|lose    to the end: the enemies fall, or who is defended
//   skip_dialog        taps through what is said before or after it
namespace vyn {
namespace {

void defendStep(Playthrough& game, Words words) {
  auto running = [] { return director().runningScene().as<BattleUnlimit>(); };
  game.waitUntil([&] { return running() && running()->isTicking(); }, "a defence");
  const Ref<BattleUnlimit> scene = running();
  const Defence& defence = scene->defence();
  const std::string& goal = words[0];
  auto isThere = [&] {
    if (goal == "ready") return defence.canSummonHero();
    return goal == "wave" && words.size() > 1 && defence.wave() >= std::stoi(words[1]);
  };
  while (scene->isTicking() && !isThere()) {
    if (goal == "lose") scene->battle().updateHp(defence.mainTarget(), 0);
    if (goal == "win" || goal == "wave") {
      for (const Fighter* enemy : scene->battle().team(TeamType::B)) {
        scene->battle().updateHp(*enemy, 0);
      }
    }
    scene->mainLoop(false);
  }
  game.passTime(scene->isTicking() ? 0.1 : 1.2);
}

void skipDialogStep(Playthrough& game, Words) {
  auto isTalking = [] { return WindowManager::get().isWindowOpen("dialog"); };
  game.waitUntil(isTalking, "a dialog");
  for (int i = 0; i < 100 && isTalking(); ++i) {
    if (findPlace("dialog/touch")) game.tap("dialog/touch");
    game.passTime(0.2);
  }
}

const Registered<WalkStep> skipDialog{{"skip_dialog", skipDialogStep}};
const Registered<WalkStep> defend{{"defend", defendStep, 1}};

}  // namespace
}  // namespace vyn
