#include "game/activities/centre/activity.h"

#include "base/names/constants.h"
#include "base/tables/translation.h"
#include "base/time/server_time.h"
#include "base/windows/features.h"
#include "game/activities/centre/activities_table.h"
#include "game/activities/centre/activity_fields.h"
#include "game/state/backpack/item_count.h"

namespace vyn {

std::vector<const Activity*> Activity::rowsOf(int id) {
  std::vector<const Activity*> rows;
  for (const Activity& row : Registered<Activity>::all()) {
    if (row.id == id) rows.push_back(&row);
  }
  return rows;
}

// -- Facts

ActivityFacts ActivityFacts::of(const Value& record) {
  const SelfPlayer& player = selfPlayer();
  return {.record = record,
          .lev = player.lev,
          .vip = player.vip,
          .charge = player.charge,
          .now = serverTime().getServerTime(),
          .hasCard = player.leftCardDay > 0 || player.leftWeekCardDay > 0,
          .owned = ownedCount};
}

int64_t ActivityFacts::today() const {
  if (record["details"].has("day_count")) return (*this)["day_count"].integer();
  const int64_t running = now - record["start_time"].integer();
  return running < 0 ? 0 : running / OneDaySec + 1;
}

// -- Steps

AwardStep::State AwardStep::state() const {
  if (!taken) return Locked;
  if (limit > 0 && *taken >= limit) return Taken;
  return isOpen && progress >= target ? Ready : Locked;
}

// Money comes last.
std::vector<Reward> AwardStep::rewards() const {
  std::vector<Reward> all;
  for (size_t i = 0; i < gifts.size() && static_cast<int>(i) < picks; ++i) {
    std::ranges::copy(rewardsOfGift(gifts[i]), std::back_inserter(all));
  }
  std::ranges::copy(items, std::back_inserter(all));
  std::stable_partition(all.begin(), all.end(),
                        [](const Reward& reward) { return reward.id >= 0; });
  return all;
}

void applyClaim(Value& details, const AwardStep& step) {
  if (!step.counter.empty()) addToField(details, step.counter, 1);
  if (step.points.count > 0) addToField(details, step.points.place, -step.points.count);
  if (step.afterwards) step.afterwards(details);
}

namespace {

bool isWithinItsTime(const Value& record, int64_t now) {
  return record["days"].integer() < 0 ||
         (record["start_time"].integer() <= now && now < record["end_time"].integer());
}

using Rows = std::vector<const Activity*>;

bool haveSteps(const Rows& rows) {
  return std::ranges::any_of(rows, [](const Activity* row) { return row->steps != nullptr; });
}

AwardSteps dailyGifts(const ActivityFacts& facts) {
  constexpr int forAll = 1001, forCards = 1002;
  const int activity = activityOf(facts.record);
  int gift = tables::activities->dailyGift(activity);
  int cardGift = tables::activities->cardGift(activity);
  const std::vector<int>& closing = tables::activities->closingGifts(activity);
  const int64_t end = facts.record["end_time"].integer();
  if (!closing.empty() && facts.now >= tables::eventCalendar->closingTime(activity, end)) {
    gift = nth(closing, 1);
    cardGift = nth(closing, 2);
  }
  AwardSteps steps;
  if (gift != 0) {
    steps.push_back({.id = forAll,
                     .text = tr("ACTIVITY_DAILY_GIFT"),
                     .gifts = {gift},
                     .isDaily = true,
                     .counter = "daily_gift"});
  }
  if (cardGift != 0) {
    steps.push_back({.id = forCards,
                     .text = tr("ACTIVITY_CARD_GIFT"),
                     .gifts = {cardGift},
                     .isOpen = facts.hasCard,
                     .isDaily = true,
                     .counter = "card_gift"});
  }
  return steps;
}

// Without steps, an activity has the gift of its row.
AwardSteps onlyAward(const ActivityFacts& facts) {
  const int activity = activityOf(facts.record), gift = tables::activities->gift(activity);
  if (gift == 0) return {};
  return {{.id = 1,
           .text = tables::activities->name(activity),
           .gifts = {gift},
           .isOpen = hasValue(facts["can_award"], 1),
           .counter = "is_awarded"}};
}

// Passes on the steps of each row until `areEnough` accepts some.
template <class Enough>
bool anySteps(const Rows& rows, const ActivityFacts& facts, const Enough& areEnough) {
  static const Activity onPage{};
  if (!haveSteps(rows) && areEnough(onlyAward(facts), onPage)) return true;
  if (areEnough(dailyGifts(facts), onPage)) return true;
  return std::ranges::any_of(
      rows, [&](const Activity* row) { return row->steps && areEnough(row->steps(facts), *row); });
}

// Adds whether the player can pay, and how often it was taken.
void judge(AwardStep& step, const ActivityFacts& facts) {
  const Value& details = facts.record["details"];
  const AwardStep::Points& points = step.points;
  const bool isAffordable =
      points.count <= 0 || fieldAt(details, points.place).integer() >= points.count;
  step.isOpen = step.isOpen && isAffordable && isWithinItsTime(facts.record, facts.now);
  if (step.counter.empty()) return;
  const Value taken = fieldAt(details, step.counter);
  // A count that the server doesn't send is unknown, not 0: the step stays locked.
  step.taken = taken.maybeNumber() ? std::optional(taken.integer()) : std::nullopt;
}

bool isReady(const AwardStep& step) { return step.isFree() && step.state() == AwardStep::Ready; }

// Most steps aren't reached yet, so how often they were taken is only looked up for the others.
template <class Counts>
bool hasReadyStepOf(const Rows& rows, const ActivityFacts& facts, const Counts& counts) {
  if (!isWithinItsTime(facts.record, facts.now)) return false;
  return anySteps(rows, facts, [&](AwardSteps steps, const Activity& row) {
    return std::ranges::any_of(steps, [&](AwardStep& step) {
      if (!step.isFree() || !step.isOpen || step.progress < step.target) return false;
      if (!counts(step, row)) return false;
      judge(step, facts);
      return isReady(step);
    });
  });
}
bool hasReadyStepOf(const Rows& rows, const ActivityFacts& facts) {
  return hasReadyStepOf(rows, facts, [](const AwardStep&, const Activity&) { return true; });
}

// Whether this button leads to the step: the one that opens the step's window or, if there is none,
// the first button of the row that the step came from.
bool leadsTo(const ActivityEntry& entry, const AwardStep& step, const Activity& row,
             const Rows& rows) {
  if (step.shop.empty()) return false;
  const auto isItsOwn = [&step](const ActivityEntry& one) { return one.feature == step.shop; };
  const bool hasOwn = std::ranges::any_of(
      rows, [&](const Activity* one) { return std::ranges::any_of(one->entries, isItsOwn); });
  return hasOwn ? isItsOwn(entry) : !row.entries.empty() && &entry == &row.entries.front();
}

// A red mark must not lead to an error.
bool letsIn(const ActivityEntry& entry, const ActivityFacts& facts) {
  if (!isWithinItsTime(facts.record, facts.now)) return false;
  if (entry.isShown && !entry.isShown(facts.record["details"])) return false;
  const Feature* feature = featureNamed(entry.feature);
  if (!feature) return true;
  return (feature->function == 0 || isFuncOpen(feature->function)) &&
         (!feature->refusal || feature->refusal().empty());
}

bool hasNews(const ActivityEntry& entry, const ActivityFacts& facts) {
  return entry.hasNews && entry.hasNews(facts) && letsIn(entry, facts);
}

}  // namespace

AwardSteps awardStepsOf(const ActivityFacts& facts) {
  AwardSteps all;
  anySteps(Activity::rowsOf(activityOf(facts.record)), facts,
           [&all](AwardSteps steps, const Activity&) {
             std::ranges::move(steps, std::back_inserter(all));
             return false;
           });
  for (AwardStep& step : all) judge(step, facts);
  return all;
}

bool isEntryMarked(const ActivityEntry& entry, const ActivityFacts& facts) {
  if (hasNews(entry, facts)) return true;
  const Rows rows = Activity::rowsOf(activityOf(facts.record));
  const auto isBehind = [&](const AwardStep& step, const Activity& row) {
    return leadsTo(entry, step, row, rows);
  };
  return letsIn(entry, facts) && hasReadyStepOf(rows, facts, isBehind);
}

bool isAwardWaiting(const ActivityFacts& facts) {
  const int activity = activityOf(facts.record);
  const Rows rows = Activity::rowsOf(activity);
  const auto hasNewsBehind = [&facts](const Activity* row) {
    return std::ranges::any_of(
        row->entries, [&facts](const ActivityEntry& entry) { return hasNews(entry, facts); });
  };
  if (std::ranges::any_of(rows, hasNewsBehind)) return true;
  for (const Activity* row : rows) {
    if (row->hasRedMark) return row->hasRedMark(facts);
  }
  const bool hasSteps = haveSteps(rows) || tables::activities->dailyGift(activity) != 0;
  return hasSteps ? hasReadyStepOf(rows, facts) : isSingleAwardWaiting(facts);
}

bool isSingleAwardWaiting(const ActivityFacts& facts) {
  return hasValue(facts["can_award"], 1) && hasValue(facts["is_awarded"], 0);
}

bool hasReadyStep(const AwardSteps& steps) { return std::ranges::any_of(steps, isReady); }

bool hasReadyStep(const ActivityFacts& facts) {
  return hasReadyStepOf(Activity::rowsOf(activityOf(facts.record)), facts);
}

}  // namespace vyn
