#pragma once

#include <functional>

#include "base/registered.h"
#include "base/requests/ask.h"

// What an activity gives, and when. A feature registers one or both, in its own .cpp:
//
//   // The rows of its page. Its red mark is on while one of them can be taken.
//   const Registered<AwardSteps> charge{{Activities::Charge, [](const ActivityFacts& facts) {
//     const ActivityChargeTable& table = *tables::activityCharge;
//     return ladder(facts["is_awards"], facts["charge_count"].integer(), table, table.recharge);
//   }}};
//
//   // Only the red mark.
//   const Registered<AwardRule> date{{Activities::NEW_DATE, [](const ActivityFacts& facts) {
//     return hasValue(facts["is_login"], 0);
//   }}};
//
// An activity with neither has one award: the `gift` of its row, by can_award and is_awarded. Steps
// read nothing but their facts and tables, so that the local server judges a claim by the same
// ones.
namespace vyn {

// An activity's record, and the player whom it is about.
struct ActivityFacts {
  Value record;
  int lev = 0, vip = 0;
  int64_t charge = 0, now = 0;

  static ActivityFacts of(const Value& record);  // for the one who plays here, now
  const Value& operator[](std::string_view detail) const { return record["details"][detail]; }
};

// One award of an activity.
struct AwardStep {
  enum State { Locked, Ready, Taken };

  int id = 0;  // sent as award_id
  std::string text = {};
  int gift = 0;
  State state = Locked;
  int64_t progress = 0, target = 0;  // shown where there is a target
  int64_t readyAt = 0;               // by the server's clock, where only time is missing

  // By its flag in the record: 0 is not taken yet, and without one it can't be.
  static State stateOf(const Value& flag, bool isReached);
};

struct AwardSteps {
  int activity;
  std::function<std::vector<AwardStep>(const ActivityFacts& facts)> steps;
  // For a step that takes more than its id, such as a choice. `done` redraws the page.
  std::function<void(const AwardStep& step, Done done)> claim = {};

  static const AwardSteps* find(int activity);
};

struct AwardRule {
  int activity;
  std::function<bool(const ActivityFacts& facts)> isWaiting;
};

std::vector<AwardStep> awardStepsOf(const ActivityFacts& facts);
// Asked only for an activity that is open, shown and has details.
bool isAwardWaiting(const ActivityFacts& facts);
// The rule of an activity that has none of its own.
bool isSingleAwardWaiting(const ActivityFacts& facts);

// Steps 1 to n, each reached when a count gets to its target. `flags` is a list or "1|0|0".
std::vector<AwardStep> ladderOf(const Value& flags, int64_t count, size_t steps,
                                const std::function<AwardStep(int id)>& textGiftAndTarget);
// The same for the rows of a table with a `name` and a `gift`.
template <class Table, class Targets>
std::vector<AwardStep> ladder(const Value& flags, int64_t count, const Table& table,
                              const Targets& target) {
  return ladderOf(flags, count, table.size(), [&](int id) {
    return AwardStep{.text = table.name(id), .gift = table.gift(id), .target = target(id)};
  });
}
bool isOneReady(const std::vector<AwardStep>& steps);

}  // namespace vyn
