#pragma once

#include "server/answers/activities/activity_rounds.h"

namespace server {

// The server's part of an EventDraw (game/activities/draws/event_draw.h):
//
//   const Draws signpost{Activities::Outing};
Value drawPrizes(const Value& request, Value& player, World& world);
bool hasFreeDraw(const vyn::ActivityFacts& facts);
struct Draws : Registered<ServedActivity> {
  explicit Draws(int activity)
      : Registered({.id = activity, .hasRedMark = hasFreeDraw, .claim = drawPrizes}) {}
};

// Makes the draws that were earned but not used by the end of the round, and mails their prizes.
// The details count them like any others.
void mailDrawsLeft(const Value& record, Value& details, Value& player);

}  // namespace server
