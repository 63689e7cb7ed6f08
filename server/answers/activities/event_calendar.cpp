#include "server/answers/activities/event_calendar.h"

#include "game/activities/centre/event_calendar_table.h"

namespace server {
using vyn::EventCalendarTable;

namespace {

const EventCalendarTable& calendar() { return *vyn::tables::eventCalendar; }

// The day in the calendar, whose two cycles make a year. Day 1 is a Monday.
constexpr int64_t dayOfYear(int64_t day) {
  return (day + 3) % (2 * EventCalendarTable::daysOfCycle) + 1;
}

bool isHeardOf(int activity, const Round& round, int64_t day) {
  const int ahead = calendar().size(activity) == "small" ? 0 : announcedDays;
  return round.firstDay - ahead <= day && day < round.endDay() + daysAfterEnd;
}

}  // namespace

bool isInCalendar(int activity) { return calendar().days(activity) > 0; }

bool isBonus(int activity) { return calendar().play(activity) == "bonus"; }

Round roundFrom(int activity, int64_t firstDay) {
  return {firstDay, calendar().days(activity), calendar().closingDays(activity)};
}

std::optional<Round> roundOfYear(int activity, int64_t day, int64_t playersFirstDay) {
  if (!isInCalendar(activity)) return std::nullopt;
  const int first = calendar().firstDay(activity), cycle = calendar().cycle(activity);
  if (cycle == EventCalendarTable::OfPlayer) {
    const Round only = roundFrom(activity, playersFirstDay + first - 1);
    return isHeardOf(activity, only, day) ? std::optional(only) : std::nullopt;
  }
  const int period = EventCalendarTable::daysOfCycle * (cycle == EventCalendarTable::Each ? 1 : 2);
  const int offset = cycle == EventCalendarTable::Second ? EventCalendarTable::daysOfCycle : 0;
  // Days since the latest start, 0 when that is today.
  const int64_t passed = (dayOfYear(day) - first - offset + 2 * period) % period;
  for (int64_t begin : {day - passed, day - passed + period}) {
    const Round round = roundFrom(activity, begin);
    if (isHeardOf(activity, round, day)) return round;
  }
  return std::nullopt;
}

}  // namespace server
