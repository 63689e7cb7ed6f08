#include "walks/life/habits/raising.h"

// Fights for new stages until two are lost, raises the heroes after each defeat, and sweeps with
// the energy that is left.
namespace vyn {
namespace {

// The next isle, or that of the elite stages, which may lie some chapters back.
bool openNextStage(Resident& player, const char* page) {
  if (!player.enter("campaign") || !player.tap(std::string("map_window/pages/") + page)) {
    return false;
  }
  for (int chapter = 0; chapter < 4; ++chapter) {
    player.wait(0.5);
    if (player.tapAt("map_window/current")) {
      player.answerAll();
      if (player.sees("map_detail_window/start")) return true;
    }
    if (!player.tap("map_window/previous")) break;
  }
  return false;
}

// Answers whether there was a fight.
bool fightNextStage(Resident& player) {
  const int before = player.won() + player.lost();
  for (const char* page : {"\"Normal\"", "\"Elite\""}) {
    if (!openNextStage(player, page)) continue;
    player.tap("map_detail_window/start");
    player.answerAll();
    player.goHome();
    if (player.won() + player.lost() > before) return true;
  }
  return false;
}

void fightOn(Resident& player) {
  constexpr int mostFights = 12, mostDefeats = 2;
  const int lost = player.lost();
  for (int fights = 0; fights < mostFights && player.lost() < lost + mostDefeats; ++fights) {
    const int before = player.lost();
    if (!fightNextStage(player)) return;
    if (player.lost() > before) raiseHeroes(player);
  }
}

void fightHiddenBoss(Resident& player) {
  if (!player.enter("campaign")) return;
  for (int chapter = 0; chapter < 4; ++chapter) {
    player.wait(0.5);
    if (player.tap("map_window/hidden_boss")) {
      player.answerAll();
      player.tap("boss_map_detail_window/start");
      return player.answerAll();
    }
    if (!player.tap("map_window/previous")) return;
  }
}

// Answers whether one of the latest isles was swept.
bool sweepOnce(Resident& player) {
  constexpr int isles = 8;
  for (int isle = isles; isle > 0 && player.enter("campaign"); --isle) {
    if (!player.tap("map_window/stage_" + std::to_string(isle))) continue;
    player.answerAll();
    if (!player.tap("map_detail_window/multi_button") &&
        !player.tap("map_detail_window/once_button")) {
      continue;
    }
    player.wait(4);
    return isInFront("sweep_window");
  }
  return false;
}

void sweep(Resident& player) {
  constexpr int most = 6;
  for (int times = 0; times < most && sweepOnce(player); ++times) {
  }
}

const Registered<Habit> stages{{"campaign", 30, fightOn}};
const Registered<Habit> bosses{{"bosses", 50, fightHiddenBoss}};
const Registered<Habit> sweeping{{"sweeping", 80, sweep}};

}  // namespace
}  // namespace vyn
