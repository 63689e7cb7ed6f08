#include "game/activities/centre/activity.h"
#include "game/events/festivals/sakura/week/week_tables.h"
#include "game/ui/window.h"
#include "names/Activities.h"

// The small events of the blossom weeks that are only a page.
namespace vyn {
namespace {

const Registered<Activity> crystalsUnderBlossoms{
    {.id = Activities::SakuraCharge,
     .counts = {{"charge_count", deed::charged}},
     .steps = stepsBy(tables::activitySakuraCharge, &ActivitySakuraChargeTable::recharge,
                      "charge_count"),
     .entries = {{.text = "ACTIVITY_GO_CHARGE", .feature = "vip_recharge"}}}};

const Registered<Activity> petalADay{
    {.id = Activities::SakuraLogin,
     .counts = {{"login_days", deed::came}},
     .steps =
         [](const ActivityFacts& facts) {
           return milestones(
               *tables::activitySakuraLogin, [](int day) { return day; }, facts["login_days"]);
         },
     .status =
         [](const Value& details) {
           return statusText("ACTIVITY_DAYS_HERE", details["login_days"]);
         }}};

// -- The stall

std::string nameWithDiscount(int pack) {
  const ActivitySakuraSellTable& table = *tables::activitySakuraSell;
  constexpr int whole = 10;
  const int off = (whole - table.discount(pack)) * whole;
  return off > 0 ? tr("BLOSSOM_STALL_DISCOUNT", table.name(pack), off) : table.name(pack);
}

AwardSteps packsOfStall(const ActivityFacts& facts) {
  const ActivitySakuraSellTable& table = *tables::activitySakuraSell;
  AwardSteps steps;
  for (int pack : table.ids()) {
    if (facts.vip < table.vip(pack)) continue;
    steps.push_back({.id = pack,
                     .text = nameWithDiscount(pack),
                     .gifts = {table.gift(pack)},
                     .cost = {{CRYSTAL_ICON, table.discount_price(pack)}},
                     .limit = table.buyCount(pack),
                     .counter = "buy_times." + std::to_string(pack)});
  }
  return steps;
}

// News of a purchase names only the gift, so the last pack that holds it gives the name.
std::string soldToOthers(const std::string& sentence, const Value& msg) {
  const ActivitySakuraSellTable& table = *tables::activitySakuraSell;
  std::string name = " ";
  for (int pack : table.ids()) {
    if (table.gift(pack) == msg["id"].toInt()) name = table.name(pack);
  }
  return format(sentence, msg["region_id"], msg["player_name"], name);
}

const Registered<Activity> blossomStall{
    {.id = Activities::SakuraSell, .steps = packsOfStall, .broadcast = soldToOthers}};

}  // namespace
}  // namespace vyn
