#include "walks/life/habits/campaign.h"

#include "walks/life/habits/raising.h"

// Fights for new stages until two are lost, raises the heroes after each defeat, and sweeps with
// the energy that is left.
namespace vyn {
namespace {

// Turns back the map's pages until this opens something.
bool openOnMap(Resident& player, const std::function<bool()>& open) {
  constexpr int maxPages = 4;
  for (int page = 0; page < maxPages; ++page) {
    player.wait(0.5);
    if (open()) return true;
    if (!player.tap("map_window/previous")) break;
  }
  return false;
}

// The next isle, or that of the elite stages, which may lie some chapters back.
bool openNextStage(Resident& player, const char* page) {
  if (!player.enter("campaign") || !player.tap(format("map_window/pages/%s", page))) return false;
  return openOnMap(player, [&] {
    if (!player.tapAt("map_window/current")) return false;
    player.answerAll();
    return player.sees("map_detail_window/start");
  });
}

// Returns whether there was a fight.
bool fightNextStage(Resident& player) {
  const int before = player.won() + player.lost();
  for (const char* page : {"\"Normal\"", "\"Elite\""}) {
    if (!openNextStage(player, page)) continue;
    player.tapAndAnswer("map_detail_window/start");
    player.goHome();
    if (player.won() + player.lost() > before) return true;
  }
  return false;
}

void fightOn(Resident& player) {
  constexpr int maxFights = 12, maxDefeats = 2;
  const int lost = player.lost();
  for (int fights = 0; fights < maxFights && player.lost() < lost + maxDefeats; ++fights) {
    const int before = player.lost();
    if (!fightNextStage(player)) return;
    if (player.lost() > before) raiseHeroes(player);
  }
}

void fightHiddenBoss(Resident& player) {
  const auto open = [&] { return player.tapAndAnswer("map_window/hidden_boss"); };
  if (player.enter("campaign") && openOnMap(player, open)) {
    player.tapAndAnswer("boss_map_detail_window/start");
  }
}

// Returns whether one of the latest isles was swept.
bool sweepOnce(Resident& player) {
  constexpr int isles = 8;
  for (int isle = isles; isle > 0 && player.enter("campaign"); --isle) {
    if (!player.tapAndAnswer(format("map_window/stage_%d", isle))) continue;
    if (sweepStage(player, 0)) return true;
    if (isInFront("buy_tili")) return false;
  }
  return false;
}

void sweep(Resident& player) {
  constexpr int max = 6;
  for (int times = 0; times < max && sweepOnce(player); ++times) {
  }
}

const Registered<Habit> stages{{"campaign", 30, fightOn}};
const Registered<Habit> bosses{{"bosses", 50, fightHiddenBoss}};
const Registered<Habit> sweeping{{"sweeping", 80, sweep}};

}  // namespace

bool sweepStage(Resident& player, int bottles) {
  for (;; --bottles) {
    if (!player.tap("map_detail_window/multi_button") &&
        !player.tap("map_detail_window/once_button")) {
      return false;
    }
    player.wait(4);
    if (!isInFront("buy_tili")) return isInFront("sweep_window");
    if (bottles == 0 || !player.tap("buy_tili/list[1]")) return false;
    player.stepBack();
  }
}

}  // namespace vyn
