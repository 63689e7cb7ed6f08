#include "base/tables/misc.h"
#include "engine/core/random.h"
#include "game/events/festivals/summer/summer.h"
#include "game/events/festivals/summer/summer_tables.h"
#include "names/Activities.h"
#include "names/NoticeType.h"
#include "names/mid.h"
#include "server/answers/activities/rank_gift.h"
#include "server/answers/activities/ranked.h"
#include "server/belongings.h"
#include "server/veteran.h"

// The goldfish pond. The details keep it as `goldfish_info` (see the client's Summer), where the
// server also counts super_nets, and the crystals bought since the last nets that came for them.
namespace server {
namespace {

using vyn::Activities, vyn::mid, vyn::Summer;
using Task = vyn::ActivitySummerTaskTable;

const vyn::MiscTable& misc() { return *vyn::tables::misc; }
const Task& errands() { return *vyn::tables::activitySummerTask; }
Value& pondOf(World& world) {
  return playableDetails(world, Activities::Summer).edit("goldfish_info");
}

// -- Errands

Value taskOf(int id) { return {{"task_id", id}, {"count", 0}}; }

Value firstTasks() {
  Value tasks = Value::list();
  for (int id : errands().ids()) {
    if (errands().preTaskID(id) == 0) tasks.add(taskOf(id));
  }
  return tasks;
}

int64_t countFor(const Value& pond, int type) {
  switch (type) {
    case Task::FishCaught: {
      int64_t all = 0;
      for (const auto& [kind, count] : pond["caught"].fields()) all += count.integer();
      return all;
    }
    case Task::PointsWon:
      return pond["total_point"].integer();
    case Task::SuperNetsUsed:
      return pond["super_nets"].integer();
    case Task::KindsCaught:
      return static_cast<int64_t>(pond["caught"].size());
    default:
      return 0;
  }
}

// What was done before an errand came counts for it, too.
void countTasks(Value& pond) {
  Value tasks = Value::list();
  for (const Value& task : pond["task_list"]) {
    const int id = task["task_id"].toInt();
    const int64_t count = countFor(pond, errands().taskType(id));
    tasks.add(Value(task).set("count", std::min<int64_t>(count, errands().taskNum(id))));
  }
  pond.set("task_list", tasks);
}

// The next one of its chain takes its place. False for one that isn't done yet.
bool finishTask(Value& pond, int id) {
  Value tasks = Value::list();
  bool isDone = false;
  for (const Value& task : pond["task_list"]) {
    if (task["task_id"].toInt() != id) {
      tasks.add(task);
    } else if (Summer::isTaskDone(task)) {
      isDone = true;
      if (errands().nextTaskID(id) > 0) tasks.add(taskOf(errands().nextTaskID(id)));
    }
  }
  if (!isDone) return false;
  pond.set("task_list", tasks);
  countTasks(pond);
  return true;
}

void mailErrands(Value pond, Value& player) {
  Mail letter{.title = "The Goldfish Pond",
              .content = "The event is over. These are the gifts for the errands you ran."};
  for (size_t place = 0; place < pond["task_list"].size();) {
    const int id = pond["task_list"][place]["task_id"].toInt();
    if (!finishTask(pond, id)) {
      ++place;
      continue;
    }
    letter.unwrap(player, errands().gift(id));
  }
  sendMailUnlessEmpty(player, letter);
}

// -- Ranks

Standings anglers(const Value& player, int64_t now) {
  return inRound(Activities::Summer, player, now,
                 {.best = 2200, .middle = 700, .field = "total_point"});
}

void endSeason(const Value& details, Value& player) {
  mailErrands(details["goldfish_info"], player);
  const int rank =
      anglers(player, atEndOfRound).rank(details["goldfish_info"]["total_point"].integer());
  if (rank == 0 || rank > misc().summerGoldFishRankNum) return;
  mailGiftForRank(player, "The Goldfish Pond", rank, misc().summerGoldFishTopReward);
}

const Registered<ServedActivity> pond{{.id = Activities::Summer,
                                       .begin = [](const Value&, World&) -> Value {
                                         return {{"goldfish_info",
                                                  {{"points", 0},
                                                   {"total_point", 0},
                                                   {"super_nets", 0},
                                                   {"charged", 0},
                                                   {"caught", Value::record()},
                                                   {"bought", Value::record()},
                                                   {"task_list", firstTasks()}}}};
                                       },
                                       .end = endSeason}};

// -- Nets for bought crystals, which the activity counts

const Registered<AfterAnswer> bringNets{{[](Value& player, World& world) {
  const Value& details = keptRound(player, Activities::Summer)["details"];
  const int64_t charged = details["goldfish_info"]["charged"].integer();
  const int64_t price = std::max(misc().summerGoldFishRechargeCost, 1);
  if (charged < price || !isActivityPlayable(world, Activities::Summer)) return;
  pondOf(world).set("charged", charged % price);
  const int64_t nets = charged / price * misc().summerGoldFishRechargeNum;
  const Value awards = grant(player, {{misc().summerGoldFishNetItem, nets}});
  world.pushNotice(vyn::NoticeType::SUMMER_FISH_NET, {{"awards", awards}});
}}};

}  // namespace

ANSWER(mid::CATCH_FISH) {
  const int fish = request["fish_id"].toInt(), net = request["net_item_id"].toInt();
  const int superNet = misc().summerGoldFishSuperNetItem;
  const bool isNet = net == misc().summerGoldFishNetItem || net == superNet;
  if (!isNet || !vyn::tables::activitySummerGoldfish->has(fish)) throw Refusal{notPossible};
  pondOf(world);
  takeItem(player, net, 1);
  Value& pond = pondOf(world);
  if (net == superNet) pond.set("super_nets", pond["super_nets"].integer() + 1);

  const bool isCaught = engine::dice().real() < Summer::chance(fish, net);
  Value awards = Value::list();
  if (isCaught) {
    const int64_t before = pond["total_point"].integer();
    const int64_t gained = vyn::tables::activitySummerGoldfish->pt(fish);
    const std::string kind = std::to_string(fish);
    pond.edit("caught").set(kind, pond["caught"][kind].integer() + 1);
    pond.set("points", pond["points"].integer() + gained).set("total_point", before + gained);
    // Every summerGoldFishSuperNetPt points bring a better net.
    const int64_t step = std::max(misc().summerGoldFishSuperNetPt, 1);
    const int64_t better = (before + gained) / step - before / step;
    if (better > 0) awards = grant(player, {{superNet, better}});
  }
  countTasks(pondOf(world));
  return {{"awards", awards}, {"goldfish_info", pondOf(world)}};
}

ANSWER(mid::BUY_NET) {
  pondOf(world);
  requireRoom(player, {{misc().summerGoldFishNetItem, misc().summerGoldFishBuyNum}});
  pay(player, "crystal", misc().summerGoldFishBuyCost);
  grant(player, {{misc().summerGoldFishNetItem, misc().summerGoldFishBuyNum}});
  return Value::record();
}

ANSWER(mid::BUY_GOLDFISH_ITEM) {
  const vyn::ActivitySummerGoldfishShopTable& shop = *vyn::tables::activitySummerGoldfishShop;
  const int row = request["id"].toInt();
  const int64_t count = request["num"].integer();
  const bool isOffered = shop.has(row) && player["vip"].toInt() >= shop.vipLimit(row);
  if (!isOffered || count < 1 || count > shop.buyLimit(row)) throw Refusal{notPossible};
  Value& pond = activityDetails(world, Activities::Summer).edit("goldfish_info");
  const std::string key = std::to_string(row);
  const int64_t bought = pond["bought"][key].integer() + count;
  const int64_t left = pond["points"].integer() - count * shop.pt(row);
  if (bought > shop.buyLimit(row)) throw Refusal{notPossible};
  if (left < 0) throw Refusal{notEnough};
  const std::vector<Gift> goods{{shop.item(row), count * shop.num(row)}};
  requireRoom(player, goods);
  pond.set("points", left).edit("bought").set(key, bought);
  const Value now = pond;
  grant(player, goods);
  return {{"goldfish_info", now}};
}

ANSWER(mid::SUMMER_TASK) {
  Value& pond = activityDetails(world, Activities::Summer).edit("goldfish_info");
  const int id = request["task_id"].toInt();
  if (!finishTask(pond, id)) throw Refusal{notPossible};
  const Value left = pond["task_list"];
  return {{"awards", grantGift(player, errands().gift(id))}, {"task_list", left}};
}

ANSWER(mid::GET_GOLDFISH_RANK_LIST) {
  const Value& pond = activityDetails(world, Activities::Summer)["goldfish_info"];
  const int64_t own = pond["total_point"].integer();
  const Standings ranking = anglers(player, world.now());
  return {{"rank_list", ranking.list(player, own)}, {"self_rank", ranking.rank(own)}};
}

// "given goldfish 120": this many points from the pond.
PREPARATION(goldfish) {
  Value& pond = pondOf(world);
  pond.set("points", words[0]).set("total_point", words[0]);
  pond.set("caught", {{"1", 12}, {"2", 5}, {"3", 1}});
  countTasks(pond);
}

}  // namespace server
