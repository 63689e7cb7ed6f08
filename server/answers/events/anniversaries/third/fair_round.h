#pragma once

#include "game/activities/centre/event_calendar_table.h"
#include "game/events/anniversaries/third/third_tables.h"
#include "names/Activities.h"
#include "server/answers/activities/activity_rounds.h"
#include "server/standings.h"
#include "server/world.h"

// The current round of the founders' fair.
namespace server {

constexpr int foundersFair = vyn::Activities::ThirdAnniversary;

inline int64_t firstDayOfFair(const Value& player) {
  return keptRound(player, foundersFair)["first_day"].integer();
}
// How much of it has passed, from 0 to 1.
inline double fairPassed(const Value& player, int64_t now) {
  const int64_t day = firstDayOfFair(player);
  return elapsedFraction(startOfDay(day),
                         startOfDay(day + vyn::tables::eventCalendar->days(foundersFair)), now);
}
inline int secondOfDay(int64_t now) { return static_cast<int>(now - startOfDay(dayOf(now))); }

}  // namespace server
