#include "base/tables/translation.h"
#include "base/windows/scenes.h"
#include "names/BattleType.h"
#include "walks/walk.h"

// Steps at the reef:
//
//   fish_fight FISH FISH       a new fight between these two, with nothing at stake
//   bite                       waits for one, after the cast
//   pull_line in_time|late     after the cast: while the fish bites, or not at all
//   leave_pier                 also while the line is still in the water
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

void biteStep(Playthrough& game, Words) {
  game.waitUntil([] { return textAt("txt_tips") == tr("ACTIVITY_FISHING_TEXT_38"); }, "a bite");
  game.passTime(0.3);
}
const Registered<WalkStep> bite{{"bite", biteStep}};

void pullLineStep(Playthrough& game, Words words) {
  const bool isLate = words[0] == "late";
  biteStep(game, {});
  if (isLate) game.passTime(2);
  if (!isLate) game.tap("btn_end_1");
  const std::string result = isLate ? "activity_fishing_failure" : "activity_fishing_success";
  game.waitUntil([&] { return WindowManager::get().isWindowOpen(result); }, "the end of the line");
}
const Registered<WalkStep> pullLine{{"pull_line", pullLineStep, 1}};

void leavePierStep(Playthrough& game, Words) {
  if (findPlace("activity_fishing_main/cover")) {
    game.tap("activity_fishing_main/cover");
    game.passTime(1);
  }
  game.tap("activity_fishing_main/return_btn");
  if (findPlace("common_alert/right")) game.tap("common_alert/right");
}
const Registered<WalkStep> leavePier{{"leave_pier", leavePierStep}};

}  // namespace
}  // namespace vyn
