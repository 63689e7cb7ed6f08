#include "game/events/common/daily_finds.h"

#include "game/activities/centre/activity_fields.h"

namespace vyn {

namespace {

std::string placeOf(int find) { return "finds." + std::to_string(find); }

std::vector<ActivityCount> countsOf(int activity) {
  const EventFindTable& table = *tables::eventFind;
  std::vector<ActivityCount> counts;
  for (int find : table.ofActivity(activity)) {
    counts.push_back({.place = placeOf(find),
                      .deed = table.goal.deed(find),
                      .kind = table.goal.kind(find),
                      .id = table.goal.id(find),
                      .isDaily = true,
                      .max = table.num(find)});
  }
  return counts;
}

AwardSteps findsOf(int activity, const ActivityFacts& facts) {
  const EventFindTable& table = *tables::eventFind;
  AwardSteps steps;
  for (int find : table.ofActivity(activity)) {
    steps.push_back({.id = find,
                     .text = table.name(find),
                     .items = {{table.itemID(find), table.itemNum(find)}},
                     .progress = fieldAt(facts.record["details"], placeOf(find)),
                     .target = table.num(find),
                     .isDaily = true,
                     .counter = "found." + std::to_string(find)});
  }
  return steps;
}

}  // namespace

Activity withDailyFinds(Activity page) {
  const int id = page.id;
  page.details.set("finds", Value::record()).set("found", Value::record());
  page.countsOfTable = [id, others = page.countsOfTable] {
    std::vector<ActivityCount> counts = countsOf(id);
    if (others) std::ranges::copy(others(), std::back_inserter(counts));
    return counts;
  };
  page.steps = [id, others = page.steps](const ActivityFacts& facts) {
    AwardSteps steps = findsOf(id, facts);
    if (others) std::ranges::copy(others(facts), std::back_inserter(steps));
    return steps;
  };
  return page;
}

}  // namespace vyn
