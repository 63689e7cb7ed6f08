#pragma once

#include "server/answers/activities/running.h"

namespace server {

// The server's part of a RankedActivity (game/activities/wishes/ranked_activity.h):
//
//   const Registered<RunningActivity> ranks{ranked<Activities::NewCandle>()};
void tellRanks(int activity, Value& details, const Value& player, int64_t now);
void payForRank(int activity, const Value& details, Value& player);

template <int activity>
RunningActivity ranked() {
  return {
      .id = activity,
      .tell = [](Value& details, const Value& player,
                 Game& game) { tellRanks(activity, details, player, game.now()); },
      .end = [](const Value& details, Value& player) { payForRank(activity, details, player); }};
}

}  // namespace server
