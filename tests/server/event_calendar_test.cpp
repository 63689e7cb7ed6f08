#include "server/answers/activities/event_calendar.h"

#include <gtest/gtest.h>

#include <set>

#include "engine/core/singleton.h"
#include "engine/files/files.h"
#include "engine/files/paths.h"
#include "game/activities/centre/event_calendar_table.h"
#include "names/Activities.h"

namespace server {
namespace {

using vyn::EventCalendarTable;

// 27 December 2026, as dayOf() counts.
constexpr int64_t today = 20'814, year = 2 * EventCalendarTable::daysOfCycle;

// The calendar's events that run on this day, without those that count from a player's own.
std::vector<int> eventsOn(int64_t day) {
  std::vector<int> running;
  for (int id : vyn::tables::eventCalendar->ids()) {
    if (vyn::tables::eventCalendar->cycle(id) == EventCalendarTable::OfPlayer) continue;
    const std::optional<Round> round = roundOfYear(id, day, today);
    if (round && round->hasBegun(day) && !round->isOver(day)) running.push_back(id);
  }
  return running;
}

class EventCalendarTest : public testing::Test {
 protected:
  EventCalendarTest() { engine::files().setSearchFolders({engine::contentFolder()}); }
  ~EventCalendarTest() override { engine::endRun(); }
};

TEST_F(EventCalendarTest, EachDayOfTheYearHasEventsForEverybodyAndNeverTooMany) {
  const EventCalendarTable& calendar = *vyn::tables::eventCalendar;
  for (int64_t day = today; day < today + year; ++day) {
    // As the table counts.
    const int64_t ofYear = (day + 3) % year, days = EventCalendarTable::daysOfCycle;
    SCOPED_TRACE("cycle " + std::to_string(ofYear / days + 1) + ", day " +
                 std::to_string(ofYear % days + 1));
    const std::vector<int> running = eventsOn(day);
    const auto ofLevel30 =
        std::ranges::count_if(running, [&](int id) { return calendar.level(id) <= 30; });
    EXPECT_TRUE(running.size() >= 6 && running.size() <= 8) << running.size();
    EXPECT_TRUE(ofLevel30 >= 4 && ofLevel30 <= 6) << ofLevel30;

    std::set<std::string> plays;
    bool hasLarge = false;
    for (int id : running) {
      EXPECT_TRUE(plays.insert(calendar.play(id)).second) << calendar.play(id) << " runs twice";
      EXPECT_EQ(std::ranges::count(running, calendar.editionOf(id)), 0)
          << id << " runs beside its other edition";
      hasLarge |= calendar.size(id) == "large";
    }
    const bool isWeekend = (day + 3) % 7 >= 5;
    EXPECT_TRUE(hasLarge || !isWeekend);
  }
}

TEST_F(EventCalendarTest, ARoundIsAnnouncedRunsIsGreyedForADayAndForgotten) {
  const struct {
    int event;
    int64_t firstDay;
    int announced, days;
  } cases[] = {{vyn::Activities::CHOCOLATE, today, 2, 14}, {vyn::Activities::Charge, today, 0, 7}};
  for (auto [event, firstDay, announced, days] : cases) {
    while (!roundOfYear(event, firstDay, today) ||
           roundOfYear(event, firstDay, today)->firstDay != firstDay)
      ++firstDay;
    for (int64_t day = firstDay - 5; day < firstDay + days + 5; ++day) {
      const auto round = roundOfYear(event, day, today);
      const bool isHeardOf = day >= firstDay - announced && day < firstDay + days + 2;
      ASSERT_EQ(round.has_value(), isHeardOf) << day - firstDay;
      if (round) EXPECT_EQ(round->isOver(day), day >= firstDay + days);
    }
    EXPECT_EQ(roundOfYear(event, firstDay + year, today)->firstDay, firstDay + year);
  }
  EXPECT_EQ(roundOfYear(vyn::Activities::NewOpenService, today, today)->firstDay, today);
  EXPECT_FALSE(roundOfYear(vyn::Activities::NewOpenService, today, today - 20));
}

}  // namespace
}  // namespace server
