#include "base/names/constants.h"
#include "base/tables/hero.h"
#include "base/tables/skill.h"
#include "base/tables/translation.h"
#include "base/widgets/tips.h"
#include "base/windows/features.h"
#include "game/activities/centre/activity.h"
#include "game/activities/centre/activity_fields.h"
#include "game/activities/centre/activity_list.h"
#include "game/activities/exchanges/exchange_tables.h"
#include "game/activities/gifts/pet_tables.h"
#include "game/activities/offers/pack_tables.h"
#include "game/activities/offers/store_offer.h"
#include "game/shops/market/stalls.h"
#include "game/ui/dialogs/board.h"
#include "game/ui/icons/item_icon.h"
#include "names/Activities.h"

// Packs for crystals, and in the phone's store. Each is on the page of its activity.
namespace vyn {
namespace {

using Facts = const ActivityFacts&;

std::string numbered(const char* field, size_t number) {
  return std::string(field) + "." + std::to_string(number);
}

// -- For crystals

template <class Table>
Activity stalls(int id, Lazy<Table>& table, Column<int> Table::*limit,
                std::function<bool(Facts, int row)> isShown = {}) {
  return {.id = id, .steps = [&table, limit, isShown](Facts facts) {
            AwardSteps steps;
            for (int row : table->ids()) {
              if (isShown && !isShown(facts, row)) continue;
              steps.push_back({.id = row,
                               .text = table->name(row),
                               .gifts = {table->gift(row)},
                               .cost = {{CRYSTAL_ICON, table->discount_price(row)}},
                               .formerPrice = table->formerPrice(row),
                               .limit = ((*table).*limit)(row),
                               .counter = numbered("buy_times", row)});
            }
            return steps;
          }};
}

const Registered<Activity> newYearsStalls{stalls(
    Activities::NewYear, tables::activityNewYear, &ActivityNewYearTable::buylimit,
    [](Facts facts, int row) { return facts.lev >= tables::activityNewYear->level_limit(row); })};
const Registered<Activity> firstMarket{stalls(
    Activities::SpringFestival, tables::activitySpringFestival,
    &ActivitySpringFestivalTable::buyCount,
    [](Facts facts, int row) { return facts.vip >= tables::activitySpringFestival->vip(row); })};
const Registered<Activity> treatsForPets{
    stalls(Activities::PetGift, tables::activityPetGift,
           static_cast<Column<int> ActivityPetGiftTable::*>(&ActivityPetGiftTable::buyCount),
           [](Facts facts, int row) { return facts.vip >= tables::activityPetGift->vip(row); })};

const Registered<Activity> growingPaws{
    {.id = Activities::PetGrowUp, .steps = [](Facts) {
       const ActivityPetGrowUpTable& table = *tables::activityPetGrowUp;
       AwardSteps steps;
       for (int row : table.ids()) {
         steps.push_back({.id = row,
                          .text = table.name(row),
                          .gifts = table.gift(row),
                          .cost = {{CRYSTAL_ICON, table.price(row)}},
                          .counter = numbered("buy_times", row)});
       }
       return steps;
     }}};

// The magic stall of the shop has the goods.
const Registered<Activity> conjurersStall{
    {.id = Activities::MagicShop,
     .entries = {{.text = "ACTIVITY_GO_SHOP",
                  .feature = "shop",
                  .params = {{"shop_type", ShopStall::Magic}}}}}};

// Skill lessons at half price: shows which skills are on offer, and whose they are.
void showLessons(const Value&, const Value&) {
  std::vector<BoardCell> cells;
  for (int skill : tables::activityPartnerSkill->skillIDs()) {
    cells.push_back({.id = skill,
                     .reward = {.picture = tables::skill->icon(skill)},
                     .name = tables::skill->name(skill),
                     .note = tables::hero->name(tables::activityPartnerSkill->partnerReq(skill))});
  }
  openBoard(activityList(), {.title = "SKILL_LESSONS"},
            {.cells = [cells] { return cells; },
             .columns = 3,
             .decorate =
                 [](LayoutHost& cell, const BoardCell& shown) {
                   addTips(*cell.node("icon"), "skill_tips", {{"id", shown.id}});
                 }});
}
const Registered<Feature> lessons{{.name = "skill_lessons", .open = showLessons}};
const Registered<Activity> halfPriceLessons{
    {.id = Activities::HalfPriceSkill,
     .entries = {{.text = "SKILL_LESSONS", .feature = "skill_lessons"}}}};

// Renewed each week. Some packs let their buyer choose.
const Registered<Activity> thanksOfTheWeek{
    {.id = Activities::VipWeekGift, .steps = [](Facts facts) {
       const ActivityVipGiftTable& table = *tables::ActivityVipGift;
       AwardSteps steps;
       for (int row : table.ids()) {
         const bool isChoice = !table.giftChoice(row).empty();
         const int vip = table.level_limit(row);
         const std::string& name = table.name(row);
         steps.push_back(
             {.id = row,
              .text = facts.vip >= vip ? name : tr("ACTIVITY_FROM_VIP", name, vip),
              .gifts = isChoice ? table.giftChoice(row) : TableList<int>{table.giftid(row)},
              .picks = isChoice ? table.giftChoiceNum(row) : 1,
              .isOpen = facts.vip >= vip,
              .cost = {{CRYSTAL_ICON, table.discount_price(row)}},
              .formerPrice = table.formerPrice(row),
              .limit = table.buylimit(row),
              .counter = numbered("buy_times", row)});
       }
       return steps;
     }}};

// -- In the store

// The server lists what it sells, and beside it how often the player has bought each. Packs above
// the player's VIP level are hidden.
template <class Table>
Activity monthLimit(int id, Lazy<Table>& table, const std::string& window = {}) {
  std::vector<ActivityEntry> entries;
  if (!window.empty()) entries.push_back({.text = "ACTIVITY_OFFERS", .feature = window});
  auto steps = [&table, window](Facts facts) {
    AwardSteps steps;
    int place = 0;
    for (const Value& offered : facts["base_info"]["award_ids"]) {
      const int pack = offered.toInt();
      ++place;
      if (table->vipLimit(pack) > facts.vip) continue;
      steps.push_back({.id = place,
                       .shop = window,
                       .text = table->name(pack),
                       .gifts = {table->giftId(pack)},
                       .offer = storeOffer(pack, table->iosProductId(pack), table->charge(pack),
                                           table->name(pack)),
                       .formerPrice = table->formerPrice(pack),
                       .limit = table->buyLimit(pack),
                       .counter = numbered("base_info.buy_times", place)});
    }
    return steps;
  };
  return {.id = id, .steps = steps, .entries = entries};
}
const Registered<Activity> parcelsByCart{
    monthLimit(Activities::END_MONTH, tables::activityMonthLimit, "month_end_gifts")};
const Registered<Activity> parcelsByBalloon{
    monthLimit(Activities::MonthLimit2, tables::activityMonthLimit2)};
const Registered<Activity> parcelsByBoat{
    monthLimit(Activities::MonthLimit3, tables::activityMonthLimit3)};

AwardStep packOfStore(size_t place, const StorePackTable& table, const StoreOffer& offer) {
  return {.id = static_cast<int>(place),
          .text = offer.name,
          .gifts = {table.giftId(offer.chargeID)},
          .offer = offer,
          .formerPrice = table.formerPrice(offer.chargeID),
          .counter = numbered("buy_times", place)};
}

const Registered<Activity> beforeTheSandRunsOut{
    {.id = Activities::TimeLimit, .steps = [](Facts) {
       const ActivityTimeLimitTable& table = *tables::activityTimeLimit;
       AwardSteps steps;
       for (int pack : table.ids()) {
         steps.push_back(packOfStore(steps.size() + 1, table,
                                     storeOffer(pack, table.iosProductID(pack), table.charge(pack),
                                                table.chargeName(pack))));
       }
       return steps;
     }}};

const Registered<Activity> pickYourParcel{
    {.id = Activities::SelectGift, .steps = [](Facts) {
       const ActivitySelectGiftTable& table = *tables::activitySelectGift;
       AwardSteps steps;
       for (int pack : table.ids()) {
         steps.push_back(packOfStore(
             steps.size() + 1, table,
             storeOffer(pack, table.iosProductId(pack), table.charge(pack), table.name(pack))));
       }
       return steps;
     }}};

const Registered<Activity> welcomeParcels{
    {.id = Activities::NewServerPush,
     .steps =
         [](Facts) {
           const ActivityNewServerPushTable& table = *tables::newServerPush;
           AwardSteps steps;
           for (int pack : table.ids()) {
             AwardStep& step = steps.emplace_back(packOfStore(
                 steps.size() + 1, table,
                 storeOffer(pack, table.iosProductID(pack), table.charge(pack), table.name(pack))));
             step.shop = "new_push_window";
             step.items = {{CRYSTAL_ICON, table.diamond(pack)}};
             step.limit = table.buyLimit(pack);
           }
           return steps;
         },
     .entries = {{.text = "ACTIVITY_OFFERS", .feature = "new_push_window"}}}};

// A bundle opens with its level, and costs less for a day.
template <class Table>
Activity bundles(int id, Lazy<Table>& table) {
  return {.id = id, .details = {{"award_infos", Value::record()}}, .steps = [&table](Facts facts) {
            AwardSteps steps;
            for (int row : table->ids()) {
              const int64_t opened = entryAt(facts["award_infos"], row)["open_time"].integer();
              const bool isCheaper = opened > 0 && facts.now < opened + OneDaySec;
              steps.push_back(
                  {.id = row,
                   .text = table->name(row),
                   .gifts = {table->gift(row)},
                   .progress = facts.lev,
                   .target = table->level(row),
                   .offer = isCheaper ? storeOffer(table->discountChargeID(row),
                                                   table->discountProductID(row),
                                                   table->discountCharge(row), table->name(row))
                                      : storeOffer(table->chargeID(row), table->productID(row),
                                                   table->charge(row), table->name(row)),
                   .cheaperUntil = isCheaper ? opened + OneDaySec : 0,
                   .counter = "award_infos." + std::to_string(row) + ".buy_times"});
            }
            return steps;
          }};
}
const Registered<Activity> bundlesForHeights{
    bundles(Activities::LevelChargeGift, tables::activityLevelChargeGift)};
const Registered<Activity> bundlesForTheTall{
    bundles(Activities::LevelChargeGift2, tables::activityLevelChargeGift2)};

}  // namespace
}  // namespace vyn
