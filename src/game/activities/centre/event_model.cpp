#include "game/activities/centre/event_model.h"

#include "base/time/server_time.h"
#include "game/activities/centre/event_calendar_table.h"
#include "names/event.h"

namespace vyn {

void EventModel::onRegister() {
  activityList().onChange(*this, [this] { changed(); });
  // The items that an event is played with are in the bag.
  registerEvent(event::BACKPACK_CHANGED, [this](const Event&) { changed(); });
}

void EventModel::keep(const Value& reply, const std::vector<Kept>& fields) {
  std::vector<std::pair<std::string, Value>> told;
  for (const Kept& one : fields) {
    const Value value = *one.field ? fieldAt(reply, one.field) : reply;
    if (!*one.place) {
      told.insert(told.end(), value.fields().begin(), value.fields().end());
    } else if (!value.isNothing()) {
      told.emplace_back(one.place, value);
    }
  }
  activityList().mergeDetails(activity, told);
}

namespace {

EventModel::Phase phaseAt(int64_t now, int activity) {
  using Phase = EventModel::Phase;
  const Value& record = activityList().getActivityInfo(activity);
  const Period period = Period::of(record);
  if (now < period.start) return Phase::Before;
  if (isPermanent(record)) return Phase::Playing;
  if (now >= period.end) return Phase::Over;
  return now >= tables::eventCalendar->closingTime(activity, period.end) ? Phase::Closing
                                                                         : Phase::Playing;
}

}  // namespace

EventModel::Phase EventModel::phaseOf(int activity) {
  return phaseAt(serverTime().getServerTime(), activity);
}

bool EventModel::isPlayedTomorrow(int activity) {
  return phaseAt(serverTime().nextDay(), activity) == Phase::Playing;
}

BaseModel::Standing EventModel::standingOf(int activity) {
  if (tables::eventCalendar->days(activity) < 0) return {};  // one round follows the other
  const Phase now = phaseOf(activity);
  const bool isOver = now == Phase::Over;  // and stays so when it is no longer listed
  return {.round = isOver ? 0 : Period::of(activityList().getActivityInfo(activity)).start,
          .phase = static_cast<int>(now),
          .isOver = isOver,
          .news = isOver                  ? "ACTIVITY_END"
                  : now == Phase::Closing ? "SAKURA_CLOSED"
                                          : ""};
}

}  // namespace vyn
