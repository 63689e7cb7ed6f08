#include "base/tables/misc.h"
#include "base/tables/translation.h"
#include "game/activities/centre/activities_table.h"
#include "game/activities/centre/activity_fields.h"
#include "game/activities/centre/award_rule.h"
#include "game/activities/gifts/charge_tables.h"
#include "game/activities/gifts/login_tables.h"
#include "game/activities/gifts/milestone_tables.h"
#include "names/Activities.h"

// The activities whose awards are a list of steps with one gift each.
namespace vyn {
namespace {

using Steps = std::vector<AwardStep>;

// Keeps back the steps that are reached but fail a further condition.
template <class Condition>
Steps readyOnlyIf(Steps steps, Condition holds) {
  for (AwardStep& step : steps) {
    if (step.state == AwardStep::Ready && !holds(step.id)) step.state = AwardStep::Locked;
  }
  return steps;
}

// -- Buying and spending

Steps chargeSteps(const ActivityFacts& facts) {
  const ActivityChargeTable& table = *tables::activityCharge;
  return ladder(facts["is_awards"], facts["charge_count"].integer(), table, table.recharge);
}

Steps spendingSteps(const ActivityFacts& facts, const ActivityConsumeTable& table) {
  return ladder(facts["is_awards"], facts["consume_count"].integer(), table, table.consume);
}
Steps consumeSteps(const ActivityFacts& facts) {
  return spendingSteps(facts, *tables::activityConsume);
}
Steps newConsumeSteps(const ActivityFacts& facts) {
  return spendingSteps(facts, *tables::activityNewConsume);
}

Steps serverChargeSteps(const ActivityFacts& facts) {
  const ActivityServerChargeTable& table = *tables::activityServerCharge;
  return readyOnlyIf(
      ladder(facts["is_awards"], facts["player_num"].integer(), table, table.num),
      [&](int id) { return hasValue(facts["is_charged"], 1) && table.vip(id) <= facts.vip; });
}

Steps stoneSteps(const ActivityFacts& facts) {
  const ActivityStoneTable& table = *tables::activityStone;
  const int64_t day = facts["day_count"].integer();
  return readyOnlyIf(ladder(facts["is_awards"], facts.charge, table, table.recharge), [&](int id) {
    return table.dayMin(id) <= day && day <= table.dayMax(id) && table.level(id) <= facts.lev;
  });
}

Steps fundSteps(const ActivityFacts& facts) {
  const ActivityFundTable& table = *tables::activityFund;
  return readyOnlyIf(ladder(facts["is_awards"], facts.lev, table, table.level),
                     [&](int) { return hasValue(facts["is_buy"], 1); });
}

// -- Coming and staying

// They are taken in their order: award_id is the last day that was.
Steps sevenDaySteps(const ActivityFacts& facts) {
  const int64_t taken = facts["award_id"].integer();
  Steps steps;
  for (int day = 1; day <= std::ssize(*tables::sevenDayLogin); ++day) {
    const bool isNext = day == taken + 1 && day <= facts["login_day"].integer();
    steps.push_back({.id = day,
                     .text = tr("ACTIVITY_DAY", day),
                     .gift = tables::sevenDayLogin->giftId(day),
                     .state = AwardStep::stateOf(day <= taken ? 1 : 0, isNext)});
  }
  return steps;
}

Steps newSevenDaySteps(const ActivityFacts& facts) {
  const ActivitySevenDayTable& table = *tables::activitySevenDay;
  return ladderOf(facts["is_award"], facts["login_day"].integer(), table.size(), [&](int day) {
    return AwardStep{.text = table.date(day), .gift = table.awardGiftId(day), .target = day};
  });
}

// One gift, a while after the player began; only for those who began during the activity.
Steps mysterySteps(const ActivityFacts& facts) {
  const int64_t began = facts["create_time"].integer();
  if (began < facts.record["start_time"].integer()) return {};
  const int64_t due = began + tables::misc->getValue("tomorrow_countdown").integer();
  return {{.id = 1,
           .text = tables::activities->name(Activities::MysteryGift),
           .gift = tables::activities->gift(Activities::MysteryGift),
           .state = AwardStep::stateOf(facts["is_award"].integer(), due <= facts.now),
           .readyAt = due}};
}

// The wait for each begins when the one before it is taken.
Steps onlineSteps(const ActivityFacts& facts) {
  const ActivityOnlineRewardTable& table = *tables::activityOnlineReward;
  const int64_t taken = facts["gift_times"].integer();
  Steps steps;
  for (int id = 1; id <= std::ssize(table); ++id) {
    const int64_t due =
        id == taken + 1 ? facts["award_time"].integer() + table.getOnlineTime(id) : 0;
    steps.push_back({.id = id,
                     .text = table.name(id),
                     .gift = table.getGift(id),
                     .state = AwardStep::stateOf(id <= taken ? 1 : 0, due != 0 && due <= facts.now),
                     .readyAt = due});
  }
  return steps;
}

using Row = Registered<AwardSteps>;
const Row stepLists[] = {Row({Activities::Charge, chargeSteps}),
                         Row({Activities::Consume, consumeSteps}),
                         Row({Activities::ConsumeNew, consumeSteps}),
                         Row({Activities::NEW_CONSUME, newConsumeSteps}),
                         Row({Activities::ServerCharge, serverChargeSteps}),
                         Row({Activities::StoneFeedback, stoneSteps}),
                         Row({Activities::GrowthFund, fundSteps}),
                         Row({Activities::SevenDayLogin, sevenDaySteps}),
                         Row({Activities::NewSevenDayLogin, newSevenDaySteps}),
                         Row({Activities::MysteryGift, mysterySteps}),
                         Row({Activities::OnlineReward, onlineSteps})};

}  // namespace
}  // namespace vyn
