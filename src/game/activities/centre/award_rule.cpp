#include "game/activities/centre/award_rule.h"

#include "base/time/server_time.h"
#include "game/activities/centre/activities_table.h"
#include "game/activities/centre/activity_fields.h"
#include "game/state/player/self_player.h"

namespace vyn {

ActivityFacts ActivityFacts::of(const Value& record) {
  const SelfPlayer& player = selfPlayer();
  return {record, player.lev, player.vip, player.charge, serverTime().getServerTime()};
}

AwardStep::State AwardStep::stateOf(const Value& flag, bool isReached) {
  if (hasValue(flag, 0)) return isReached ? Ready : Locked;
  return flag.maybeNumber() ? Taken : Locked;
}

const AwardSteps* AwardSteps::find(int activity) {
  const auto& all = Registered<AwardSteps>::all();
  const auto found = std::ranges::find(all, activity, &AwardSteps::activity);
  return found == all.end() ? nullptr : &*found;
}

std::vector<AwardStep> awardStepsOf(const ActivityFacts& facts) {
  const int activity = activityOf(facts.record);
  if (const AwardSteps* own = AwardSteps::find(activity)) return own->steps(facts);
  const int gift = tables::activities->gift(activity);
  if (gift == 0) return {};
  return {{.id = 1,
           .text = tables::activities->name(activity),
           .gift = gift,
           .state = AwardStep::stateOf(facts["is_awarded"], isAwardWaiting(facts))}};
}

bool isAwardWaiting(const ActivityFacts& facts) {
  const int activity = activityOf(facts.record);
  for (const AwardRule& rule : Registered<AwardRule>::all()) {
    if (rule.activity == activity) return rule.isWaiting(facts);
  }
  if (const AwardSteps* own = AwardSteps::find(activity)) return isOneReady(own->steps(facts));
  return isSingleAwardWaiting(facts);
}

bool isSingleAwardWaiting(const ActivityFacts& facts) {
  return hasValue(facts["can_award"], 1) && hasValue(facts["is_awarded"], 0);
}

std::vector<AwardStep> ladderOf(const Value& flags, int64_t count, size_t steps,
                                const std::function<AwardStep(int id)>& textGiftAndTarget) {
  const Value flagList = flagsIn(flags);
  std::vector<AwardStep> all;
  for (int id = 1; id <= static_cast<int>(steps); ++id) {
    AwardStep& step = all.emplace_back(textGiftAndTarget(id));
    step.id = id;
    step.progress = count;
    step.state = AwardStep::stateOf(entryAt(flagList, id), count >= step.target);
  }
  return all;
}

bool isOneReady(const std::vector<AwardStep>& steps) {
  return std::ranges::count(steps, AwardStep::Ready, &AwardStep::state) > 0;
}

}  // namespace vyn
