#pragma once

#include <cstdint>
#include <optional>

// The calendar of the events, the same for all players. Days are counted as the server's dayOf().
namespace server {

// One run of an activity.
struct Round {
  int64_t firstDay;
  int days = -1;        // without an end
  int closingDays = 0;  // the last of them, in which nothing new is played

  int64_t endDay() const { return firstDay + days; }
  bool hasBegun(int64_t day) const { return day >= firstDay; }
  bool isOver(int64_t day) const { return days >= 0 && day >= endDay(); }
  bool isClosing(int64_t day) const { return days >= 0 && day >= endDay() - closingDays; }
};

// Middle and large events are announced this many days ahead. Every event is still sent for two
// days after its end: on the first it is shown greyed, and on the second the client forgets that it
// was seen.
constexpr int announcedDays = 2, daysAfterEnd = 2;

// Whether the calendar says when it runs.
bool isInCalendar(int activity);
// Whether it only makes the game cheaper or richer for some days.
bool isBonus(int activity);
// A round as long as the calendar says, whenever it begins.
Round roundFrom(int activity, int64_t firstDay);
// The round that players see on this day; nothing for most days of most events. Some count from the
// player's first day.
std::optional<Round> roundOfYear(int activity, int64_t day, int64_t playersFirstDay);

}  // namespace server
