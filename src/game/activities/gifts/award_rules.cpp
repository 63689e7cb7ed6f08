#include "base/tables/misc.h"
#include "game/activities/centre/activity.h"
#include "game/activities/centre/activity_fields.h"
#include "game/activities/gifts/milestone_tables.h"
#include "game/activities/quizzes/mission_tables.h"
#include "game/state/player/self_player.h"
#include "names/Activities.h"

// When an award waits, for the activities whose steps alone don't say so.
namespace vyn {
namespace {

using Facts = const ActivityFacts&;

// Whether the test holds for one of the numbers from 1 to `last`.
template <class Test>
bool anyUpTo(int64_t last, Test test) {
  for (int i = 1; i <= last; ++i) {
    if (test(i)) return true;
  }
  return false;
}

// The same for the entries of a list or of a map by numbers, each with its number.
template <class Test>
bool anyEntry(const Value& entries, Test test) {
  for (const auto& [key, entry] : entries.fields()) {
    if (test(Value(key).toInt(), entry)) return true;
  }
  return anyUpTo(std::ssize(entries.items()), [&](int i) { return test(i, entryAt(entries, i)); });
}

bool isUntaken(const Value& flags, int64_t position) {
  return hasValue(entryAt(flags, position), 0);
}

// -- Funds and cards

bool quilletTravel(Facts facts) {
  double taken = 0, earned = 0;
  for (size_t i = 0; i < facts["self_awarded"].size(); ++i) {
    taken += facts["self_awarded"][i].number();
    earned += facts["self_achieved"][i].number();
  }
  if (hasValue(facts["is_buy"], 1) && taken < earned) return true;
  const Value::List& bonuses = facts["whole_awarded"].items();
  const auto next =
      std::ranges::find_if(bonuses, [](const Value& flag) { return hasValue(flag, 0); });
  return next != bonuses.end() &&
         tables::activityQuilletTravelBonus->reqNum(next - bonuses.begin() + 1) <=
             facts["whole_charge_count"].number();
}

// -- Missions

bool isMissionDone(Facts facts, int mission) {
  return hasValue(entryAt(facts["mission_list"], mission)["is_complete"], 1) &&
         isUntaken(facts["base_info"]["is_awards"], mission);
}

bool training(Facts facts, int64_t hero) {
  return anyUpTo(std::ssize(facts["base_info"]["is_awards"]),
                 [&](int mission) { return isMissionDone(facts, mission); }) &&
         selfPlayer().getHeroIgnoreAwaken(static_cast<int>(hero));
}

bool party(Facts facts) {
  if (!facts["mission_list"]) return isSingleAwardWaiting(facts);
  const Value& info = facts["base_info"];
  const auto& starsNeeded = tables::misc->activityPartyExtraNum;
  return anyEntry(facts["mission_list"],
                  [](int, const Value& mission) {
                    return hasValue(mission["is_complete"], 1) && hasValue(mission["is_award"], 0);
                  }) ||
         anyUpTo(std::ssize(starsNeeded), [&](int i) {
           return nth(starsNeeded, i) <= info["stars"].number() &&
                  isUntaken(info["is_extra_awards"], i);
         });
}

bool missionChain(Facts facts) {
  const int64_t current = facts["base_info"]["cur_mission"].integer();
  const Value& mission = entryAt(facts["mission_list"], current);
  return hasValue(mission["is_award"], 0) &&
         mission["count"].number() >= tables::activityTwentyFourMission->num(current);
}

bool never(Facts) { return false; }

struct RuleOf {
  int activity;
  bool (*isWaiting)(Facts);
};
struct Rule : Registered<Activity> {
  explicit Rule(RuleOf rule) : Registered({.id = rule.activity, .isWaiting = rule.isWaiting}) {}
};
const Rule awardRules[] = {
    Rule({Activities::PointExchange, never}),
    Rule({Activities::QuilletTravel, quilletTravel}),
    Rule({Activities::PARTY, party}),
    Rule({Activities::TwentyFourMission, missionChain}),
    Rule({Activities::GirlTraining,
          [](Facts facts) { return training(facts, tables::misc->activityGirlTrainingPartner); }}),
    Rule({Activities::GirlTraining2,
          [](Facts facts) {
            return training(facts,
                            tables::misc->getValue("activity_girl_training2_partner").integer());
          }}),
    Rule({Activities::SevendayGoal,
          [](Facts facts) {
            return facts.now > facts["end_time"].integer() && isSingleAwardWaiting(facts);
          }}),
    Rule({Activities::SmallMonthCard,
          [](Facts facts) {
            return hasValue(facts["step"], 2) && hasValue(facts["is_awarded"], 0);
          }}),
    Rule({Activities::CollegeConsume,
          [](Facts facts) { return facts["base_info"]["free_times"].number() > 0; }})};

}  // namespace
}  // namespace vyn
