#include "base/time/calendar.h"

#include <algorithm>

#include "base/names/constants.h"
#include "base/tables/translation.h"
#include "base/text/format.h"

namespace vyn {
namespace {

constexpr int secondsOfHour = 3600;
constexpr int gameDayBegins = 5 * secondsOfHour;  // UTC

struct Duration {
  int64_t days, hours, minutes, seconds;
  explicit Duration(double total) {
    int64_t whole = static_cast<int64_t>(std::max(total, 0.0));
    days = whole / OneDaySec;
    hours = whole % OneDaySec / secondsOfHour;
    minutes = whole % secondsOfHour / 60;
    seconds = whole % 60;
  }
};

std::string clockText(const Duration& time) {
  std::string text;
  if (time.days > 0) text = format("%dd ", time.days);
  if (time.hours > 0) text += format("%02d:", time.hours);
  return text + format("%02d:%02d", time.minutes, time.seconds);
}

std::string words(const Duration& time, bool isShort) {
  std::string text;
  if (time.days > 0) {
    text = format("%d%s", time.days, tr("UNIT_DAY"));
    if (isShort) return text;
  }
  if (time.hours > 0) {
    text += format("%02d%s", time.hours, tr("UNIT_HOUR"));
    if (isShort) return text;
  }
  return text +
         format("%02d%s%02d%s", time.minutes, tr("UNIT_MINUTE"), time.seconds, tr("UNIT_SECOND"));
}

}  // namespace

ServerCalendar::ServerCalendar(int64_t seconds) : seconds_(seconds), fields_{} {
  std::time_t shifted = static_cast<std::time_t>(seconds + timeZone * secondsOfHour);
  gmtime_r(&shifted, &fields_);
}

int ServerCalendar::secondsOfDay() const {
  int64_t sinceBegin = (seconds_ - gameDayBegins) % OneDaySec;
  return static_cast<int>(sinceBegin < 0 ? sinceBegin + OneDaySec : sinceBegin);
}

std::string ServerCalendar::text(const std::string& format) const {
  char text[256];
  return {text, std::strftime(text, sizeof(text), format.c_str(), &fields_)};
}

std::string formatDuration(double seconds, DurationStyle style) {
  Duration time(seconds);
  switch (style) {
    case DurationStyle::Clock:
      return clockText(time);
    case DurationStyle::LongClock:
      return format("%02d:%02d:%02d", time.days * 24 + time.hours, time.minutes, time.seconds);
    case DurationStyle::Words:
    case DurationStyle::ShortWords:
      return words(time, style == DurationStyle::ShortWords);
    case DurationStyle::TwoUnits:
      return secondsToString1(seconds, 2);
    case DurationStyle::ThreeUnits:
      return secondsToString1(seconds, 3);
    case DurationStyle::ToMinutes:
      return secondsToString1(seconds - static_cast<double>(time.seconds), 3);
  }
  return "";
}

std::string secondsToString1(double seconds, int units) {
  Duration time(seconds);
  const std::pair<int64_t, const char*> parts[] = {{time.days, "UNIT_DAY"},
                                                   {time.hours, "UNIT_HOUR"},
                                                   {time.minutes, "UNIT_MINUTE"},
                                                   {time.seconds, "UNIT_SECOND"}};
  std::string text;
  int written = 0;
  for (const auto& [number, unit] : parts) {
    if (number == 0) continue;
    text += format("%d%s", number, tr(unit));
    // Days alone would say too little.
    bool isDays = &unit == &parts[0].second;
    if (++written >= units && !isDays) break;
  }
  return text;
}

static std::tm fieldsOfDate(int64_t seconds) {
  const auto time = static_cast<std::time_t>(seconds);
  std::tm fields{};
  localtime_r(&time, &fields);
  return fields;
}

std::string date(const std::string& format, int64_t seconds) {
  const std::tm fields = fieldsOfDate(seconds);
  char text[256];
  return {text, std::strftime(text, sizeof(text), format.c_str(), &fields)};
}

int getTimeZoneDiff(int64_t seconds) {
  std::tm fields = fieldsOfDate(seconds);
  return static_cast<int>(timegm(&fields) - seconds);
}

int64_t calendarDay(int64_t seconds) { return (seconds + getTimeZoneDiff(seconds)) / OneDaySec; }

}  // namespace vyn
