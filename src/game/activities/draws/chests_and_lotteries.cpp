#include "base/tables/hero.h"
#include "base/tables/misc.h"
#include "base/text/text.h"
#include "engine/core/random.h"
#include "game/activities/centre/activity_list.h"
#include "game/activities/draws/draw_tables.h"
#include "game/activities/draws/event_draw.h"
#include "game/activities/exchanges/box_tables.h"
#include "game/ui/window.h"
#include "names/Activities.h"

// The Golden and the Blue Heroes' Chest, and two lotteries.
namespace vyn {
namespace {

// -- The heroes' chests hold a piece of a hero, or tea as a consolation.

constexpr int chestOfThisKind = 1, tea = 1;  // other rows are the heroes

template <class Table>
PrizePool heroesIn(const Table& table) {
  constexpr double ofTea = 30;
  PrizePool pool;
  for (int row : table.ids()) {
    if (table.type(row) != chestOfThisKind) continue;
    pool.prizes.push_back({.id = table.hero(row), .weight = 40.0 / table.rarity(row)});
  }
  pool.prizes.push_back({.id = tea, .weight = ofTea});
  return pool;
}

Reward inHeroesChest(int row) {
  if (row == tea) return {tables::misc->getValue("activity_chest_tea").toInt(), 1};
  return {tables::hero->stoneID(row), 1};
}

const Registered<EventDraw> goldenChest{
    {.activity = Activities::HeroChest,
     .pool = [](const ActivityFacts&) { return heroesIn(*tables::activityChest); },
     .prize = inHeroesChest}};
const Registered<EventDraw> blueChest{
    {.activity = Activities::HeroChest2,
     .pool = [](const ActivityFacts&) { return heroesIn(*tables::activityChestNew); },
     .prize = inHeroesChest}};

Activity oneDrawEachDay(int id) {
  return drawPage({.id = id, .counts = {{"times", deed::came}}, .entries = {drawEntry()}});
}
const Registered<Activity> goldenPage{oneDrawEachDay(Activities::HeroChest)},
    bluePage{oneDrawEachDay(Activities::HeroChest2)};

// -- Lotteries: a ticket has two digits. If they are the day's lucky number, it brings the lucky
// gift, and else that of the day.

constexpr int luckyTicket = 1000;  // other rows are the days

int dayOfLottery(const ActivityLotteryTable& table, int64_t today) {
  return static_cast<int>(std::clamp<int64_t>(today, 1, std::ssize(table)));
}

PrizePool tickets(const ActivityLotteryTable& table, const ActivityFacts& facts) {
  const int day = dayOfLottery(table, facts.today());
  return {.prizes = {{.id = luckyTicket, .weight = 1}, {.id = day, .weight = 99}}};
}

Reward onTicket(const ActivityLotteryTable& table, int row) {
  const int gift = row == luckyTicket ? tables::misc->activityLotteryLuckyGift : table.giftID(row);
  const std::vector<Reward> rewards = rewardsOfGift(gift);
  return rewards.empty() ? Reward() : rewards.front();
}

std::string luckyNumber(const ActivityLotteryTable& table, int activity) {
  const int day = dayOfLottery(table, activityList().today(activity));
  return tr("LOTTERY_LUCKY_NUMBER", table.luckyNum(day));
}

// The numbers on the player's tickets and the lucky one: "Your tickets: 12, 47". Tickets that
// didn't win get any other number.
std::string numbersOf(const ActivityLotteryTable& table, const std::vector<int>& rows,
                      const ActivityFacts& facts) {
  constexpr int maxNumber = 99;
  const int lucky = table.luckyNum(dayOfLottery(table, facts.today()));
  std::vector<std::string> numbers;
  for (int row : rows) {
    const int other = (lucky + engine::dice().whole(1, maxNumber)) % (maxNumber + 1);
    numbers.push_back(format("%02d", row == luckyTicket ? lucky : other));
  }
  return tr(numbers.size() == 1 ? "LOTTERY_TICKET" : "LOTTERY_TICKETS", joinText(numbers, ", ")) +
         "\n" + tr("LOTTERY_LUCKY_NUMBER", lucky);
}

const Registered<EventDraw> lottery{
    {.activity = Activities::Lottery,
     .pool = [](const ActivityFacts& facts) { return tickets(*tables::activityLottery, facts); },
     .prize = [](int row) { return onTicket(*tables::activityLottery, row); },
     .result = "",
     .told =
         [](const std::vector<int>& rows, const ActivityFacts& facts) {
           return numbersOf(*tables::activityLottery, rows, facts);
         }}};
const Registered<Activity> lotteryPage{oneDrawEachDay(Activities::Lottery)};
const Registered<Activity> lotteryDays{{.id = Activities::Lottery,
                                        .counts = {{"day_count", deed::daysPassed}},
                                        .status = [](const Value&) {
                                          return luckyNumber(*tables::activityLottery,
                                                             Activities::Lottery);
                                        }}};

const Registered<EventDraw> lotteryOfPurchases{
    {.activity = Activities::LotteryConsume,
     .pool =
         [](const ActivityFacts& facts) { return tickets(*tables::activityLotteryConsume, facts); },
     .prize = [](int row) { return onTicket(*tables::activityLotteryConsume, row); },
     .counted = {"old_tickets"},
     .result = "",
     .told =
         [](const std::vector<int>& rows, const ActivityFacts& facts) {
           return numbersOf(*tables::activityLotteryConsume, rows, facts);
         }}};

AwardSteps whatOldTicketsBuy(const ActivityFacts& facts) {
  const ActivityLotteryConsumeShopTable& table = *tables::activityLotteryConsumeShop;
  AwardSteps steps;
  for (int row : table.ids()) {
    steps.push_back({.id = row,
                     .text = tr("LOTTERY_OLD_TICKETS", table.pt(row)),
                     .items = {{table.item(row), table.itemNum(row)}},
                     .progress = facts["old_tickets"],
                     .target = table.pt(row),
                     .isOpen = table.vipLimit(row) <= facts.vip,
                     .points = {"old_tickets", table.pt(row)},
                     .limit = table.buyLimit(row),
                     .counter = "is_awards." + std::to_string(row)});
  }
  return steps;
}

const Registered<Activity> purchasesPage{
    drawPage({.id = Activities::LotteryConsume,
              .details = {{"times", 0}, {"old_tickets", 0}},
              .counts = {{"spent", deed::spentCrystals}, {"day_count", deed::daysPassed}},
              .steps = whatOldTicketsBuy,
              .entries = {drawEntry()}})};
const Registered<Activity> numberOfPurchases{
    {.id = Activities::LotteryConsume, .status = [](const Value&) {
       return luckyNumber(*tables::activityLotteryConsume, Activities::LotteryConsume);
     }}};

}  // namespace
}  // namespace vyn
