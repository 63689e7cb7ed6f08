#include "base/tables/item.h"
#include "base/tables/misc.h"
#include "base/tables/translation.h"
#include "base/text/progress.h"
#include "base/text/text.h"
#include "game/activities/centre/activity.h"
#include "game/activities/centre/activity_fields.h"
#include "game/activities/gifts/skin_sale_tables.h"
#include "game/shops/market/stalls.h"
#include "game/ui/icons/item_icon.h"
#include "names/Activities.h"
#include "names/CampaignType.h"

// The activities that sell or give away skins.
namespace vyn {
namespace {

using Facts = const ActivityFacts&;

const std::vector<ActivityEntry> toCrystals{
    {.text = "ACTIVITY_GO_CHARGE", .feature = "vip_recharge"}};
const std::vector<ActivityEntry> toWardrobe{{.text = "ACTIVITY_GO_SHOP",
                                             .feature = "shop",
                                             .params = {{"shop_type", ShopStall::Wardrobe}}}};

// A skin for crystals. A player who already has it can't buy it again.
AwardStep skinFor(Facts facts, int id, int skin, int gift, int64_t crystals) {
  return {.id = id,
          .text = tables::item->name(skin),
          .gifts = {gift},
          .cost = {{CRYSTAL_ICON, crystals}},
          .taken = facts.owned ? facts.owned(skin) : 0};
}

// -- Won by buying crystals

template <class Table>
Activity gownFor(int id, Lazy<Table>& table) {
  return {.id = id,
          .counts = {{"charge", deed::charged}},
          .steps = [&table](Facts facts) -> AwardSteps {
            return {{.id = 1,
                     .text = tables::item->name(table->skinItem(1)),
                     .gifts = {table->gift(1)},
                     .progress = facts["charge"],
                     .target = table->price(1),
                     .counter = "is_awarded"}};
          },
          .entries = toCrystals};
}
const Registered<Activity> gown{gownFor(Activities::SkinCharge, tables::activitySkinCharge)};
const Registered<Activity> suit{gownFor(Activities::SkinCharge2, tables::activitySkinCharge2)};

// Leaves out what something that was taken excludes.
template <class Table>
AwardSteps withoutExcluded(Facts facts, const Table& table, AwardSteps steps) {
  const Value details = facts.record["details"];
  std::erase_if(steps, [&](const AwardStep& step) {
    return std::ranges::any_of(table.exclude(step.id), [&](int other) {
      return hasValue(fieldAt(details, "is_awards." + std::to_string(other)), 1);
    });
  });
  for (AwardStep& step : steps) step.isExclusive = !table.exclude(step.id).empty();
  return steps;
}

template <class Table>
Activity robes(int id, Lazy<Table>& table) {
  return {.id = id,
          .counts = {{"charge_count", deed::charged}},
          .steps =
              [&table](Facts facts) {
                AwardSteps steps;
                for (int robe : table->ids()) {
                  steps.push_back({.id = robe,
                                   .text = table->name(robe),
                                   .gifts = {table->getGift(robe)},
                                   .progress = facts["charge_count"],
                                   .target = table->charge(robe),
                                   .counter = "is_awards." + std::to_string(robe)});
                }
                return withoutExcluded(facts, *table, std::move(steps));
              },
          .entries = toCrystals};
}
const Registered<Activity> bathRobes{robes(Activities::HotSpring, tables::activityHotSpring)};
const Registered<Activity> snowRobes{robes(Activities::HotSpring2, tables::activityHotSpring2)};

const Registered<Activity> headToToe{
    {.id = Activities::SkinConsumeSet,
     .counts = {{"consume_count", deed::spentCrystals}},
     .steps =
         [](Facts facts) {
           const ActivitySkinConsumeSetTable& table = *tables::activitySkinConsumeSet;
           return withoutExcluded(
               facts, table,
               openOnlyIf(milestones(table, table.consume, facts["consume_count"]),
                          [&](int id) { return table.vipLimit(id) <= facts.vip; }));
         },
     .entries = toWardrobe}};

// -- Sold

const Registered<Activity> clearance{
    {.id = Activities::SkinDiscount, .steps = [](Facts facts) {
       const ActivitySkinDiscountTable& table = *tables::activitySkinDiscount;
       AwardSteps steps;
       for (int id : table.ids()) {
         steps.push_back(skinFor(facts, id, table.skinItem(id), table.gift(id), table.price(id)));
       }
       return steps;
     }}};

const Registered<Activity> newCoat{{.id = Activities::IdrellSkin, .steps = [](Facts facts) {
                                      const ActivitySkinTable& table = *tables::activitySkin;
                                      AwardSteps steps;
                                      for (int id : table.ids()) {
                                        steps.push_back(skinFor(facts, id, table.skinItem(id),
                                                                table.gift(id),
                                                                table.discountPrice(id)));
                                      }
                                      return steps;
                                    }}};

// Each further suit costs less: row n has the nth suit's discount, in per cent.
const Registered<Activity> grandWardrobe{
    {.id = Activities::Multiskin, .details = {{"suits", 0}}, .steps = [](Facts facts) {
       const ActivityMultiskinSellTable& table = *tables::activityMultiskinSell;
       const int64_t last = std::ssize(*tables::activityMultiskinDiscount);
       const int64_t off = tables::activityMultiskinDiscount->discount(
           std::min(facts["suits"].integer() + 1, last));
       AwardSteps steps;
       for (int id : table.ids()) {
         const int64_t price = table.price(id) * (100 - off) / 100;
         AwardStep& step =
             steps.emplace_back(skinFor(facts, id, table.skinItem(id), table.giftId(id), price));
         step.afterwards = [](Value& details) { addToField(details, "suits", 1); };
       }
       return steps;
     }}};

// -- Warm-ups: the players together bring the price of a skin down

// Steps bring gifts and percents; the last row of the page sells the skin.
const Registered<Activity> threadByThread{
    {.id = Activities::SkinWarmUp,
     .counts = {{"charge_count", deed::charged},
                {.place = "whole_charge_count", .deed = deed::charged, .othersPerHour = 800}},
     .steps =
         [](Facts facts) {
           constexpr int sale = 10;
           const ActivitySkinWarmUpTable& table = *tables::activitySkinWarmUp;
           int off = 0, offForAll = 0;
           AwardSteps steps;
           for (int id : table.ids()) {
             steps.push_back({.id = id,
                              .text = tr("ACTIVITY_BUY_CRYSTALS", table.charge(id)),
                              .gifts = {table.gift(id)},
                              .progress = facts["charge_count"],
                              .target = table.charge(id),
                              .counter = "is_awards." + std::to_string(id)});
             if (steps.back().progress >= steps.back().target) {
               off = std::max(off, table.discount(id));
             }
             if (facts["whole_charge_count"].integer() >= table.serverCharge(id)) {
               offForAll = std::max(offForAll, table.serverDiscount(id));
             }
           }
           const int skin = tables::misc->getValue("skin_warmup_item").toInt();
           const int64_t price = tables::misc->getValue("skin_warmup_price").integer();
           steps.push_back(skinFor(facts, sale, skin,
                                   tables::misc->getValue("skin_warmup_gift").toInt(),
                                   price * (100 - off - offForAll) / 100));
           return steps;
         },
     .entries = toCrystals,
     .status =
         [](const Value& details) {
           return statusText("SKIN_WARMUP_COUNTS", details["charge_count"],
                             details["whole_charge_count"]);
         }}};

// Heat comes with each day, and with crystals bought.
const Registered<Activity> stitchByStitch{
    {.id = Activities::SkinWarmUpNew,
     .counts = {{"day_count", deed::daysPassed}, {"charge_count", deed::charged}},
     .steps =
         [](Facts facts) {
           const ActivitySkinWarmUpNewTable& table = *tables::activitySkinWarmUpNew;
           AwardSteps steps;
           for (int skin : table.ids()) {
             const int64_t heat = facts.today() * table.heatPointIncrease(skin);
             int off = facts["charge_count"].integer() >= table.recharge(skin)
                           ? table.exDiscount(skin)
                           : 0;
             const auto reached = std::ranges::count_if(table.heatPoint(skin),
                                                        [&](int point) { return point <= heat; });
             off += nth(table.discountPoint(skin), reached);
             steps.push_back(skinFor(facts, static_cast<int>(steps.size()) + 1, skin,
                                     table.gift(skin), table.price(skin) * (100 - off) / 100));
           }
           return steps;
         },
     .entries = toCrystals}};

// Missions of this type bring gifts, the others percents off the last row's skin.
constexpr int forGift = 1;
const Registered<Activity> fittingRoom{
    {.id = Activities::SkinWarmUp2,
     .details = {{"base_info", {{"is_awards", Value::list()}}}},
     .countsOfTable =
         [] {
           constexpr Deed deeds[] = {
               {deed::came}, {deed::fightWon, CampaignType::NORMAL}, {deed::charged}};
           const ActivitySkinWarmup2Table& table = *tables::activitySkinWarmup2;
           std::vector<ActivityCount> counts;
           for (int id : table.ids()) {
             const Deed& asked = deeds[std::clamp(table.reqType(id), 1, 3) - 1];
             counts.push_back({.place = "mission_list." + std::to_string(id),
                               .deed = asked.name,
                               .kind = asked.kind,
                               .max = table.req(id),
                               .isMission = true});
           }
           return counts;
         },
     .steps =
         [](Facts facts) {
           constexpr int sale = 10;
           const ActivitySkinWarmup2Table& table = *tables::activitySkinWarmup2;
           double off = 0;
           AwardSteps steps;
           for (int id : table.ids()) {
             const Value& mission = entryAt(facts["mission_list"], id);
             const bool isComplete = hasValue(mission["is_complete"], 1);
             if (table.type(id) != forGift) {
               if (isComplete) off += table.discount(id);
               continue;
             }
             steps.push_back({.id = id,
                              .text = table.desc(id),
                              .gifts = {table.gift(id)},
                              .progress = isComplete ? table.req(id) : mission["count"],
                              .target = table.req(id),
                              .counter = "base_info.is_awards." + std::to_string(id)});
           }
           const int skin = tables::misc->getValue("skin_fitting_item").toInt();
           const auto price =
               tables::misc->getValue("skin_fitting_price").number() * (100 - off) / 100;
           steps.push_back(skinFor(facts, sale, skin,
                                   tables::misc->getValue("skin_fitting_gift").toInt(),
                                   static_cast<int64_t>(price)));
           return steps;
         },
     .status =
         [](const Value& details) {
           const ActivitySkinWarmup2Table& table = *tables::activitySkinWarmup2;
           std::vector<std::string> discounts;
           for (int id : table.ids()) {
             const Value& count = entryAt(details["mission_list"], id)["count"];
             if (table.type(id) == forGift || count.isNothing()) continue;
             discounts.push_back(table.desc(id) + " " +
                                 progressText(count.integer(), table.req(id)));
           }
           return joinText(discounts, "\n");
         }}};

}  // namespace
}  // namespace vyn
