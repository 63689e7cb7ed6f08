#pragma once

#include <limits>

#include "server/answers/activities/activity_rounds.h"
#include "server/standings.h"

namespace server {

// The server's part of a RankedActivity (game/activities/wishes/ranked_activity.h):
//
//   const Registered<ServedActivity> ranks{ranked<Activities::NewCandle>()};
//
// If clients ask for the ranks with a separate message, answer it with ranksNow(), and register
// rankPrizes<>() instead.
Value ranksNow(World& world, int activity);
void tellRanks(int activity, Value& details, const Value& player, int64_t now);
void payForRank(int activity, const Value& details, Value& player);

// The rivals of an activity: the same during a whole round, with their final scores at its end:
//
//   const Standings throwers = inRound(Activities::SnowBall, player, world.now(),
//                                      {.best = 180, .middle = 55});
constexpr int64_t atEndOfRound = std::numeric_limits<int32_t>::max();
Standings inRound(int activity, const Value& player, int64_t now, Standings rivals);

template <int activity>
ServedActivity rankPrizes() {
  return {.id = activity, .end = [](const Value& details, Value& player) {
            payForRank(activity, details, player);
          }};
}

template <int activity>
ServedActivity ranked() {
  ServedActivity row = rankPrizes<activity>();
  row.tell = [](Value& details, const Value& player, World& world) {
    tellRanks(activity, details, player, world.now());
  };
  return row;
}

}  // namespace server
