#pragma once

#include "base/data/config_table.h"
#include "base/names/constants.h"

namespace vyn {

// The year of events. event_calendar.tsv itself explains how its days are counted, and the server
// starts and ends the rounds (server/answers/activities/event_calendar.h).
struct EventCalendarTable : ConfigTable {
  enum Cycle { OfPlayer = -1, Each = 0, First = 1, Second = 2 };
  static constexpr int daysOfCycle = 56;

  Column<int> cycle{this, "cycle"};
  Column<int> firstDay{this, "first_day"};
  Column<int> days{this, "days", -1};             // -1: for ever
  Column<int> closingDays{this, "closing_days"};  // of these, for spending and claiming
  Column<int> level{this, "level"};               // of the player, from which on it is shown
  Column<std::string> size{this, "size"};         // small, middle or large
  Column<std::string> play{this, "play"};         // what one does in it
  Column<int> editionOf{this, "edition_of"};
  EventCalendarTable() { parse("event_calendar"); }

  // When the games close in a round that ends at `end`.
  int64_t closingTime(int event, int64_t end) const { return end - OneDaySec * closingDays(event); }
};
TABLE(EventCalendarTable, eventCalendar)

}  // namespace vyn
