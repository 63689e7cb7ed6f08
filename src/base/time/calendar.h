#pragma once

#include <cstdint>
#include <ctime>
#include <string>

namespace vyn {

// A moment on the server's calendar, by which features open: UTC+8, whatever zone the device is in.
// No screen shows it without saying so.
//
//   ServerCalendar now(serverTime().getServerTime());
//   if (now.weekDay() == 7) ...
class ServerCalendar {
 public:
  // Seconds since 1970-01-01 00:00 UTC.
  explicit ServerCalendar(int64_t seconds);

  int year() const { return fields_.tm_year + 1900; }
  int month() const { return fields_.tm_mon + 1; }
  int day() const { return fields_.tm_mday; }
  int weekDay() const { return fields_.tm_wday == 0 ? 7 : fields_.tm_wday; }  // Monday is 1
  int hour() const { return fields_.tm_hour; }
  int minute() const { return fields_.tm_min; }
  int second() const { return fields_.tm_sec; }

  // Seconds of the game's day, which begins at 05:00 UTC.
  int secondsOfDay() const;
  // The English name.
  std::string getWeekDay() const { return text("%A"); }
  // Filled in as strftime does: "%Y-%m-%d %H:%M".
  std::string text(const std::string& format) const;

 private:
  int64_t seconds_;
  std::tm fields_;
};

// How a duration is written. D, H, M and S stand for the texts of UNIT_DAY and its like.
enum class DurationStyle {
  Clock,       // 2d 04:05, 01:00:00, 00:59; hours only when there are some
  LongClock,   // 100:00:59, always with hours and never with days
  Words,       // 1D01H01M01S, 00M59S
  ShortWords,  // the same, but days or hours stand alone: 1D, 01H, 02M05S
  TwoUnits,    // the two largest that aren't 0: 1D5S, 1H2M, 59S
  ThreeUnits,
  ToMinutes,  // all but the seconds: 1D1H1M; nothing below a minute
};
std::string formatDuration(double seconds, DurationStyle style = DurationStyle::Clock);

// The styles that screens use most, by their short names.
struct SecondsLook {
  bool toText = false;   // with the units in words
  bool isShort = false;  // in words, days or hours stand alone
};
inline std::string secondsToString(double seconds, SecondsLook look = {}) {
  if (!look.toText) return formatDuration(seconds);
  return formatDuration(seconds, look.isShort ? DurationStyle::ShortWords : DurationStyle::Words);
}
std::string secondsToString1(double seconds, int units = 2);
inline std::string timeFormatAsHMS(double seconds) {
  return formatDuration(seconds, DurationStyle::LongClock);
}

// -- The player's own calendar, which is the device's. Whatever shows a day or an hour asks it

// Filled in as strftime does: date("%m-%d %H:%M", start).
std::string date(const std::string& format, int64_t seconds);
// How far it is ahead of UTC at that moment, in seconds: summer time changes it.
int getTimeZoneDiff(int64_t seconds);
// The number of the day on which the moment falls there.
int64_t calendarDay(int64_t seconds);

}  // namespace vyn
