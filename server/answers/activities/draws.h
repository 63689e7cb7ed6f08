#pragma once

#include "server/answers/activities/running.h"

namespace server {

// The server's part of an EventDraw (game/activities/draws/event_draw.h):
//
//   const Draws signpost{Activities::Outing};
Value drawPrizes(const Value& request, Value& player, Game& game);
struct Draws : Registered<RunningActivity> {
  explicit Draws(int activity) : Registered({.id = activity, .claim = drawPrizes}) {}
};

}  // namespace server
