#pragma once

#include "game/events/common/catch_game/catch_game.h"
#include "server/answers/activities/activity_rounds.h"
#include "server/standings.h"

namespace server {

// The server's side of a CatchGame. An event answers the game's requests with it:
//
//   const CatchHost gold{.setup = vyn::goldSetup, .isPossible = &GoldGame::isPossible};
//   ANSWER(mid::FOURTH_ANNIVERSARY_GOLD_START) { return gold.start(request, player, world); }
//
// The record in the details also holds the `run` that is open, with its beginning, and, for the
// server alone, the `last` score while its points can still be multiplied.
struct CatchHost {
  int activity;
  vyn::CatchGame::Setup (*setup)();
  // Whether a run can have this result after this many seconds.
  bool (*isPossible)(int mode, int64_t seconds, int64_t points, int64_t levelsCleared);
  int award = 0;  // an endless run brings awardNum of it per level
  int awardNum = 0;
  // What the first of the ranking and the one in its middle reach in the end.
  int64_t best = 0, middle = 0;

  Value start(const Value& request, Value& player, World& world) const;
  Value end(const Value& request, Value& player, World& world) const;
  Value multiply(Value& player, World& world) const;
  Value exchange(const Value& request, Value& player, World& world) const;
  Value ranking(Value& player, World& world) const;
  int rank(const Value& details, double roundPassed = 1) const;
  // Removes what only the server needs from the details that the client gets.
  void hideOwn(Value& details) const { details.edit(setup().record).remove("last"); }

 private:
  Value& record(World& world) const;
  Standings standings(double roundPassed) const;
};

}  // namespace server
