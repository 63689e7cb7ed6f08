#include "base/tables/translation.h"
#include "game/activities/centre/activity.h"
#include "game/activities/centre/activity_fields.h"
#include "game/activities/gifts/charge_tables.h"
#include "game/activities/gifts/milestone_tables.h"
#include "names/Activities.h"

// What buying and spending crystals brings.
namespace vyn {
namespace {

std::string crystalsBought(const Value& details) {
  return tr("ACTIVITY_CHARGED", details["charge_count"]);
}
std::string crystalsSpent(const Value& details) {
  return tr("ACTIVITY_SPENT", details["consume_count"]);
}

const std::vector<ActivityEntry> toCrystals{
    {.text = "ACTIVITY_GO_CHARGE", .feature = "vip_recharge"}};
const std::vector<ActivityEntry> toShop{{.text = "ACTIVITY_GO_SHOP", .feature = "shop"}};

template <class Table>
Activity spending(int id, Lazy<Table>& table) {
  return {.id = id,
          .counts = {{"consume_count", deed::spentCrystals}},
          .steps = stepsBy(table, &Table::consume, "consume_count"),
          .entries = toShop,
          .status = crystalsSpent};
}

const Registered<Activity> crystalWeek{
    {.id = Activities::Charge,
     .counts = {{"charge_count", deed::charged}},
     .steps = stepsBy(tables::activityCharge, &ActivityChargeTable::recharge, "charge_count"),
     .entries = toCrystals,
     .status = crystalsBought}};

const Registered<Activity> marketDays{spending(Activities::Consume, tables::activityConsume)};
const Registered<Activity> bakersMorning{spending(Activities::ConsumeNew, tables::activityConsume)};
const Registered<Activity> harbourMarket{
    spending(Activities::NEW_CONSUME, tables::activityNewConsume)};

const Registered<Activity> allTogether{
    {.id = Activities::ServerCharge, .steps = [](const ActivityFacts& facts) {
       const ActivityServerChargeTable& table = *tables::activityServerCharge;
       return openOnlyIf(ladder(table, table.num, facts["player_num"].integer()), [&](int id) {
         return hasValue(facts["is_charged"], 1) && table.vip(id) <= facts.vip;
       });
     }}};

const Registered<Activity> masonsThanks{
    {.id = Activities::StoneFeedback, .steps = [](const ActivityFacts& facts) {
       const ActivityStoneTable& table = *tables::activityStone;
       const int64_t day = facts["day_count"].integer();
       return openOnlyIf(ladder(table, table.recharge, facts.charge), [&](int id) {
         return table.dayMin(id) <= day && day <= table.dayMax(id) && table.level(id) <= facts.lev;
       });
     }}};

}  // namespace
}  // namespace vyn
