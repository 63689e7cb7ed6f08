#include "base/tables/misc.h"
#include "game/activities/centre/activity.h"
#include "game/activities/centre/activity_fields.h"
#include "names/Activities.h"

// When an award waits, for the activities that have no steps.
namespace vyn {
namespace {

using Facts = const ActivityFacts&;

struct RuleOf {
  int activity;
  bool (*isWaiting)(Facts);
};
struct Rule : Registered<Activity> {
  explicit Rule(RuleOf rule) : Registered({.id = rule.activity, .isWaiting = rule.isWaiting}) {}
};
const Rule awardRules[] = {
    Rule({Activities::SevendayGoal,
          [](Facts facts) {
            return facts.now > facts["end_time"].integer() && isSingleAwardWaiting(facts);
          }}),
    Rule({Activities::SmallMonthCard, [](Facts facts) {
            return hasValue(facts["step"], 2) && hasValue(facts["is_awarded"], 0);
          }})};

}  // namespace
}  // namespace vyn
