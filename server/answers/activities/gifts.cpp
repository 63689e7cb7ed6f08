#include "base/tables/item.h"
#include "base/tables/misc.h"
#include "base/text/text.h"
#include "game/activities/centre/activities_table.h"
#include "game/activities/centre/activity_fields.h"
#include "game/activities/gifts/login_tables.h"
#include "game/activities/gifts/milestone_tables.h"
#include "game/activities/gifts/pet_tables.h"
#include "game/activities/offers/pack_tables.h"
#include "names/Activities.h"
#include "names/mid.h"
#include "server/answers/activities/activity_rounds.h"
#include "server/answers/activities/steps.h"
#include "server/belongings.h"
#include "server/deeds.h"
#include "server/mail.h"
#include "server/veteran.h"

namespace server {
using vyn::Activities;
using vyn::Lazy;
using vyn::mid;

namespace {

// -- Coming and staying

void countLoginDay(Value& details, size_t days) {
  details.set("login_day", std::min<int64_t>(details["login_day"].integer() + 1, days));
}

bool isNotOver(const Value& details, const Value&) { return details["is_awarded"].integer() == 0; }

bool isFirstWeekOver(const Value& player) {
  const Value& round = keptRound(player, Activities::NewSevenDayLogin);
  return vyn::areAllClaimed(round["details"]["is_award"]);
}

const Registered<ServedActivity> firstWeek{
    {.id = Activities::NewSevenDayLogin,
     .begin = [](const Value&, World&) -> Value {
       return {{"login_day", 1},
               {"is_award", std::vector<int>(vyn::tables::activitySevenDay->size())}};
     },
     .newDay = [](Value& details, const Value&,
                  World&) { countLoginDay(details, vyn::tables::activitySevenDay->size()); },
     .tell = [](Value& details, const Value&, World&) { vyn::updateFirstWeekMark(details); },
     .isOpen = isNotOver}};

// It begins on the day after the first week's last gift.
const Registered<ServedActivity> secondWeek{
    {.id = Activities::SevenDayLogin,
     .begin = [](const Value&, World&) -> Value {
       return {{"login_day", 0}, {"award_id", 0}};
     },
     .newDay =
         [](Value& details, const Value& player, World&) {
           if (isFirstWeekOver(player)) countLoginDay(details, vyn::tables::sevenDayLogin->size());
         },
     .tell = [](Value& details, const Value&, World&) { vyn::updateSecondWeekMark(details); },
     .isOpen =
         [](const Value& details, const Value& player) {
           return details["login_day"].integer() > 0 && isNotOver(details, player);
         }}};

const Registered<ServedActivity> tomorrowsParcel{
    {.id = Activities::MysteryGift,
     .begin = [](const Value&, World& world) -> Value {
       return {{"create_time", world.now()}, {"is_award", 0}};
     },
     .isOpen = [](const Value& details,
                  const Value&) { return details["is_award"].integer() == 0; }}};

// For those who are still new here.
const Registered<ServedActivity> dailyGreeting{
    {.id = Activities::NEW_DATE,
     .isOpen = [](const Value&, const Value& player) { return player["lev"].integer() < 20; }}};

Value beginStay(const Value&, World& world) {
  return {{"gift_times", 0}, {"award_time", world.now()}};
}

const Registered<ServedActivity> stayAWhile{
    {.id = Activities::OnlineReward,
     .begin = beginStay,
     .newDay = [](Value& details, const Value& player,
                  World& world) { details = beginStay(player, world); },
     .tell = [](Value& details, const Value&,
                World& world) { details.set("server_time", world.now()); }}};

// -- Pages that only lead elsewhere

const Registered<ServedActivity> monthCard{{.id = Activities::MonthCard}};
const Registered<ServedActivity> weekCard{
    {.id = Activities::SmallMonthCard, .tell = [](Value& details, const Value& player, World&) {
       details.set("step", player["left_week_card_day"].integer() > 0 ? 2 : 1);
     }}};
const Registered<ServedActivity> tellAFriend{{.id = Activities::FBDianZan}};

// -- Days for pets: the client goes by what was reached

template <class Table>
void tellReached(Value& details, const Table& table) {
  Value reached = Value::list();
  for (int id : table.ids()) {
    reached.add(int{details["charge_count"].integer() >= table.recharge(id)});
  }
  details.set("can_award", reached);
}
const Registered<ServedActivity> petBasket{
    {.id = Activities::PetBagBigSell, .tell = [](Value& details, const Value&, World&) {
       tellReached(details, *vyn::tables::activityPetSell);
     }}};
const Registered<ServedActivity> dayForPets{
    {.id = Activities::PetAndGirls, .tell = [](Value& details, const Value&, World&) {
       tellReached(details, *vyn::tables::activityPetDay);
       details.set("can_award", vyn::joinText(details["can_award"].texts(), "|"));
     }}};

// How many of the day's heroes are paid for and not chosen yet.
int64_t heroesToChoose(const Value& details) {
  const std::vector<int>& prices =
      vyn::tables::activityHeroSelling->recharge(details["day_count"].integer());
  const int64_t bought = details["charge_count"].integer();
  const int64_t paid = std::ranges::count_if(prices, [=](int price) { return price <= bought; });
  return std::min<int64_t>(paid, vyn::tables::misc->herosellBuyLimit) -
         details["award_count"].integer();
}

// A player who hasn't chosen by midnight gets the day's cards by mail, and can choose from them in
// the bag.
void mailCards(Value& details, Value& player) {
  const int64_t count = heroesToChoose(details);
  if (count <= 0) return;
  const int cards = vyn::tables::activityHeroSelling->item(details["day_count"].integer());
  sendMail(player, {.title = vyn::tables::activities->name(Activities::HeroSelling),
                    .content = "The day ended before you chose. Here are its cards: use them from "
                               "your bag whenever you like.",
                    .items = {{cards, count}}});
  for (const char* chosen : {"award_count", "all_awards"}) vyn::addToField(details, chosen, count);
}

const Registered<ServedActivity> heroADay{
    {.id = Activities::HeroSelling,
     .begin = [](const Value&, World&) -> Value {
       std::vector<int> heroes;
       for (int day : vyn::tables::activityHeroSelling->ids()) {
         for (int gift : vyn::tables::activityHeroSelling->gift(day)) {
           if (!isInTable(heroes, gift)) heroes.push_back(gift);
         }
       }
       return {{"sub_ids", vyn::joinText(heroes, "|")}, {"chosen", Value::record()}};
     },
     .endDay = mailCards,
     .tellClaim =
         [](Value& reply, const vyn::AwardStep&, const Value& details) {
           reply.set("info", {{"sub_ids", details["sub_ids"]}});
         }}};

// -- What was bought on a day pays, whether it was claimed on that day or not

template <int activity>
ServedActivity paysForTheDay() {
  return {.id = activity, .endDay = [](Value& details, Value& player) {
            mailUnclaimedDailyAwards(activity, details, player);
          }};
}
const Registered<ServedActivity> dailyTea{paysForTheDay<Activities::EveryDayCharge>()},
    thanksEachDay{paysForTheDay<Activities::NEW_DAY_CHARGE>()},
    springSpirit{paysForTheDay<Activities::Goddess>()};

// -- Packs of the store

template <class Table>
Value allPacks(Lazy<Table>& table) {
  return {{"base_info", {{"award_ids", table->ids()}, {"buy_times", Value::list()}}}};
}
const Registered<ServedActivity> parcelsByCart{
    {.id = Activities::END_MONTH,
     .begin = [](const Value&, World&) { return allPacks(vyn::tables::activityMonthLimit); }}};
const Registered<ServedActivity> parcelsByBalloon{
    {.id = Activities::MonthLimit2,
     .begin = [](const Value&, World&) { return allPacks(vyn::tables::activityMonthLimit2); }}};
const Registered<ServedActivity> parcelsByBoat{
    {.id = Activities::MonthLimit3,
     .begin = [](const Value&, World&) { return allPacks(vyn::tables::activityMonthLimit3); }}};

const Registered<ServedActivity> weeklyThanks{{.id = Activities::VipWeekGift, .days = 7}};

// A bundle opens at the moment when the player reaches its level.
template <class Table>
void openBundles(int activity, const Table& table, Value& player, int64_t now) {
  const Value details = keptRound(player, activity)["details"];
  for (int id : table.ids()) {
    const std::string place = "award_infos." + std::to_string(id) + ".open_time";
    const Value opened = vyn::fieldAt(details, place);
    const bool isOpen = player["lev"].integer() >= table.level(id);
    if (!details || opened.integer() > 0 || (!opened.isNothing() && !isOpen)) continue;
    countForActivity(player, activity, place, isOpen ? now : 0);
  }
}
const Registered<AfterAnswer> newBundles{{[](Value& player, World& world) {
  openBundles(Activities::LevelChargeGift, *vyn::tables::activityLevelChargeGift, player,
              world.now());
  openBundles(Activities::LevelChargeGift2, *vyn::tables::activityLevelChargeGift2, player,
              world.now());
}}};

}  // namespace

// One of the day's heroes, as soon as enough was bought for the next.
ANSWER(mid::HERO_SELL_AWARD) {
  const Value& details = activityDetails(world, Activities::HeroSelling);
  const int cards = vyn::tables::activityHeroSelling->item(details["day_count"].integer());
  const int gift = request["gift_id"].toInt();
  if (heroesToChoose(details) <= 0 || !isInTable(vyn::tables::item->gifts(cards), gift)) {
    throw Refusal{notPossible};
  }
  vyn::addToField(activityDetails(world, Activities::HeroSelling), "chosen." + std::to_string(gift),
                  1);
  countDeed(player, {.name = "hero_chosen"});
  return {{"awards", grantGift(player, gift)}};
}

ANSWER(mid::BUY_FUND) {
  if (activityDetails(world, Activities::GrowthFund)["is_buy"].integer() == 1 ||
      player["vip"].integer() < vyn::tables::misc->getValue("activity_fund_vip").integer()) {
    throw Refusal{notPossible};
  }
  deposit(player, "crystal", vyn::tables::misc->getValue("activity_fund_price").integer());
  activityDetails(world, Activities::GrowthFund).set("is_buy", 1);
  return Value::record();
}

// The veteran is in the middle of everything: something is taken, something waits.
VETERAN(gift_activities, Features) {
  activityDetails(world, Activities::NewSevenDayLogin)
      .set("login_day", 3)
      .set("is_award", std::vector{1, 1, 0, 0, 0, 0, 0});
  activityDetails(world, Activities::Charge).set("charge_count", 360).set("is_awards", "1|0|0|0");
}

PREPARATION(charged_for_heroes) {
  activityDetails(world, Activities::HeroSelling).set("charge_count", 300);
}
PREPARATION(last_evening_of_heroes) {
  activityDetails(world, Activities::HeroSelling).set("day_count", 5).set("all_awards", 1);
}

PREPARATION(second_week) {
  activityDetails(world, Activities::NewSevenDayLogin).set("is_award", std::vector<int>(7, 1));
  activityRecord(world, Activities::SevenDayLogin);
  countForActivity(player, Activities::SevenDayLogin, "login_day", 2);
}

}  // namespace server
