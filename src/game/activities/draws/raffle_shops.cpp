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

constexpr const char* starPicture = "windows/common/small_yellow_star.png";

// -- The rows, as client and server know them, and as the windows show them

struct RaffleRow {
  Goods goods;
  int gift = 0, vip = 0;  // without a gift it brings only the reward of `goods`
};
using RaffleRows = std::vector<RaffleRow>;

RaffleRow giftRow(int id, int gift, const std::string& picture, int cost) {
  Reward first = nth(rewardsOfGift(gift), 1);
  first.picture = picture;
  // A picture of its own doesn't show the count.
  const bool isCounted = first.count > 1 && !picture.empty();
  const std::string name = isCounted ? format("%s × %'d", first.name(), first.count) : "";
  return {.goods = {.id = id, .reward = first, .price = cost, .name = name}, .gift = gift};
}

RaffleRows rowsOf(const ActivityMoonRaffleShopTable& table) {
  RaffleRows rows;
  for (int row : table.ids()) {
    rows.push_back({.goods = {.id = row,
                              .reward = {table.itemID(row), table.itemNum(row)},
                              .price = table.cost(row),
                              .limit = table.times(row)},
                    .vip = table.vip(row)});
  }
  return rows;
}

RaffleRows rowsForPoints() {
  const ActivitySqRaffleCGiftTable& table = *tables::activitySqRaffleCGift;
  RaffleRows rows;
  for (int row : table.ids()) {
    rows.push_back(giftRow(row, table.gift(row), table.icon(row), table.cost(row)));
    rows.back().vip = table.vip(row);
  }
  return rows;
}

RaffleRows rowsOfDial() {
  const ActivityTurntableExchangeTable& table = *tables::activityTurntableExchange;
  RaffleRows rows;
  for (int row : table.ids()) {
    const int gift = Value(table.gift(row)).toInt();
    rows.push_back(giftRow(row, gift, table.icon(row), table.cost(row)));
    rows.back().goods.limit = table.times(row);
  }
  return rows;
}

struct RaffleShop {
  int activity;
  const char *window, *money;  // the detail that has the money
  RaffleRows (*rows)();
  int sub = 0;
  // Two shops of one activity both number their rows from 1, and the details count the purchases of
  // only one of them.
  bool countsPurchases() const { return sub == 0; }
};
constexpr RaffleShop moonShop{Activities::SqTurntable, "activity_moon_raffle_shop", "lucky_star",
                              [] { return rowsOf(*tables::activityMoonRaffleShop); }};
constexpr RaffleShop sunShop{Activities::SunTurntable, "activity_sun_raffle_shop", "lucky_star",
                             [] { return rowsOf(*tables::activitySunRaffleShop); }};
constexpr RaffleShop pointShop{Activities::SunTurntable, "activity_sq_turntable_shop", "score",
                               rowsForPoints, 3};
constexpr RaffleShop dialShop{Activities::SpringDial, "activity_exchange_shop", "lucky_star",
                              rowsOfDial};

int timesBought(const Value& details, int row) {
  return fieldAt(details, "exchange_times." + std::to_string(row)).toInt();
}
// Writes the counts of all rows: "0|1|0".
void countPurchase(Value& details, size_t rows, int bought) {
  std::vector<int> counts;
  for (int row = 1; row <= static_cast<int>(rows); ++row) {
    counts.push_back(timesBought(details, row) + (row == bought ? 1 : 0));
  }
  details.set("exchange_times", joinText(counts, "|"));
}

AwardSteps stepsOf(const RaffleShop& shop, const ActivityFacts& facts) {
  const RaffleRows rows = shop.rows();
  AwardSteps steps;
  for (const auto& [goods, gift, vip] : rows) {
    AwardStep step{.id = goods.id,
                   .sub = shop.sub,
                   .shop = shop.window,
                   .isOpen = vip <= facts.vip && goods.limit != 0,
                   .points = {shop.money, goods.price},
                   .limit = std::max(goods.limit, 0)};
    if (gift != 0) {
      step.gifts = {gift};
    } else {
      step.text = goods.shownName();
      step.items = {goods.reward};
    }
    if (shop.countsPurchases()) {
      step.taken = timesBought(facts.record["details"], goods.id);
      step.afterwards = [count = rows.size(), id = goods.id](Value& details) {
        countPurchase(details, count, id);
      };
    }
    steps.push_back(std::move(step));
  }
  return steps;
}

std::vector<Goods> goodsOf(const RaffleShop& shop) {
  std::vector<Goods> all;
  for (const RaffleRow& row : shop.rows()) {
    if (row.vip > selfPlayer().vip) continue;
    Goods& goods = all.emplace_back(row.goods);
    goods.bought = timesBought(activityList().details(shop.activity), goods.id);
  }
  return all;
}

// -- The pages

AwardSteps stepsOfMoon(const ActivityFacts& facts) {
  AwardSteps steps = stepsOf(moonShop, facts);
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
  AwardSteps steps = stepsOf(pointShop, facts);
  std::ranges::move(stepsOf(sunShop, facts), std::back_inserter(steps));
  return steps;
}

AwardSteps stepsOfDial(const ActivityFacts& facts) { return stepsOf(dialShop, facts); }

