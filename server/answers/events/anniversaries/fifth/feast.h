#pragma once

#include "game/activities/centre/event_calendar_table.h"
#include "names/Activities.h"
#include "server/answers/activities/activity_rounds.h"
#include "server/standings.h"

// What the games of A Hundred Presents share on the server.
namespace server {

constexpr int feast = vyn::Activities::FifthAnniversary;

inline int64_t firstDayOfFeast(const Value& player) {
  return keptRound(player, feast)["first_day"].integer();
}
inline int64_t endOfFeast(const Value& player) {
  return startOfDay(firstDayOfFeast(player) + vyn::tables::eventCalendar->days(feast));
}

}  // namespace server
