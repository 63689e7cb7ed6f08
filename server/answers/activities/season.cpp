#include "server/answers/activities/season.h"

#include "game/activities/centre/season_table.h"

namespace server {
using vyn::SeasonTable;

namespace {

const SeasonTable& season() { return *vyn::tables::season; }

// The year's first day 1 was a Monday.
constexpr int64_t dayOfYear(int64_t day) { return (day + 3) % (2 * SeasonTable::daysOfCycle) + 1; }

bool isHeardOf(int activity, const Round& round, int64_t day) {
  const int ahead = season().size(activity) == "small" ? 0 : announcedDays;
  return round.firstDay - ahead <= day && day < round.endDay() + daysAfterEnd;
}

}  // namespace

bool isInCalendar(int activity) { return season().days(activity) > 0; }

bool isBonus(int activity) { return season().play(activity) == "bonus"; }

Round roundFrom(int activity, int64_t firstDay) {
  return {firstDay, season().days(activity), season().closingDays(activity)};
}

std::optional<Round> roundOfYear(int activity, int64_t day, int64_t playersFirstDay) {
  if (!isInCalendar(activity)) return std::nullopt;
  const int first = season().firstDay(activity), cycle = season().cycle(activity);
  if (cycle == SeasonTable::OfPlayer) {
    const Round only = roundFrom(activity, playersFirstDay + first - 1);
    return isHeardOf(activity, only, day) ? std::optional(only) : std::nullopt;
  }
  const int period = SeasonTable::daysOfCycle * (cycle == SeasonTable::Each ? 1 : 2);
  const int offset = cycle == SeasonTable::Second ? SeasonTable::daysOfCycle : 0;
  // Since the latest begin, today's included.
  const int64_t passed = (dayOfYear(day) - first - offset + 2 * period) % period;
  for (int64_t begin : {day - passed, day - passed + period}) {
    const Round round = roundFrom(activity, begin);
    if (isHeardOf(activity, round, day)) return round;
  }
  return std::nullopt;
}

}  // namespace server
