#include "base/tables/misc.h"
#include "base/windows/tied.h"
#include "game/activities/centre/activity.h"
#include "game/activities/centre/activity_list.h"
#include "game/activities/centre/award_list.h"
#include "game/activities/centre/event_model.h"
#include "game/activities/missions/count_shop_alert.h"
#include "game/activities/missions/mission_tables.h"
#include "game/state/backpack/item_count.h"
#include "game/ui/dialogs/exchange_shop.h"
#include "game/ui/window.h"
#include "names/Activities.h"
#include "names/mid.h"

// The Bargain Cellar: each day its goods cost less, and a token halves a price again. Some are
// locked until the player has used the energy that a mission requires.
namespace vyn {
namespace {

constexpr const char *cellar = "discount_shop", *cellarTasks = "count_shop_task";

int bargainToken() { return tables::misc->getValue("activity_sp_shop_item_id").toInt(); }

struct CellarOffer {
  int item = 0;
  const DiscountShopNormalTable* table = nullptr;
  int task = 0;  // opens it; 0 for none

  int64_t price(int64_t day) const {
    constexpr int64_t max = 90;
    const int64_t off = table->discount(item) + table->rate(item) * std::max<int64_t>(day - 1, 0);
    return table->price(item) * (100 - std::min(off, max)) / 100;
  }
  int money() const {
    return tables::asset->getIdByBackendName(table->type(item)).value_or(CRYSTAL_ICON);
  }
};

std::vector<CellarOffer> cellarOffers() {
  std::vector<CellarOffer> offers;
  for (int item : tables::discountShopNormal->ids()) {
    offers.push_back({item, &*tables::discountShopNormal});
  }
  int task = 0;
  for (int item : tables::discountShopLocked->ids()) {
    offers.push_back({item, &*tables::discountShopLocked, ++task});
  }
  return offers;
}

bool isUnlocked(const CellarOffer& offer, const Value& details) {
  return offer.task == 0 ||
         details["progress"].number() >= tables::discountShopMission->taskNum(offer.task);
}

AwardSteps cellarSteps(const ActivityFacts& facts) {
  AwardSteps steps;
  for (const CellarOffer& offer : cellarOffers()) {
    const int64_t price = offer.price(facts.today());
    AwardStep step{.id = offer.item,
                   .sub = atPrice,
                   .shop = cellar,
                   .text = offer.table->name(offer.item),
                   .items = {{offer.item, offer.table->num(offer.item)}},
                   .isOpen = isUnlocked(offer, facts.record["details"]),
                   .cost = {{offer.money(), price}},
                   .isDaily = true,
                   .counter = "bought." + std::to_string(offer.item)};
    steps.push_back(step);
    step.sub = withToken;
    step.cost = {{offer.money(), price / 2}, {bargainToken(), 1}};
    steps.push_back(step);
  }
  const DiscountShopMissionTable& tasks = *tables::discountShopMission;
  for (int id : tasks.ids()) {
    steps.push_back({.id = id,
                     .sub = asTask,
                     .shop = cellarTasks,
                     .text = tasks.Desc(id),
                     .gifts = {tasks.gift(id)},
                     .progress = facts["progress"],
                     .target = tasks.taskNum(id),
                     .counter = "task." + std::to_string(id) + ".is_award"});
  }
  return steps;
}

std::vector<ActivityCount> cellarTaskCounts() {
  std::vector<ActivityCount> counts;
  for (int id : tables::discountShopMission->ids()) {
    counts.push_back({.place = "task." + std::to_string(id),
                      .deed = deed::spentEnergy,
                      .max = tables::discountShopMission->taskNum(id),
                      .isMission = true});
  }
  return counts;
}

const Registered<Activity> bargains{
    {.id = Activities::SPShop,
     .details = {{"bought", Value::record()}, {"task", Value::list()}},
     .counts = {{"day_count", deed::daysPassed}, {"progress", deed::spentEnergy}},
     .countsOfTable = cellarTaskCounts,
     .steps = cellarSteps,
     .entries = {{.text = "CELLAR_ENTER", .feature = cellar},
                 {.text = "ACTIVITY_SP_SHOP_MISSION", .feature = cellarTasks}},
     .status = [](const Value&) { return tr("CELLAR_TOKENS", itemCount(bargainToken())); }}};

// -- "discount_shop"

std::vector<Goods> cellarGoods() {
  const ActivityFacts facts = ActivityFacts::of(activityList().getActivityInfo(Activities::SPShop));
  std::vector<Goods> goods;
  for (const CellarOffer& offer : cellarOffers()) {
    goods.push_back(
        {.id = offer.item,
         .reward = {offer.item, offer.table->num(offer.item)},
         .price = offer.price(facts.today()),
         .bought = facts["bought"][std::to_string(offer.item)].toInt(),
         .limit = 1,
         .name = offer.table->name(offer.item),
         .lock = isUnlocked(offer, facts.record["details"])
                     ? ""
                     : tr("CELLAR_LOCKED", tables::discountShopMission->taskNum(offer.task))});
  }
  return goods;
}

void buyFromCellar(const Goods& goods, const Done& done) {
  const auto stepFor = [id = goods.id](int way) {
    return activityList().stepOf(Activities::SPShop, id, way);
  };
  const auto question = [&](int way) {
    return tr("CELLAR_QUESTION", goods.name, priceText(stepFor(way).cost));
  };
  CountShopAlertWindow::open(
      question(atPrice),
      tied(activityList(),
           [=](const Value& usesToken) {
             const AwardStep step = stepFor(usesToken ? withToken : atPrice);
             if (step.id == 0 || !checkBagRoom(step.rewards()) || !checkFunds(step.cost)) return;
             activityList().claim(Activities::SPShop, step, {}, done);
           }),
      {{"with_token", question(withToken)}});
}

std::string cellarNote() {
  const bool getsCheaper = EventModel::isPlayedTomorrow(Activities::SPShop);
  return tr(getsCheaper ? "CELLAR_NOTE" : "CELLAR_NOTE_ON_LAST_DAY");
}

void showCellar(const Value&, const Value&) {
  openShop(activityList(),
           {.title = "CELLAR_TITLE",
            .note = [] { return cellarNote(); },
            .follows = &activityList(),
            .window = cellar},
           {.goods = cellarGoods,
            .money = "crystal",
            .buy = [](const Goods& goods, int, Done done) { buyFromCellar(goods, done); },
            .steps = {ExchangeShop::InStock},
            .caption = "ACTIVITY_BUY"});
}
const Registered<Feature> cellarShop{{.name = cellar, .open = showCellar}};

// -- "count_shop_task"

void showCellarTasks(const Value&, const Value&) {
  const auto claim = [](const Claim& row, Done done) {
    Ask(activityList(), mid::DISCOUNT_SHOP_GET_TASK, {{"mission_id", row.id}})
        .grant("awards")
        .onOk(activityList().claims(Activities::SPShop, row.id, asTask))
        .then(std::move(done));
  };
  openClaims(
      activityList(),
      {.title = "ACTIVITY_SP_SHOP_MISSION", .follows = &activityList(), .window = cellarTasks},
      {.rows = [] { return claimsOf(Activities::SPShop, cellarTasks); },
       .claim = claim,
       .notYet = "ACTIVITY_GIRL_TRAINING_TEXT2",
       .claimed = "FIRST_STORE_AWARD_TEXT8"});
}
const Registered<Feature> tasksOfCellar{{.name = cellarTasks, .open = showCellarTasks}};

}  // namespace
}  // namespace vyn
