#pragma once

#include <functional>

#include "base/data/config_table.h"
#include "base/phone/store.h"
#include "game/ui/rewards/reward.h"

// What a player can get in an activity: milestones, packs, shop rows, daily gifts. A step describes
// itself completely: what it needs, costs and gives, how often, and how it changes the activity's
// details. The page, the red mark, shops and the server all use the same steps. So steps depend
// only on their facts and on tables: no model, no clock.
namespace vyn {

// A number in an activity's details, or the length of a list there. It is empty if the server
// hasn't sent it, which doesn't mean 0.
struct OptionalCount : std::optional<int64_t> {
  OptionalCount(int64_t count) : optional(count) {}
  OptionalCount(const Value& told) {
    if (told.isList() || told.maybeNumber()) {
      emplace(told.isList() ? std::ssize(told.items()) : told.integer());
    }
  }
};

// An activity's record, and the player whom it is about.
struct ActivityFacts {
  Value record;
  int lev = 0, vip = 0;
  int64_t charge = 0, now = 0;
  bool hasCard = false;  // a week or month card
  // How many of an item the player has, or how much of a currency, whose id is below 0. It is 1 for
  // a hero, awakened or not, and for a skin that a hero wears.
  std::function<int64_t(int id)> owned = {};

  static ActivityFacts of(const Value& record);  // for the local player, now
  const Value& operator[](std::string_view detail) const { return record["details"][detail]; }
  int64_t today() const;  // which day of the activity it is, from 1
};

struct AwardStep {
  enum State { Locked, Ready, Taken };

  int id = 0;             // sent as award_id; unique in the activity
  int sub = 0;            // sent as sub_award_id too, if two lists of an activity both count from 1
  std::string shop = {};  // the window that shows it, if not the activity's page
  std::string text = {};

  // One gift, or several of which the player picks `picks`.
  std::vector<int> gifts = {};
  int picks = 1;
  std::vector<Reward> items = {};  // in addition to the gifts

  OptionalCount progress = 0;
  int64_t target = 0;   // above 0, the progress is shown
  bool isOpen = true;   // whether all other conditions are met
  int64_t readyAt = 0;  // when it opens by the server's clock, if only time is missing

  std::vector<Reward> cost = {};  // items, or money
  // A number in the details that pays for it too, such as points.
  struct Points {
    std::string place;
    int64_t count = 0;
  } points = {};
  std::optional<StoreOffer> offer = {};  // sold by the phone's store instead
  int64_t cheaperUntil = 0;              // 0: the price stays
  double formerPrice = 0;                // before a reduction; 0: none
  bool isDeposit = false;                // may be paid back, and so doesn't count as spent yet
  bool isExclusive = false;              // taking it rules out the others

  int limit = 1;                     // how often it can be taken; 0: no limit
  bool isDaily = false;              // the limit is for each day
  std::string counter = {};          // where the details count that: "is_awards.3"
  std::optional<int64_t> taken = 0;  // set it yourself if there is no counter
  // What else changes when it is taken.
  std::function<void(Value& details)> afterwards = {};

  State state() const;
  bool isFree() const { return cost.empty() && !offer && points.count == 0; }
  // Whether it is mailed if it was reached but not taken by the end of its day, or of the event.
  bool comesByMail() const { return cost.empty() && !offer && (!isDaily || target > 0); }
  bool isChoice() const { return std::ssize(gifts) > picks; }
  // What it brings, or the first that can be chosen.
  std::vector<Reward> rewards() const;
  int gift() const { return gifts.empty() ? 0 : gifts.front(); }
};
using AwardSteps = std::vector<AwardStep>;

// What taking a step changes in the activity's details, apart from what it costs and brings.
void applyClaim(Value& details, const AwardStep& step);

// All steps of the record's activity, with how often each was taken. A `daily_gift` in the
// activity's row is a step, too, and so is the `card_gift` for players with a card.
AwardSteps awardStepsOf(const ActivityFacts& facts);
// Whether the red mark shows: something free can be taken, here or behind a button of the page.
bool isAwardWaiting(const ActivityFacts& facts);
bool hasReadyStep(const AwardSteps& steps);
bool hasReadyStep(const ActivityFacts& facts);  // quicker than to ask for all steps
// The rule of an activity of which no steps are known.
bool isSingleAwardWaiting(const ActivityFacts& facts);

inline std::vector<int> asList(int gift) { return {gift}; }
inline std::vector<int> asList(std::vector<int> gifts) { return gifts; }

// A step for each row of a table with a `name` and a `gift`, reached when a count reaches its
// target. `flags` is the detail that counts what was taken, row by row.
template <class Table, class Targets>
AwardSteps milestones(const Table& table, const Targets& target, OptionalCount count,
                      const std::string& flags = "is_awards") {
  AwardSteps steps;
  steps.reserve(table.ids().size());
  for (int id : table.ids()) {
    steps.push_back({.id = id,
                     .text = table.name(id),
                     .gifts = asList(table.gift(id)),
                     .progress = count,
                     .target = target(id),
                     .counter = flags + "." + std::to_string(id)});
  }
  return steps;
}

// The same as a function, for an activity whose details hold the count:
//   .steps = stepsBy(tables::activityCharge, &ActivityChargeTable::recharge, "charge_count")
template <class Table, class Owner>
auto stepsBy(Lazy<Table>& table, Column<int> Owner::*target, std::string count,
             std::string flags = "is_awards") {
  return [&table, target, count, flags](const ActivityFacts& facts) {
    return milestones(*table, (*table).*target, facts[count], flags);
  };
}

// Keeps steps locked that fail a further condition.
template <class Condition>
AwardSteps openOnlyIf(AwardSteps steps, Condition holds) {
  for (AwardStep& step : steps) step.isOpen = step.isOpen && holds(step.id);
  return steps;
}

}  // namespace vyn
