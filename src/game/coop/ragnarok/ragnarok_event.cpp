#include "game/activities/centre/activity.h"
#include "game/activities/centre/activity_fields.h"
#include "game/activities/centre/activity_list.h"
#include "game/activities/centre/award_list.h"
#include "game/activities/draws/draw_result.h"
#include "game/activities/draws/event_draw.h"
#include "game/coop/ragnarok/ragnarok.h"
#include "game/coop/ragnarok/ragnarok_rules.h"
#include "game/coop/ragnarok/ragnarok_tables.h"
#include "game/state/backpack/item_count.h"
#include "game/ui/dialogs/board.h"
#include "game/ui/dialogs/exchange_shop.h"
#include "game/ui/dialogs/rank_window.h"
#include "game/ui/window.h"
#include "names/Activities.h"

// The event around the giants: tasks, shops, the ice and the rankings.
namespace vyn {
namespace {

constexpr const char *taskWindow = "ragnarok_task", *shopWindow = "ragnarok_shop";

// -- What can be taken, and what is sold for runes

enum List { Tasks = 1, Shop = 2, EarnedShop = 3 };

std::string placeOfTask(int task) { return "mission_list." + std::to_string(task); }

AwardSteps stepsOfTasks(const ActivityFacts& facts) {
  const RagnarokTaskTable& tasks = *tables::ragnarokTask;
  AwardSteps steps;
  for (int id : tasks.ids()) {
    steps.push_back({.id = id,
                     .sub = Tasks,
                     .shop = taskWindow,
                     .text = tasks.getDescById(id),
                     .gifts = {tasks.gift(id)},
                     .progress = fieldAt(facts.record["details"], placeOfTask(id) + ".count"),
                     .target = nth(tasks.getCondition(id), 1),
                     .isDaily = tasks.getTypeById(id) == RagnarokTaskTable::Daily,
                     .counter = placeOfTask(id) + ".is_award"});
  }
  return steps;
}

AwardStep offerOf(const RagnarokShopTable& shop, int id, List list) {
  return {.id = id,
          .sub = list,
          .shop = shopWindow,
          .items = {{shop.itemID(id), shop.num(id)}},
          .cost = {{ragnarok::rune(), shop.price(id)}},
          .limit = shop.limitNum(id),
          .counter = format("shop_%d.%d", int{list}, id)};
}

AwardSteps stepsOfRagnarok(const ActivityFacts& facts) {
  AwardSteps steps = stepsOfTasks(facts);
  for (int id : tables::ragnarokShop->ids()) {
    steps.push_back(offerOf(*tables::ragnarokShop, id, Shop));
  }
  const RagnarokShop2Table& earned = *tables::ragnarokShop2;
  for (int id : earned.ids()) {
    steps.push_back(offerOf(earned, id, EarnedShop));
    steps.back().isOpen = facts["wins"].integer() >= earned.condition(id);
  }
  return steps;
}

std::vector<ActivityCount> countsOfTasks() {
  const RagnarokTaskTable& tasks = *tables::ragnarokTask;
  const auto target = [&tasks](int id) { return nth(tasks.getCondition(id), 1); };
  std::vector<ActivityCount> counts = missionsOf(tasks, target);
  for (size_t i = 0; i < counts.size(); ++i) {
    counts[i].isDaily = tasks.getTypeById(tasks.ids()[i]) == RagnarokTaskTable::Daily;
  }
  return counts;
}

const Registered<Feature> fjord{
    {.name = "ragnarok_main", .load = [](Done done) { model<Ragnarok>().getInfo(done); }}};

const Registered<Activity> giantsWake{
    {.id = Activities::Ragnarok,
     .countsOfTable = countsOfTasks,
     .steps = stepsOfRagnarok,
     .entries = {{.text = "RAGNAROK_ENTER", .feature = "ragnarok_main"}},
     .status = [](const Value&) { return tr("RAGNAROK_TICKETS", itemCount(ragnarok::ticket())); }}};

}  // namespace

void Ragnarok::getInfo(Done done) {
  ask(mid::RAGNAROK_INFO)
      .onOk([this](const Value& reply) {
        isFuncOpen_ = ragnarok::areRoomsOpen(reply["campaign_info"]["campaign_list"]);
        changed();
      })
      .then(done.onlyOk());
}

// Loads a field of the event's record.
void Ragnarok::loadDetail(int mid, const char* field, Done done) {
  ask(mid)
      .onOk([field](const Value& reply) {
        if (reply.has(field)) activityList().setDetail(Activities::Ragnarok, field, reply[field]);
      })
      .then(done.onlyOk());
}

void Ragnarok::loadInfo(Done done) { loadDetail(mid::RAGNAROK_BOSS_INFO, "wins", done); }

void Ragnarok::getTaskInfo(Done done) {
  loadDetail(mid::RAGNAROK_MISSION_INFO, "mission_list", done);
}

void Ragnarok::getReward(const AwardStep& step, Done done) {
  Ask request = ask(mid::RAGNAROK_GET_AWARD, {{"award_id", step.id}, {"sub_award_id", step.sub}});
  for (const Reward& price : step.cost) request.spend(price.id, price.count);
  request.grant("awards")
      .onOk(activityList().claims(Activities::Ragnarok, step))
      .then(std::move(done));
}

// -- The shop

void Ragnarok::enterShop() {
  const auto goods = [] {
    std::vector<Goods> all;
    for (const AwardStep& step : stepsOf(Activities::Ragnarok, shopWindow)) {
      const bool isLocked = step.state() == AwardStep::Locked;
      all.push_back({.id = static_cast<int>(all.size()),
                     .reward = nth(step.items, 1),
                     .price = nth(step.cost, 1).count,
                     .bought = static_cast<int>(step.taken.value_or(0)),
                     .limit = step.limit,
                     .lock = isLocked ? tables::ragnarokShop2->conditionDesc(step.id) : ""});
    }
    return all;
  };
  const auto buy = [this](const Goods& offer, int, Done done) {
    getReward(stepsOf(Activities::Ragnarok, shopWindow).at(static_cast<size_t>(offer.id)), done);
  };
  loadInfo({*this, [this, goods, buy] {
              openShop(*this,
                       {.title = "RAGNAROK_SHOP", .follows = &activityList(), .window = shopWindow},
                       {.goods = goods, .moneyItem = ragnarok::rune(), .buy = buy});
            }});
}

// -- The ice

void Ragnarok::getGachaShopReward(int times, Done done) {
  ask(mid::RAGNAROK_EXCHANGE, {{"times", times}})
      .spend(ragnarok::light(), times)
      .grant("awards", Show::ByCaller)
      .then(std::move(done));
}

static int64_t lightsLeft() { return itemCount(ragnarok::light()); }

static void melt(int64_t max) {
  const int times = static_cast<int>(std::min(max, lightsLeft()));
  if (times < 1) return toast(tr("RAGNAROK_TOO_DARK"));
  Ragnarok& event = model<Ragnarok>();
  event.getGachaShopReward(times, doneIfOk(event, [&event, times, max](const Value& reply) {
                             openDrawResult(event, {.items = reply["awards"],
                                                    .text = tr("RAGNAROK_MELTED"),
                                                    .again = [max] { melt(max); },
                                                    .price = {ragnarok::light(), times}});
                           }));
}

static std::vector<BoardCell> prizesInIce() {
  const RagnarokGachaTable& ice = *tables::ragnarokGacha;
  const std::vector<double> chances = ragnarok::ice().chances({});
  std::vector<BoardCell> cells;
  for (size_t i = 0; int row : ice.ids()) {
    const std::string chance = chanceText(chances[i++]);
    if (ice.isPrevisible(row) != 1) continue;
    cells.push_back({.id = row,
                     .reward = {ice.getItemIdById(row), ice.getItemNumById(row)},
                     .note = tr(format("RAGNAROK_ICE_%d", ice.balloonType(row)), chance)});
  }
  return cells;
}

void Ragnarok::enterGachaShop() {
  ask(mid::RAGNAROK_SHOP_INFO).onOk([](const Value&) {
    const auto price = [](int max) {
      return [max] { return priceOfDraws(ragnarok::light(), max); };
    };
    openBoard(activityList(),
              {.title = "RAGNAROK_ICE",
               .note = [] { return tr("RAGNAROK_LIGHTS", lightsLeft()); },
               .buttons = {{.caption = "DRAW_ONE", .action = [] { melt(1); }, .price = price(1)},
                           {.caption = "DRAW_TEN",
                            .action = [] { melt(10); },
                            .style = "gold",
                            .price = price(10)}},
               .follows = &activityList(),
               .window = "ragnarok_gacha_shop"},
              {.cells = prizesInIce, .columns = 4});
  });
}

// -- The rankings

void Ragnarok::enterRank() {
  ask(mid::RAGNAROK_RANK_LIST).onOk([this](const Value& reply) {
    const auto ranking = [reply](size_t board) {
      const char* score = board == 0 ? "score" : "carry";
      return Ranking{.players = reply[score]["rank_list"],
                     .score = score,
                     .scoreTitle = tr(board == 0 ? "RAGNAROK_SCORE" : "RAGNAROK_CARRY"),
                     .own = reply[score]["own"]};
    };
    openRankings(*this, {.title = "RANKING_LIST", .window = "ragnarok_rank"},
                 {.ranking = ranking, .titles = {tr("RAGNAROK_SCORE"), tr("RAGNAROK_CARRY")}});
  });
}

// -- The tasks

static void claimTask(const Claim& row, Done done) {
  model<Ragnarok>().getReward(activityList().stepOf(Activities::Ragnarok, row.id, Tasks),
                              std::move(done));
}

static const Registered<Feature> tasks{
    {.name = taskWindow,
     .load = [](Done done) { model<Ragnarok>().getTaskInfo(done); },
     .open =
         [](const Value&, const Value&) {
           openClaims(activityList(),
                      {.title = "RAGNAROK_TASKS", .follows = &activityList(), .window = taskWindow},
                      {.rows = [] { return claimsOf(Activities::Ragnarok, taskWindow); },
                       .claim = claimTask,
                       .readyFirst = true});
         }}};

}  // namespace vyn
