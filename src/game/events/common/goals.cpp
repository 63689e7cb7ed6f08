#include "game/events/common/goals.h"

#include "game/activities/centre/activity_fields.h"

namespace vyn {

static AwardSteps goalsOf(int activity, const ActivityFacts& facts) {
  const EventGoalTable& table = *tables::eventGoal;
  AwardSteps steps;
  for (int goal : table.ofActivity(activity)) {
    steps.push_back({.id = goal,
                     .text = table.name(goal),
                     .gifts = {table.gift(goal)},
                     .progress = fieldAt(facts.record["details"], table.place(goal)),
                     .target = table.target(goal),
                     .counter = "goals." + std::to_string(goal)});
  }
  return steps;
}

Activity withGoals(Activity page) {
  page.details.set("goals", Value::record());
  page.steps = [id = page.id, others = page.steps](const ActivityFacts& facts) {
    AwardSteps steps = others ? others(facts) : AwardSteps();
    std::ranges::copy(goalsOf(id, facts), std::back_inserter(steps));
    return steps;
  };
  return page;
}

}  // namespace vyn
