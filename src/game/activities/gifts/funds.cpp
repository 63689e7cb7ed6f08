#include "base/names/constants.h"
#include "base/tables/hero.h"
#include "base/tables/misc.h"
#include "base/tables/translation.h"
#include "base/windows/features.h"
#include "game/activities/centre/activity.h"
#include "game/activities/centre/activity_fields.h"
#include "game/activities/centre/activity_list.h"
#include "game/activities/gifts/milestone_tables.h"
#include "game/activities/offers/store_offer.h"
#include "game/state/player/self_player.h"
#include "game/tasks/missions/mission_ids.h"
#include "game/ui/dialogs/purchase.h"
#include "game/ui/icons/item_icon.h"
#include "names/Activities.h"

// Crystals put in once come back several times.
namespace vyn {
namespace {

int64_t fundPrice() { return tables::misc->getValue("activity_fund_price").integer(); }
int64_t fundVip() { return tables::misc->getValue("activity_fund_vip").integer(); }
bool isFundForSale(const Value& details) { return !hasValue(details["is_buy"], 1); }

void offerFund(const Value& params, const Value&) {
  offer(activityList(),
        {.cost = {{CRYSTAL_ICON, fundPrice()}}, .words = tr("FUND_CONFIRM", fundPrice())},
        [changed = params["callback"]] {
          activityList().buyFund(doneIfOk(activityList(), [changed] { changed(); }));
        });
}
const Registered<Feature> fundPurchase{
    {.name = "buy_fund",
     .refusal = [] { return selfPlayer().vip < fundVip() ? tr("FUND_NEEDS_VIP", fundVip()) : ""; },
     .open = offerFund}};

// It pays at each level.
const Registered<Activity> growthFund{
    {.id = Activities::GrowthFund,
     .details = {{"is_buy", 0}},
     .steps =
         [](const ActivityFacts& facts) {
           const ActivityFundTable& table = *tables::activityFund;
           return openOnlyIf(milestones(table, table.level, facts.lev),
                             [&](int) { return hasValue(facts["is_buy"], 1); });
         },
     .hasRedMark =
         [](const ActivityFacts& facts) {
           return hasValue(facts["is_buy"], 1) ? hasReadyStep(facts) : isSingleAwardWaiting(facts);
         },
     .entries = {{.text = "FUND_BUY", .feature = "buy_fund", .isShown = isFundForSale}},
     .status =
         [](const Value& details) {
           return isFundForSale(details) ? tr("FUND_TERMS", fundPrice(), fundVip()) : "";
         }}};

// -- Funds of the calendar

using Facts = const ActivityFacts&;
constexpr int purchase = 100;  // its award_id; the payments count from 1

// The step with which the player pays to take part. It sets `is_buy` in the details.
AwardStep entryFor(int crystals, const std::string& name) {
  return {.id = purchase,
          .text = name,
          .cost = {{CRYSTAL_ICON, crystals}},
          .isDeposit = true,
          .counter = "is_buy"};
}

// Joining late also brings the payments of the days before.
AwardSteps savings(int activity, int64_t due, Facts facts) {
  const ActivitySavingsTable& table = *tables::activitySavings;
  const int first = activity * 100;
  const char* flags = facts.record["details"].has("is_award") ? "is_award." : "is_awarded.";
  AwardSteps steps{entryFor(table.price(first), table.name(first))};
  for (int part = 1; table.has(first + part); ++part) {
    steps.push_back({.id = part,
                     .text = table.name(first + part),
                     .gifts = {table.gift(first + part)},
                     .progress = due,
                     .target = part,
                     .isOpen = hasValue(facts["is_buy"], 1),
                     .counter = flags + std::to_string(part)});
  }
  return steps;
}

const Registered<Activity> songBook{
    {.id = Activities::Selvane,
     .details = {{"is_awarded", Value::list()}},
     .counts = {{"day_count", deed::daysPassed}},
     .steps = [](Facts facts) { return savings(Activities::Selvane, facts.today(), facts); }}};

int64_t weekOf(Facts facts) {
  const int64_t running = facts.now - facts.record["start_time"].integer();
  return running < 0 ? 0 : running / (7 * OneDaySec) + 1;
}
const Registered<Activity> savingsJar{
    {.id = Activities::MonthFundAward,
     .details = {{"is_award", Value::list()}},
     .steps = [](Facts facts) { return savings(Activities::MonthFundAward, weekOf(facts), facts); },
     // The red mark shows only for this week's payment.
     .hasRedMark =
         [](Facts facts) {
           return hasValue(facts["is_buy"], 1) &&
                  hasValue(entryAt(facts["is_award"], weekOf(facts)), 0);
         }}};

// Several beanstalks, each of which can be planted once.
AwardSteps beanstalks(Facts facts, const DailyFundTable& table,
                      const std::function<void(AwardStep& entry)>& price) {
  AwardSteps steps;
  for (int fund : table.ids()) {
    const std::string bought = "is_buy." + std::to_string(fund);
    AwardStep& entry = steps.emplace_back(
        AwardStep{.id = fund * purchase, .text = table.name(fund), .counter = bought});
    price(entry);
    if (!hasValue(fieldAt(facts.record["details"], bought), 1)) continue;
    int day = 0;
    for (const std::vector<int>& gifts : table.items(fund)) {
      ++day;
      steps.push_back({.id = fund * purchase + day,
                       .text = tr("FUND_DAY", table.name(fund), day),
                       .gifts = gifts,
                       .picks = static_cast<int>(gifts.size()),
                       .progress = facts.today(),
                       .target = day,
                       .counter = "is_award_" + std::to_string(fund) + "." + std::to_string(day)});
    }
  }
  return steps;
}

const Registered<Activity> beanstalkFund{
    {.id = Activities::FundNew,
     .counts = {{"day_count", deed::daysPassed}},
     .steps = [](Facts facts) {
       return beanstalks(facts, *tables::fundNew, [&](AwardStep& entry) {
         const int fund = entry.id / purchase;
         entry.cost = {{CRYSTAL_ICON, static_cast<int64_t>(tables::fundNew->cost(fund))}};
         entry.isDeposit = true;
         const int vip = tables::fundNew->vipReq(fund);
         entry.isOpen = facts.vip >= vip;
         if (!entry.isOpen) entry.text = tr("ACTIVITY_FROM_VIP", entry.text, vip);
       });
     }}};
const Registered<Activity> secondBeanstalk{
    {.id = Activities::FundNewAgain,
     .counts = {{"day_count", deed::daysPassed}},
     .steps = [](Facts facts) {
       return beanstalks(facts, *tables::fundNewAgain, [](AwardStep& entry) {
         const FundNewAgainTable& table = *tables::fundNewAgain;
         const int fund = entry.id / purchase;
         entry.items = {{CRYSTAL_ICON, table.diamond(fund)}};
         entry.offer = storeOffer(table.charge_id(fund), table.iosProductId(fund), table.cost(fund),
                                  table.name(fund));
       });
     }}};

// The first card is free, and each further one costs more. Extras wait on the way.
const Registered<Activity> cardsOfTheKing{
    {.id = Activities::HalvickCard,
     .details = {{"progress", 0}, {"extra_awarded", Value::list()}},
     .steps =
         [](Facts facts) {
           const int progress = facts["progress"].toInt(), next = progress + 1;
           AwardSteps steps;
           if (tables::halvickReward->has(next)) {
             AwardStep& card = steps.emplace_back(AwardStep{
                 .id = next,
                 .text = tr("HALVICK_CARD", next),
                 .gifts = {tables::halvickReward->gift(next)},
                 .afterwards = [next](Value& details) { details.set("progress", next); }});
             const int price = tables::halvickCost->cost(progress);
             if (price > 0) card.cost = {{CRYSTAL_ICON, price}};
           }
           for (int id : tables::halvickExtraReward->ids()) {
             const int needed = tables::halvickExtraReward->progress(id);
             steps.push_back({.id = purchase + id,
                              .text = tr("HALVICK_EXTRA", needed),
                              .gifts = {tables::halvickExtraReward->gift(id)},
                              .progress = facts["progress"],
                              .target = needed,
                              .counter = "extra_awarded." + std::to_string(id)});
           }
           return steps;
         },
     .status =
         [](const Value& details) { return statusText("HALVICK_CARDS", details["progress"]); }}};

// -- Seven days with a hero of one's choice

int piecesOf(int64_t hero) { return tables::hero->stoneID(hero); }

const Registered<Activity> daysWithAFriend{
    {.id = Activities::Cultivate,
     .details = {{"hero", 0}, {"awards", Value::list()}},
     .counts = {{"day", deed::daysPassed},
                {.place = "consume6", .deed = deed::spentCrystals, .onDay = 6},
                {.place = "consume7", .deed = deed::spentCrystals, .onDay = 7}},
     .steps =
         [](Facts facts) {
           const int hero = facts["hero"].toInt();
           AwardSteps steps;
           if (hero == 0) {
             for (int friendly : tables::misc->getValue("cultivate_heroes").integers()) {
               steps.push_back(
                   {.id = friendly,
                    .text = tr("CULTIVATE_CHOOSE", tables::hero->name(friendly)),
                    .items = {{piecesOf(friendly), 1}},
                    .isExclusive = true,
                    .counter = "is_chosen",
                    .afterwards = [friendly](Value& details) { details.set("hero", friendly); }});
             }
             return steps;
           }
           const ActivityCultivateTable& table = *tables::activityCultivate;
           for (int id : table.ids()) {
             const bool forSpending = table.type(id) == ActivityCultivateTable::ForSpending;
             const std::string spent = "consume" + std::to_string(table.day(id));
             AwardStep& step =
                 steps.emplace_back(AwardStep{.id = id,
                                              .text = table.desc(id),
                                              .gifts = {table.gift(id)},
                                              .progress = forSpending ? facts[spent] : 0,
                                              .target = forSpending ? table.condition(id) : 0,
                                              .isOpen = table.day(id) <= facts["day"].integer(),
                                              .counter = "awards." + std::to_string(id)});
             if (table.stoneNums(id) > 0) step.items = {{piecesOf(hero), table.stoneNums(id)}};
           }
           for (int id : tables::activityCultivateCharge->ids()) {
             const ActivityCultivateChargeTable& packs = *tables::activityCultivateCharge;
             steps.push_back({.id = purchase + id,
                              .text = packs.name(id),
                              .gifts = {packs.gift(id)},
                              .offer = storeOffer(packs.chargeId(id), packs.iosProductId(id),
                                                  packs.charge(id), packs.name(id)),
                              .counter = "bought." + std::to_string(id)});
           }
           return steps;
         },
     .hasRedMark = [](Facts facts) { return facts["hero"].integer() > 0 && hasReadyStep(facts); },
     .status =
         [](const Value& details) {
           const std::string& name = tables::hero->name(details["hero"].integer());
           return name.empty() ? "" : tr("CULTIVATE_WITH", name);
         }}};

// -- Cards: what they pay each day waits among the daily missions

bool hasCardToday(const Value& details) {
  return hasValue(details["step"], 2) && hasValue(details["is_awarded"], 0);
}

const Registered<Activity> cardPages[] = {
    Registered(Activity{
        .id = Activities::MonthCard,
        .entries = {{.text = "ACTIVITY_TO_CARDS", .feature = "vip_recharge"}},
        .status = [](const Value&) { return tr("ACTIVITY_CARD_DAYS", selfPlayer().leftCardDay); }}),
    Registered(Activity{.id = Activities::SmallMonthCard,
                        .counts = {{.place = "is_awarded",
                                    .deed = deed::missionClaimed,
                                    .id = MissionIDs::DAILY::WEEK_CARD,
                                    .isDaily = true,
                                    .max = 1}},
                        .entries = {{.text = "ACTIVITY_TO_CARDS", .feature = "vip_recharge"},
                                    {.text = "ACTIVITY_TO_MISSIONS",
                                     .feature = "task",
                                     .isShown = hasCardToday,
                                     .hasNews = [](Facts) { return true; }}},
                        .status = [](const Value&) {
                          return tr("ACTIVITY_CARD_DAYS", selfPlayer().leftWeekCardDay);
                        }})};

}  // namespace
}  // namespace vyn
