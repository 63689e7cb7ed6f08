#include "base/tables/translation.h"
#include "base/windows/features.h"
#include "game/activities/centre/activity.h"
#include "game/activities/centre/activity_fields.h"
#include "game/activities/centre/activity_list.h"
#include "game/activities/exchanges/box_tables.h"
#include "game/activities/gifts/charge_tables.h"
#include "game/activities/gifts/milestone_tables.h"
#include "game/activities/gifts/pet_tables.h"
#include "game/ui/dialogs/board.h"
#include "names/Activities.h"

// What buying and spending crystals brings.
namespace vyn {
namespace {

using Facts = const ActivityFacts&;

std::string crystalsBought(const Value& details) {
  return statusText("ACTIVITY_CHARGED", details["charge_count"]);
}
std::string crystalsSpent(const Value& details) {
  return statusText("ACTIVITY_SPENT", details["consume_count"]);
}

// -- One's own purchases, in one round or on one day

Activity buying(int id, std::function<AwardSteps(Facts)> steps, bool isDaily = false) {
  if (isDaily) {
    steps = [steps](Facts facts) {
      AwardSteps all = steps(facts);
      for (AwardStep& step : all) step.isDaily = true;
      return all;
    };
  }
  return {.id = id,
          .counts = {{.place = "charge_count", .deed = deed::charged, .isDaily = isDaily}},
          .steps = steps,
          .entries = {{.text = "ACTIVITY_GO_CHARGE", .feature = "vip_recharge"}},
          .status = crystalsBought};
}

// The finest of what an activity brings.
template <class Table>
Feature finestOf(const std::string& name, Lazy<Table>& table) {
  return {.name = name, .open = [&table](const Value&, const Value&) {
            std::vector<BoardCell> cells;
            for (const Reward& one : rewardsOf(table->getItems(), table->getItemNum())) {
              cells.push_back({.id = one.id, .reward = one});
            }
            openBoard(activityList(), {.title = "ACTIVITY_FINEST"},
                      {.cells = [cells] { return cells; }, .columns = 3});
          }};
}
const Registered<Feature> finestOfHarvest{
    finestOf("finest_of_harvest", tables::activityChargeGift)};
const Registered<Feature> finestOfMarket{finestOf("finest_of_market", tables::activityConsumeGift)};

const Registered<Activity> crystalWeek{
    buying(Activities::Charge,
           stepsBy(tables::activityCharge, &ActivityChargeTable::recharge, "charge_count"))};
const Registered<Activity> prizesOfHarvest{
    {.id = Activities::Charge2,
     .entries = {{.text = "ACTIVITY_FINEST", .feature = "finest_of_harvest"}}}};
const Registered<Activity> prizesOfMarket{
    {.id = Activities::Consume2,
     .entries = {{.text = "ACTIVITY_FINEST", .feature = "finest_of_market"}}}};
const Registered<Activity> crystalHarvest{
    buying(Activities::Charge2,
           stepsBy(tables::activityCharge2, &ActivityChargeTable::recharge, "charge_count"))};
const Registered<Activity> dailyTea{buying(
    Activities::EveryDayCharge,
    stepsBy(tables::activityEveryDayCharge, &ActivityEveryDayChargeTable::level, "charge_count"),
    true)};
const Registered<Activity> thanksToChoose{
    buying(Activities::ACCUMULATE_CHARGE,
           stepsBy(tables::activityNewCharge, &ActivityNewChargeTable::recharge, "charge_count"))};
const Registered<Activity> thanksEachDay{buying(
    Activities::NEW_DAY_CHARGE,
    stepsBy(tables::activityNewDayCharge, &ActivityNewDayChargeTable::charge, "charge_count"),
    true)};

const Registered<Activity> masonsThanks{
    {.id = Activities::StoneFeedback,
     .counts = {{"day_count", deed::daysPassed}},
     .steps =
         [](Facts facts) {
           const ActivityStoneTable& table = *tables::activityStone;
           const int64_t day = facts.today();
           return openOnlyIf(milestones(table, table.recharge, facts.charge), [&](int id) {
             return table.dayMin(id) <= day && day <= table.dayMax(id) &&
                    table.level(id) <= facts.lev;
           });
         },
     .entries = {{.text = "ACTIVITY_GO_CHARGE", .feature = "vip_recharge"}}}};

const Registered<Activity> threeCoffers{buying(Activities::VarnelTreasureNew, [](Facts facts) {
  constexpr int slots = 3;
  const ActivityVarnelTreasureNewTable& table = *tables::varnelTreasureNew;
  AwardSteps steps;
  for (int id : table.ids()) {
    AwardStep& step =
        steps.emplace_back(AwardStep{.id = id,
                                     .text = tr("ACTIVITY_BUY_CRYSTALS", table.recharge(id)),
                                     .progress = facts["charge_count"],
                                     .target = table.recharge(id),
                                     .counter = "is_award." + std::to_string(id)});
    for (int slot = 1; slot <= slots; ++slot) step.gifts.push_back(table.gift(slot, id));
  }
  return steps;
})};

// Opening a box deducts its cost from the crystals bought, so each can be opened several times.
template <class Table>
Activity boxes(int id, Lazy<Table>& table) {
  return {.id = id,
          .details = {{"base_info", {{"is_awarded", Value::list()}}}},
          .counts = {{"base_info.charge_count", deed::charged}},
          .steps =
              [&table](Facts facts) {
                AwardSteps steps;
                for (int box : table->ids()) {
                  steps.push_back({.id = box,
                                   .text = table->name(box),
                                   .gifts = {table->gift(box)},
                                   .progress = facts["base_info"]["charge_count"],
                                   .target = table->cost(box),
                                   .limit = table->limitTimes(box),
                                   .counter = "base_info.is_awarded." + std::to_string(box),
                                   .afterwards = [cost = table->cost(box)](Value& details) {
                                     addToField(details, "base_info.charge_count", -cost);
                                   }});
                }
                return steps;
              },
          .entries = {{.text = "ACTIVITY_GO_CHARGE", .feature = "vip_recharge"}},
          .status =
              [](const Value& details) {
                return statusText("ACTIVITY_FOR_BOXES", details["base_info"]["charge_count"]);
              }};
}
const Registered<Activity> rabbitsBoxes{boxes(Activities::AliceBox, tables::activityAliceBox)};
const Registered<Activity> hattersBoxes{boxes(Activities::AliceBox2, tables::activityAliceBox2)};

// -- The day's purchases bring points, and all points more

const Registered<Activity> springSpirit{
    {.id = Activities::Goddess,
     .details = {{"total_point", 0},
                 {"daily_awarded", Value::record()},
                 {"whole_awarded", Value::record()}},
     .counts = {{.place = "daily_charge_count", .deed = deed::charged, .isDaily = true}},
     .steps =
         [](Facts facts) {
           constexpr int daily = 1;
           const ActivityGoddessStrategyTable& table = *tables::activityGoddessStrategy;
           AwardSteps steps;
           for (int id : table.ids()) {
             const bool isDaily = table.type(id) == daily;
             steps.push_back(
                 {.id = id,
                  .text = isDaily ? tr("ACTIVITY_BUY_TODAY", table.recharge(id), table.point(id))
                                  : tr("ACTIVITY_GATHER_POINTS", table.recharge(id)),
                  .gifts = table.gift(id),
                  .picks = static_cast<int>(table.gift(id).size()),
                  .progress = facts[isDaily ? "daily_charge_count" : "total_point"],
                  .target = table.recharge(id),
                  .isDaily = isDaily,
                  .counter = (isDaily ? "daily_awarded." : "whole_awarded.") + std::to_string(id),
                  .afterwards = [points = table.point(id)](Value& details) {
                    addToField(details, "total_point", points);
                  }});
           }
           return steps;
         },
     .entries = {{.text = "ACTIVITY_GO_CHARGE", .feature = "vip_recharge"}},
     .status =
         [](const Value& details) {
           return statusText("ACTIVITY_POINTS", details["total_point"]);
         }}};

// -- The region's players together

const Registered<Activity> allTogether{
    {.id = Activities::ServerCharge,
     .counts = {{.place = "is_charged", .deed = deed::charged, .max = 1},
                {.place = "player_num", .deed = deed::charged, .max = 1, .othersPerHour = 3}},
     .steps =
         [](Facts facts) {
           const ActivityServerChargeTable& table = *tables::activityServerCharge;
           return openOnlyIf(milestones(table, table.num, facts["player_num"]), [&](int id) {
             return hasValue(facts["is_charged"], 1) && table.vip(id) <= facts.vip;
           });
         },
     .entries = {{.text = "ACTIVITY_GO_CHARGE", .feature = "vip_recharge"}},
     .status =
         [](const Value& details) {
           if (!details.has("is_charged")) return std::string();
           return tr(hasValue(details["is_charged"], 1) ? "ACTIVITY_TOOK_PART"
                                                        : "ACTIVITY_TAKE_PART");
         }}};

const Registered<Activity> sunkenChest{
    {.id = Activities::VarnelTreasure,
     .details = {{"self_awarded", Value::record()}, {"whole_awarded", Value::record()}},
     .counts = {{"charge_count", deed::charged},
                {.place = "whole_charge_count", .deed = deed::charged, .othersPerHour = 800}},
     .steps =
         [](Facts facts) {
           constexpr int own = 1;
           const ActivityVarnelTreasureTable& table = *tables::activityVarnelTreasure;
           AwardSteps steps;
           for (int id : table.ids()) {
             const bool isOwn = table.type(id) == own;
             steps.push_back(
                 {.id = id,
                  .text = tr(isOwn ? "ACTIVITY_BUY_CRYSTALS" : "ACTIVITY_REGION_BUYS",
                             table.recharge(id)),
                  .gifts = {table.gift(id)},
                  .progress = facts[isOwn ? "charge_count" : "whole_charge_count"],
                  .target = table.recharge(id),
                  .isOpen = facts["charge_count"].integer() != 0,
                  .counter = (isOwn ? "self_awarded." : "whole_awarded.") + std::to_string(id)});
           }
           return steps;
         },
     .entries = {{.text = "ACTIVITY_GO_CHARGE", .feature = "vip_recharge"}},
     .status = crystalsBought}};

// -- For pets

// The server says of each row whether it was reached.
template <class Table>
AwardSteps petSteps(Facts facts, const Table& table, const std::string& taken) {
  const Value reached = flagsIn(facts["can_award"]);
  AwardSteps steps = milestones(table, table.recharge, facts["charge_count"], taken);
  for (AwardStep& step : steps) {
    step.isOpen = hasValue(entryAt(reached, step.id), 1);
    if (step.isOpen) step.progress = step.target;
  }
  return steps;
}
const Registered<Activity> petBasket{buying(Activities::PetBagBigSell, [](Facts facts) {
  return petSteps(facts, *tables::activityPetSell, "is_awards");
})};
const Registered<Activity> dayForPets{buying(Activities::PetAndGirls, [](Facts facts) {
  return petSteps(facts, *tables::activityPetDay, "is_awarded");
})};

// -- Spending

template <class Table>
Activity spending(int id, Lazy<Table>& table) {
  return {.id = id,
          .counts = {{"consume_count", deed::spentCrystals}},
          .steps = stepsBy(table, &Table::consume, "consume_count"),
          .entries = {{.text = "ACTIVITY_GO_SHOP", .feature = "shop"}},
          .status = crystalsSpent};
}
const Registered<Activity> markets[] = {
    Registered(spending(Activities::Consume, tables::activityConsume)),
    Registered(spending(Activities::ConsumeNew, tables::activityConsume)),
    Registered(spending(Activities::NEW_CONSUME, tables::activityNewConsume)),
    Registered(spending(Activities::Consume2, tables::activityConsume2)),
    Registered(spending(Activities::Consume3, tables::activityConsumeKr)),
    Registered(spending(Activities::ConsumeBrannoc, tables::activityConsumeBrannoc)),
    Registered(spending(Activities::ConsumeItem, tables::activityConsumeItem))};

}  // namespace
}  // namespace vyn
