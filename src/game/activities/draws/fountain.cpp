#include "base/tables/hero.h"
#include "base/tables/item.h"
#include "base/widgets/price_button.h"
#include "game/activities/centre/activity_fields.h"
#include "game/activities/centre/event_model.h"
#include "game/activities/draws/draw_tables.h"
#include "game/activities/draws/event_draw.h"
#include "game/ui/dialogs/exchange_shop.h"
#include "game/ui/rewards/item_desc.h"
#include "game/ui/window.h"
#include "names/Activities.h"
#include "names/ItemType.h"
#include "names/mid.h"

// The Wishing Fountain: spent crystals bring wishes, and each wish a point.
namespace vyn {
namespace {

constexpr const char* exchangeWindow = "activity_consume_exchange";

Reward firstOf(int gift) {
  const std::vector<Reward> rewards = rewardsOfGift(gift);
  return rewards.empty() ? Reward() : rewards.front();
}
std::string takenOf(int row) { return "base_info.buy_limit." + std::to_string(row); }

const Registered<EventDraw> fountain{
    {.activity = Activities::CollegeConsume,
     .pool = [](const ActivityFacts&) { return poolByRate(*tables::activityConsumePool); },
     .prize = [](int row) { return firstOf(tables::activityConsumePool->gift(row)); },
     .stars =
         [](int row) {
           const Reward prize = firstOf(tables::activityConsumePool->gift(row));
           return prize.isHero() ? tables::hero->initialStar(prize.id) : 0;
         },
     .rarity = [](int row) { return tables::activityConsumePool->rarity(row); },
     .tries = "base_info.free_times",
     .counted = {"base_info.point"},
     // A player who has drawn the rarest prize can't also exchange points for it.
     .afterwards =
         [](Value& details, int row) {
           if (tables::activityConsumePool->isRarest(row) == 1) {
             addToField(details, "base_info.special_times", 1);
           }
         },
     .window = "activity_consume_collection"}};

bool isClosedRow(int row, const Value& base) {
  return tables::activityConsumePoolExchange->rare(row) == 1 && base["special_times"].number() > 0;
}

AwardSteps pointRows(const ActivityFacts& facts) {
  const ActivityConsumePoolExchangeTable& table = *tables::activityConsumePoolExchange;
  AwardSteps steps;
  for (int row : table.ids()) {
    steps.push_back({.id = row,
                     .shop = exchangeWindow,
                     .gifts = {table.gift(row)},
                     .isOpen = !isClosedRow(row, facts["base_info"]),
                     .points = {"base_info.point", table.pt(row)},
                     .limit = table.buyLimit(row),
                     .counter = takenOf(row)});
  }
  return steps;
}

const Registered<Activity> fountainPage{drawPage(
    {.id = Activities::CollegeConsume,
     .details =
         {{"base_info",
           {{"point", 0}, {"buy_limit", Value::list()}, {"special_times", 0}, {"free_times", 0}}}},
     .counts = {{"spent", deed::spentCrystals}},
     .steps = pointRows,
     .entries = {drawEntry(), {.text = "EXCHANGE", .feature = exchangeWindow}}})};

class Fountain : public EventModel {
 public:
  Fountain() : EventModel(Activities::CollegeConsume) {}
  Request<int> exchange{*this, mid::ACTIVITY_CONSUME_EXCHANGE, {"id"}, grants, keeps("base_info")};
};
MODEL(Fountain)

const Value& baseInfo() { return model<Fountain>().details()["base_info"]; }

std::vector<Goods> pointGoods() {
  const ActivityConsumePoolExchangeTable& table = *tables::activityConsumePoolExchange;
  std::vector<Goods> all;
  for (int row : table.ids()) {
    const int limit = table.buyLimit(row);
    all.push_back({.id = row,
                   .reward = firstOf(table.gift(row)),
                   .price = table.pt(row),
                   .bought = entryAt(baseInfo()["buy_limit"], row).toInt(),
                   .limit = limit > 0 ? limit : Goods::noLimit});
  }
  return all;
}

void openExchange(const Value&, const Value&) {
  openShop(activityList(),
           {.title = "SUMMER_TEXT_1",
            .note = [] { return statusText("CURRENT_POINT_TEXT", baseInfo()["point"]); },
            .follows = &activityList(),
            .window = exchangeWindow},
           {.goods = pointGoods,
            .money = "images/activities/points.png",
            .balance = [] { return baseInfo()["point"]; },
            .buy = [](const Goods& goods, int,
                      Done done) { model<Fountain>().exchange(goods.id, std::move(done)); },
            .steps = {},
            .decorate =
                [](LayoutHost& cell, const Goods& goods) {
                  const bool isLimited = goods.limit != Goods::noLimit;
                  const int item = goods.reward.id;
                  const bool isPiece = tables::item->type(item) == ItemType::STONE;
                  cell.setTexts(
                      {{"limit",
                        isLimited ? tr("LOTTERY_CONSUME_TEXT7", goods.limit, goods.bought) : ""},
                       {"desc", isPiece ? getItemUse(item) : getItemDesc(item)}});
                  cell.setShown(
                      {{"most_rare", tables::activityConsumePoolExchange->rare(goods.id) == 1}});
                  PriceButton& button = *cell.node<PriceButton>("buy");
                  button.setEnabled(!goods.isSoldOut() && !button.isTooExpensive() &&
                                    !isClosedRow(goods.id, baseInfo()));
                }});
}
const Registered<Feature> exchange{{.name = exchangeWindow, .open = openExchange}};

}  // namespace
}  // namespace vyn
