#include "game/activities/centre/activity_time.h"

#include "base/names/constants.h"
#include "base/tables/translation.h"
#include "base/time/calendar.h"
#include "base/time/server_time.h"
#include "game/activities/centre/activities_table.h"
#include "game/activities/centre/activity_fields.h"
#include "names/Activities.h"

namespace vyn {
namespace {

// The key is the stem with _TODAY, _TOMORROW or _DAYS. Like the hour, the day is the player's own.
std::string momentText(const std::string& stem, int64_t moment) {
  const int64_t days = calendarDay(moment) - calendarDay(serverTime().getServerTime());
  if (days > 1) return tr(stem + "_DAYS", days);
  return tr(stem + (days == 1 ? "_TOMORROW" : "_TODAY"), date("%X", moment));
}

}  // namespace

ActivityTime ActivityTime::of(const Value& record) {
  const int id = activityOf(record);
  const int cutOff = tables::activities->cutOffTime(id);
  const Value& times = record["details"].has("start_time") ? record["details"] : record;
  ActivityTime time{times["start_time"].integer(), times["end_time"].integer(), cutOff < 0};
  if (id == Activities::PointExchange || id == Activities::GreenHand ||
      id == Activities::MoeGirls) {
    time.end = time.start + int64_t{cutOff} * OneDaySec;
  }
  return time;
}

bool ActivityTime::isFinished() const {
  const int64_t now = serverTime().getServerTime();
  return !isForever && start <= now && end <= now;
}

std::string ActivityTime::createTimeTxt() const {
  if (isForever) return tr("FOREVER");
  if (serverTime().getServerTime() < start) return momentText("ACTIVITY_BEGIN", start);
  return isFinished() ? tr("ACTIVITY_FINISHED") : momentText("ACTIVITY_FINISH", end);
}

bool checkTime(const Value& record) {
  const int64_t days = record["days"].integer(), now = serverTime().getServerTime();
  return days < 0 ||
         (days > 0 && record["start_time"].integer() <= now && now <= record["end_time"].integer());
}

}  // namespace vyn
