#include "game/events/festivals/zongzi/zongzi.h"

#include <algorithm>

#include "base/time/calendar.h"
#include "base/time/server_time.h"
#include "base/windows/window_manager.h"
#include "game/activities/centre/activity.h"
#include "names/Activities.h"
#include "names/mid.h"

namespace vyn {

MODEL(Zongzi)

Zongzi::Zongzi() : EventModel(Activities::Zongzi) {}

std::vector<Zongzi::Pot> Zongzi::potsOf(const Value& details, int64_t now) {
  const int64_t today = now - ServerCalendar(now).secondsOfDay();
  std::vector<Pot> pots;
  for (int hour : tables::activityZongZi->times(details["day"].integer())) {
    const int number = static_cast<int>(pots.size()) + 1;
    pots.push_back({.number = number,
                    .time = today + hour * 3600,
                    .isEaten = fieldAt(details, "eaten." + std::to_string(number)).integer() > 0});
  }
  return pots;
}

std::vector<Zongzi::Pot> Zongzi::pots() const {
  return potsOf(details(), serverTime().getServerTime());
}

void Zongzi::eat(int pot, Done done) {
  ask(mid::GET_ACTIVITY_REWARD, {{"activity_id", activity}, {"award_id", pot}})
      .grant("awards", Show::ByCaller)
      .onOk([this, pot](const Value& reply) {
        change([pot](Value& details) { addToField(details, "eaten." + std::to_string(pot), 1); });
        openWindow("eat_zongzi_result", reply);
      })
      .then(std::move(done));
}

static bool isPotReady(const ActivityFacts& facts) {
  return std::ranges::any_of(Zongzi::potsOf(facts.record["details"], facts.now),
                             [&facts](const Zongzi::Pot& pot) { return pot.isReady(facts.now); });
}

static const Registered<Activity> leafCakes{
    {.id = Activities::Zongzi,
     .counts = {{.place = "day", .deed = deed::daysPassed}},
     .entries = {{.text = "ZONGZI_ENTER", .feature = "zongzi", .hasNews = isPotReady}}}};

}  // namespace vyn
