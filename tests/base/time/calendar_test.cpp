#include "base/time/calendar.h"

#include <gtest/gtest.h>

#include "base/text/localizer.h"
#include "base/time/server_time.h"
#include "engine/core/singleton.h"
#include "engine/files/files.h"
#include "engine/files/paths.h"
#include "names/AlertInfo.h"
#include "names/Currency.h"
#include "tests/fakes/folder.h"
#include "walks/deterministic_runs.h"

namespace vyn {
namespace {

constexpr int64_t hour = 3600;
constexpr int64_t sunday = 1704585600;  // 2024-01-07 00:00 UTC

TEST(ServerCalendar, IsEightHoursAheadOfUtcInEveryTimeZone) {
  for (const char* zone : {"UTC", "Asia/Taipei", "America/New_York", "Australia/Adelaide"}) {
    useZone(zone);
    ServerCalendar evening(sunday + 15 * hour + 59 * 60);
    EXPECT_EQ(evening.text("%Y-%m-%d %H:%M"), "2024-01-07 23:59") << zone;
    EXPECT_EQ(evening.weekDay(), 7) << zone;
    ServerCalendar night(sunday + 16 * hour);
    EXPECT_EQ(night.text("%d %w"), "08 1") << zone;
    EXPECT_EQ(night.getWeekDay(), "Monday") << zone;
    EXPECT_EQ(night.weekDay(), 1) << zone;
    EXPECT_EQ(night.hour(), 0) << zone;
  }
}

TEST(ServerCalendar, TheGameDayBeginsAtFiveUtc) {
  EXPECT_EQ(ServerCalendar(sunday + 5 * hour).secondsOfDay(), 0);
  EXPECT_EQ(ServerCalendar(sunday + 5 * hour - 1).secondsOfDay(), 86399);
  EXPECT_EQ(ServerCalendar(sunday + 10 * hour + 1).secondsOfDay(), 18001);
  EXPECT_EQ(ServerCalendar(0).secondsOfDay(), 19 * hour);
}

TEST(Date, FollowsThePlayersClockThroughTheYear) {
  constexpr int64_t day = 24 * hour,
                    change = sunday + 63 * day + 7 * hour;  // 2024-03-10, to summer
  useZone("America/New_York");
  EXPECT_EQ(date("%m-%d %H:%M", change - 1), "03-10 01:59");
  EXPECT_EQ(date("%m-%d %H:%M", change), "03-10 03:00");
  EXPECT_EQ(calendarDay(change + 21 * hour - 1), calendarDay(change));
  EXPECT_EQ(calendarDay(change + 21 * hour), calendarDay(change) + 1);
  EXPECT_EQ(date("%F", 1LL << 33), "2242-03-16");
}

TEST(FormatDuration, WritesEachStyle) {
  engine::files().setSearchFolders({engine::freshTestFolder()});
  engine::writeFile(
      engine::files().searchFolders()[0] + "tables/translation.tsv",
      "name\ttranslation\nUNIT_DAY\tD\nUNIT_HOUR\tH\nUNIT_MINUTE\tM\nUNIT_SECOND\tS\n");
  using enum DurationStyle;
  struct Case {
    double seconds;
    DurationStyle style;
    const char* text;
  };
  for (const Case& c : std::initializer_list<Case>{
           {0, Clock, "00:00"},
           {59.9, Clock, "00:59"},
           {3600, Clock, "01:00:00"},
           {86400, Clock, "1d 00:00"},
           {90061, Clock, "1d 01:01:01"},
           {125, ShortWords, "02M05S"},
           {3700, ShortWords, "01H"},
           {90061, ShortWords, "1D"},
           {0, Words, "00M00S"},
           {90061, Words, "1D01H01M01S"},
           {0, TwoUnits, ""},
           {65, TwoUnits, "1M5S"},
           {3725, TwoUnits, "1H2M"},
           {90061, TwoUnits, "1D1H"},
           {86405, TwoUnits, "1D5S"},
           {90061, ThreeUnits, "1D1H1M"},
           {90061, ToMinutes, "1D1H1M"},
           {59, ToMinutes, ""},
           {59.9, LongClock, "00:00:59"},
           {360000, LongClock, "100:00:00"},
           {-5, Clock, "00:00"},
       }) {
    EXPECT_EQ(formatDuration(c.seconds, c.style), c.text) << c.seconds;
  }
  EXPECT_EQ(secondsToString1(90061, 1), "1D1H");
  engine::endRun();
}

TEST(Localizer, TellsHowLongAgoSomebodyWasHere) {
  engine::files().setSearchFolders({engine::contentFolder()});
  serverTime().resetServerTime(1'000'000);
  for (auto [ago, text] :
       std::initializer_list<std::pair<int, const char*>>{{59 * 60, "Just now"},
                                                          {hour, "1h ago"},
                                                          {24 * hour - 60, "23h ago"},
                                                          {24 * hour, "1d ago"},
                                                          {49 * hour, "2d ago"}}) {
    EXPECT_EQ(lastLoginTimeString(1'000'000 - ago), text);
  }
  EXPECT_EQ(currencyName(Currency::CRYSTAL), "Crystals");
  EXPECT_EQ(currencyName(Currency::RMB), "");
  EXPECT_EQ(alertMessage(AlertInfo::EVOLVE_STAR, 3), "This needs heroes with 3 stars.");
  engine::endRun();
}

}  // namespace
}  // namespace vyn
