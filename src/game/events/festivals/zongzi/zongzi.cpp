#include "game/events/festivals/zongzi/zongzi.h"

#include <algorithm>

#include "base/time/calendar.h"
#include "base/windows/window_manager.h"
#include "game/activities/centre/activity.h"
#include "names/Activities.h"
#include "names/mid.h"

namespace vyn {

MODEL(Zongzi)

Zongzi::Zongzi() : EventModel(Activities::Zongzi) {}

std::vector<Zongzi::Pot> Zongzi::potsOf(const ActivityFacts& facts) {
  const int64_t morning = facts.now - ServerCalendar(facts.now).secondsOfDay();
  const Value& details = facts.record["details"];
  std::vector<Pot> pots;
  for (int hour : tables::activityZongZi->times(facts.today())) {
    const int number = static_cast<int>(pots.size()) + 1;
    pots.push_back({.number = number,
                    .time = morning + hour * 3600,
                    .isEaten = fieldAt(details, "eaten." + std::to_string(number)).integer() > 0});
  }
  return pots;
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
  return std::ranges::any_of(Zongzi::potsOf(facts),
                             [&facts](const Zongzi::Pot& pot) { return pot.isReady(facts.now); });
}

static const Registered<Activity> leafCakes{
    {.id = Activities::Zongzi,
     .entries = {{.text = "ZONGZI_ENTER", .feature = "zongzi", .hasNews = isPotReady}}}};

}  // namespace vyn
