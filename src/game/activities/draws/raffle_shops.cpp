#include "base/tables/item.h"
#include "game/activities/centre/activity_fields.h"
#include "game/activities/centre/activity_list.h"
#include "game/activities/draws/draw_tables.h"
#include "game/activities/draws/event_draw.h"
#include "game/ui/dialogs/exchange_shop.h"
#include "game/ui/window.h"
#include "names/Activities.h"
#include "names/mid.h"

// What the wheels bring besides their prizes: lucky stars and points, and the shops that take them.
namespace vyn {
namespace {

constexpr const char *moonShop = "activity_moon_raffle_shop", *sunShop = "activity_sun_raffle_shop",
                     *pointShop = "activity_sq_turntable_shop",
                     *dialShop = "activity_exchange_shop";
constexpr const char* starPicture = "windows/common/small_yellow_star.png";
// The point shop and the sun shop belong to one activity, and both count from 1.
constexpr int ofPointShop = 3;

int timesBought(const Value& details, int row) {
  return fieldAt(details, "exchange_times." + std::to_string(row)).toInt();
}
// All rows are written down: "0|1|0".
auto countsPurchase(const std::vector<int>& rows, int bought) {
  return [&rows, bought](Value& details) {
    std::vector<int> counts;
    for (int row : rows) counts.push_back(timesBought(details, row) + (row == bought ? 1 : 0));
    details.set("exchange_times", joinText(counts, "|"));
  };
}

// -- The rows, as client and server know them

AwardSteps starGoods(const ActivityMoonRaffleShopTable& table, const char* shop,
                     const ActivityFacts& facts) {
  AwardSteps steps;
  for (int row : table.ids()) {
    const int times = table.times(row);
    steps.push_back({.id = row,
                     .shop = shop,
                     .text = tables::item->name(table.itemID(row)),
                     .items = {{table.itemID(row), table.itemNum(row)}},
                     .isOpen = table.vip(row) <= facts.vip && times != 0,
                     .points = {"lucky_star", table.cost(row)},
                     .limit = std::max(times, 0),
                     .taken = timesBought(facts.record["details"], row),
                     .afterwards = countsPurchase(table.ids(), row)});
  }
  return steps;
}

AwardSteps stepsOfMoon(const ActivityFacts& facts) {
  AwardSteps steps = starGoods(*tables::activityMoonRaffleShop, moonShop, facts);
  const ActivitySqRaffleGiftTable& gifts = *tables::activitySqRaffleGift;
  for (int row : gifts.ids()) {
    steps.push_back({.id = 200 + row,
                     .text = tr("WHEEL_TURNS", gifts.raffleTime(row)),
                     .gifts = {gifts.giftID(row)},
                     .progress = facts["turns"],
                     .target = gifts.raffleTime(row),
                     .counter = "turn_gifts." + std::to_string(row)});
  }
  return steps;
}

AwardSteps stepsOfSun(const ActivityFacts& facts) {
  const ActivitySqRaffleCGiftTable& table = *tables::activitySqRaffleCGift;
  AwardSteps steps;
  for (int row : table.ids()) {
    steps.push_back({.id = row,
                     .sub = ofPointShop,
                     .shop = pointShop,
                     .gifts = {table.gift(row)},
                     .isOpen = table.vip(row) <= facts.vip,
                     .points = {"score", table.cost(row)},
                     .limit = 0});
  }
  std::ranges::move(starGoods(*tables::activitySunRaffleShop, sunShop, facts),
                    std::back_inserter(steps));
  return steps;
}

AwardSteps stepsOfDial(const ActivityFacts& facts) {
  const ActivityTurntableExchangeTable& table = *tables::activityTurntableExchange;
  AwardSteps steps;
  for (int row : table.ids()) {
    steps.push_back({.id = row,
                     .shop = dialShop,
                     .gifts = {Value(table.gift(row)).toInt()},
                     .isOpen = table.times(row) != 0,
                     .points = {"lucky_star", table.cost(row)},
                     .limit = std::max(table.times(row), 0),
                     .taken = timesBought(facts.record["details"], row),
                     .afterwards = countsPurchase(table.ids(), row)});
  }
  return steps;
}

const Registered<Activity> moonPage{
    drawPage({.id = Activities::SqTurntable,
              .details = {{"lucky_star", 0}, {"turns", 0}},
              .counts = {{"times", deed::came}},
              .steps = stepsOfMoon,
              .entries = {{.text = "WHEEL_TURN", .feature = "turntable"},
                          {.text = "WHEEL_SHOP", .feature = moonShop}}})};
const Registered<Activity> sunPage{
    drawPage({.id = Activities::SunTurntable,
              .details = {{"lucky_star", 0}, {"score", 0}},
              .counts = {{"times", deed::came}},
              .steps = stepsOfSun,
              .entries = {{.text = "WHEEL_TURN", .feature = "turntable"},
                          {.text = "WHEEL_SHOP", .feature = sunShop},
                          {.text = "JIFEN_TIP", .feature = pointShop}}})};
const Registered<Activity> dialPage{
    drawPage({.id = Activities::SpringDial,
              .details = {{"lucky_star", 0}},
              .counts = {{"times", deed::came}},
              .steps = stepsOfDial,
              .entries = {{.text = "WHEEL_TURN", .feature = "turntable"},
                          {.text = "WHEEL_SHOP", .feature = dialShop}}})};

// -- The windows

struct StarShop {
  int activity;
  const char *window, *title, *note;
  const ActivityMoonRaffleShopTable& (*table)();
};

void openStarShop(const StarShop& shop) {
  const int activity = shop.activity;
  const auto goods = [shop] {
    const ActivityMoonRaffleShopTable& table = shop.table();
    std::vector<Goods> all;
    for (int row : table.ids()) {
      if (table.vip(row) > selfPlayer().vip) continue;
      all.push_back({.id = row,
                     .reward = {table.itemID(row), table.itemNum(row)},
                     .price = table.cost(row),
                     .bought = timesBought(activityList().details(shop.activity), row),
                     .limit = table.times(row)});
    }
    return all;
  };
  openShop(activityList(),
           {.title = shop.title,
            .note = [shop] { return tr(shop.note); },
            .follows = &activityList(),
            .window = shop.window},
           {.goods = goods,
            .money = starPicture,
            .balance = [activity] { return activityList().details(activity)["lucky_star"]; },
            .buy =
                [activity](const Goods& goods, int, Done done) {
                  const auto takeStars = [activity](const Value& reply) {
                    if (reply.has("lucky_star"))
                      activityList().setDetail(activity, "lucky_star", reply["lucky_star"]);
                  };
                  activityList().claim(activity, {{"award_id", goods.id}},
                                       done.after(activityList(), takeStars));
                },
            .steps = {ExchangeShop::InPeriod, ExchangeShop::Question, ExchangeShop::Affordable,
                      ExchangeShop::InStock},
            .period = Period::of(activityList().getActivityInfo(activity)),
            .tooDear = "SQUARE_TURNTABLE2_POINT_TIP",
            .adjustDeal =
                [](Deal& deal, const Goods& goods, int) {
                  deal.words = tr("ACTIVITY_SUN_RAFFLE_SHOP_TEXT3", goods.price, goods.shownName());
                },
            .caption = "ACTIVITY_SUN_RAFFLE_SHOP_TEXT2",
            .soldOutButton = ExchangeShop::SoldOutButton::Lit});
}

const Registered<Feature> moonStars{{.name = moonShop, .open = [](const Value&, const Value&) {
                                       openStarShop({Activities::SqTurntable, moonShop,
                                                     "ACTIVITY_1090_TEXT4", "ACTIVITY_1090_TEXT5",
                                                     []() -> const ActivityMoonRaffleShopTable& {
                                                       return *tables::activityMoonRaffleShop;
                                                     }});
                                     }}};
const Registered<Feature> sunStars{
    {.name = sunShop, .open = [](const Value&, const Value&) {
       openStarShop(
           {Activities::SunTurntable, sunShop, "ACTIVITY_1100_TEXT6", "ACTIVITY_1100_TEXT7",
            []() -> const ActivityMoonRaffleShopTable& { return *tables::activitySunRaffleShop; }});
     }}};

Reward giftAs(int gift, const std::string& picture) {
  const std::vector<Reward> rewards = rewardsOfGift(gift);
  Reward first = rewards.empty() ? Reward() : rewards.front();
  first.picture = picture;
  return first;
}
// With the count, which a picture of its own doesn't show.
std::string nameOf(const Reward& gift) {
  const std::string name = gift.name();
  return gift.count > 1 && !gift.picture.empty() ? format("%s × %'d", name, gift.count) : name;
}

// Nothing is asked, and there is no limit.
void openPointShop(const Value&, const Value&) {
  const auto goods = [] {
    const ActivitySqRaffleCGiftTable& table = *tables::activitySqRaffleCGift;
    std::vector<Goods> all;
    for (int row : table.ids()) {
      if (table.vip(row) > selfPlayer().vip) continue;
      const Reward gift = giftAs(table.gift(row), table.icon(row));
      all.push_back({.id = row, .reward = gift, .price = table.cost(row), .name = nameOf(gift)});
    }
    return all;
  };
  openShop(activityList(), {.title = "JIFEN_TIP", .follows = &activityList(), .window = pointShop},
           {.goods = goods,
            .money = "images/activities/points.png",
            .balance = [] { return activityList().details(Activities::SunTurntable)["score"]; },
            .buy =
                [](const Goods& goods, int, Done done) {
                  activityList().claim(Activities::SunTurntable,
                                       {{"award_id", goods.id}, {"sub_award_id", ofPointShop}},
                                       std::move(done));
                },
            .steps = {ExchangeShop::Affordable},
            .tooDear = "SQUARE_TURNTABLE2_POINT_TIP"});
}
const Registered<Feature> points{{.name = pointShop, .open = openPointShop}};

void openDialShop(const Value&, const Value&) {
  const auto goods = [] {
    const ActivityTurntableExchangeTable& table = *tables::activityTurntableExchange;
    const Value& details = activityList().details(Activities::SpringDial);
    std::vector<Goods> all;
    for (int row : table.ids()) {
      const Reward gift = giftAs(Value(table.gift(row)).toInt(), table.icon(row));
      all.push_back({.id = row,
                     .reward = gift,
                     .price = table.cost(row),
                     .bought = timesBought(details, row),
                     .limit = table.times(row),
                     .name = nameOf(gift)});
    }
    return all;
  };
  // A closed activity sells nothing, and without a word if its time isn't over.
  const Value& record = activityList().getActivityInfo(Activities::SpringDial);
  const bool isClosed = !isOpenRecord(record);
  openShop(activityList(),
           {.title = "ACTIVITY_1090_TEXT4", .follows = &activityList(), .window = dialShop},
           {.goods = goods,
            .money = starPicture,
            .balance = [] { return activityList().details(Activities::SpringDial)["lucky_star"]; },
            .buy =
                [isClosed](const Goods& goods, int, Done done) {
                  if (isClosed) return;
                  Ask(activityList(), mid::EXCHANGE_ROLL_ITEM, {{"exchange_id", goods.id}})
                      .grant("awards")
                      .onOk(activityList().takes(Activities::SpringDial, goods.id))
                      .then(std::move(done));
                },
            .steps = isClosed ? std::vector{ExchangeShop::InPeriod}
                              : std::vector{ExchangeShop::Affordable, ExchangeShop::InStock},
            .period = Period::of(record),
            .tooDear = "LUCKY_STAR_NOT_ENOUGH",
            .soldOutButton = ExchangeShop::SoldOutButton::Lit});
}
const Registered<Feature> dialStars{{.name = dialShop, .open = openDialShop}};

}  // namespace
}  // namespace vyn