const Registered<Activity> moonPage{
    drawPage({.id = Activities::SqTurntable,
              .details = {{"lucky_star", 0}, {"turns", 0}},
              .counts = {{"times", deed::came}},
              .steps = stepsOfMoon,
              .entries = {{.text = "WHEEL_TURN", .feature = "turntable"},
                          {.text = "WHEEL_SHOP", .feature = moonShop.window}}})};
const Registered<Activity> sunPage{
    drawPage({.id = Activities::SunTurntable,
              .details = {{"lucky_star", 0}, {"score", 0}},
              .counts = {{"times", deed::came}},
              .steps = stepsOfSun,
              .entries = {{.text = "WHEEL_TURN", .feature = "turntable"},
                          {.text = "WHEEL_SHOP", .feature = sunShop.window},
                          {.text = "JIFEN_TIP", .feature = pointShop.window}}})};
const Registered<Activity> dialPage{
    drawPage({.id = Activities::SpringDial,
              .details = {{"lucky_star", 0}},
              .counts = {{"times", deed::came}},
              .steps = stepsOfDial,
              .entries = {{.text = "WHEEL_TURN", .feature = "turntable"},
                          {.text = "WHEEL_SHOP", .feature = dialShop.window}}})};

// -- The windows

ExchangeShop exchangeOf(const RaffleShop& shop) {
  return {.goods = [shop] { return goodsOf(shop); },
          .money = starPicture,
          .balance = [shop] { return activityList().details(shop.activity)[shop.money]; },
          .tooExpensive = "SQUARE_TURNTABLE2_POINT_TIP",
          .soldOutButton = ExchangeShop::SoldOutButton::Lit};
}

void openStarShop(const RaffleShop& shop, const char* title, const char* note) {
  const int activity = shop.activity;
  ExchangeShop exchange = exchangeOf(shop);
  exchange.buy = [activity](const Goods& goods, int, Done done) {
    const auto applyStars = [activity](const Value& reply) {
      if (reply.has("lucky_star"))
        activityList().setDetail(activity, "lucky_star", reply["lucky_star"]);
    };
    activityList().claim(activity, {{"award_id", goods.id}},
                         done.after(activityList(), applyStars));
  };
  exchange.steps = {ExchangeShop::InPeriod, ExchangeShop::Question, ExchangeShop::Affordable,
                    ExchangeShop::InStock};
  exchange.period = Period::of(activityList().getActivityInfo(activity));
  exchange.adjustDeal = [](Deal& deal, const Goods& goods, int) {
    deal.words = tr("ACTIVITY_SUN_RAFFLE_SHOP_TEXT3", goods.price, goods.shownName());
  };
  exchange.caption = "ACTIVITY_SUN_RAFFLE_SHOP_TEXT2";
  openShop(activityList(),
           {.title = title,
            .note = [note] { return tr(note); },
            .follows = &activityList(),
            .window = shop.window},
           exchange);
}
const Registered<Feature> moonStars{
    {.name = moonShop.window, .open = [](const Value&, const Value&) {
       openStarShop(moonShop, "ACTIVITY_1090_TEXT4", "ACTIVITY_1090_TEXT5");
     }}};
const Registered<Feature> sunStars{{.name = sunShop.window, .open = [](const Value&, const Value&) {
                                      openStarShop(sunShop, "ACTIVITY_1100_TEXT6",
                                                   "ACTIVITY_1100_TEXT7");
                                    }}};

// There is no confirmation and no limit.
void openPointShop(const Value&, const Value&) {
  ExchangeShop exchange = exchangeOf(pointShop);
  exchange.money = "images/activities/points.png";
  exchange.buy = [](const Goods& goods, int, Done done) {
    activityList().claim(pointShop.activity,
                         {{"award_id", goods.id}, {"sub_award_id", pointShop.sub}},
                         std::move(done));
  };
  exchange.steps = {ExchangeShop::Affordable};
  openShop(activityList(),
           {.title = "JIFEN_TIP", .follows = &activityList(), .window = pointShop.window},
           exchange);
}
const Registered<Feature> points{{.name = pointShop.window, .open = openPointShop}};

void openDialShop(const Value&, const Value&) {
  // A closed activity sells nothing, but says that it is over only once its time has passed.
  const Value& record = activityList().getActivityInfo(dialShop.activity);
  const bool isClosed = !isOpenRecord(record);
  ExchangeShop exchange = exchangeOf(dialShop);
  exchange.buy = [isClosed](const Goods& goods, int, Done done) {
    if (isClosed) return;
    Ask(activityList(), mid::EXCHANGE_ROLL_ITEM, {{"exchange_id", goods.id}})
        .grant("awards")
        .onOk(activityList().claims(dialShop.activity, goods.id))
        .then(std::move(done));
  };
  exchange.steps = isClosed ? std::vector{ExchangeShop::InPeriod}
                            : std::vector{ExchangeShop::Affordable, ExchangeShop::InStock};
  exchange.period = Period::of(record);
  exchange.tooExpensive = "LUCKY_STAR_NOT_ENOUGH";
  openShop(activityList(),
           {.title = "ACTIVITY_1090_TEXT4", .follows = &activityList(), .window = dialShop.window},
           exchange);
}
const Registered<Feature> dialStars{{.name = dialShop.window, .open = openDialShop}};

}  // namespace
}  // namespace vyn
