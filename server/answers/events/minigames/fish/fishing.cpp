#include <cmath>

#include "engine/core/random.h"
#include "game/events/minigames/fish/fights/fish_table.h"
#include "game/events/minigames/fish/fishing/fishing_tables.h"
#include "names/Activities.h"
#include "names/mid.h"
#include "server/answers/activities/activity_rounds.h"
#include "server/mail.h"
#include "server/people.h"
#include "server/veteran.h"

// Fishing at the pier. Gear, bait, experience, the book and the counts of the shop stand in the
// details of the Reef League.
namespace server {
using vyn::Activities;
using vyn::ActivityFishTable;
using vyn::FishingGear;
using vyn::mid;
using vyn::tables::activityFish;
using vyn::tables::activityFishingShop;
using vyn::tables::fishMisc;

namespace {

constexpr int64_t quickestCatch = 2;  // seconds from casting to landing

Value beginFishing(const Value&, World&) {
  return {{"fishing_info",
           {{"fishing_rod", 1}, {"fishhook", 1}, {"fishing_bait", 1}, {"fishing_exp", 0}}},
          {"shop_info", {{"buy_times", std::vector<int>(activityFishingShop->size())}}},
          {"self_collect", Value::record()},
          {"is_award", 0}};
}

void renewShop(Value& details, const Value&, World&) {
  Value& counts = details.edit("shop_info").edit("buy_times");
  for (size_t i = 0; i < counts.size(); ++i) {
    if (activityFishingShop->dailyRefresh(static_cast<int>(i) + 1)) counts.edit(i) = 0;
  }
}

void mailBook(const Value& details, Value& player) {
  if (!vyn::isBookDue(details)) return;
  mailGift(player, "Your book of fish is full", "You left its gift at the pier.",
           fishMisc->collectionReward);
}

const Registered<ServedActivity> fishing{{.id = Activities::FISH,
                                          .begin = beginFishing,
                                          .newDay = renewShop,
                                          .tell =
                                              [](Value& details, const Value&, World&) {
                                                if (details.has("cast")) details.set("cast", 1);
                                              },
                                          .run = "cast",
                                          .end = mailBook}};

// -- The catch

// Better gear finds rarer fish, and kinds that the player hasn't caught yet bite more often.
int drawFish(const Value& details) {
  const Value& info = details["fishing_info"];
  const int gear =
      info["fishing_rod"].toInt() + info["fishhook"].toInt() + 2 * info["fishing_bait"].toInt() - 4;
  const double luck = gear + 0.5 * vyn::fishingLevel(info["fishing_exp"].integer()).lev;
  constexpr double rarer = 0.62, perLuck = 0.03, newFriend = 1.5;
  std::vector<double> weights;
  for (int fish = 1; fish <= ActivityFishTable::count; ++fish) {
    const bool isNew = !details["self_collect"].has(std::to_string(fish));
    weights.push_back(std::pow(rarer + perLuck * luck, activityFish->rarity(fish) - 1) *
                      (isNew ? newFriend : 1));
  }
  return static_cast<int>(engine::dice().weighted(weights)) + 1;
}

// In tenths of a kilogram; heavy ones are rare.
double drawWeight(int fish) {
  const double share = std::pow(engine::dice().real(), 2);
  const double min = activityFish->minW(fish), max = activityFish->maxW(fish);
  return std::max(std::round((min + (max - min) * share) * 10) / 10, 0.1);
}

// The heaviest that others have caught, and who.
Value recordOfServer(int fish, int64_t firstDay) {
  engine::Dice year;
  year.setSeed(static_cast<uint64_t>(firstDay * ActivityFishTable::count + fish));
  const double max = activityFish->maxW(fish);
  return {{"max_weight", std::max(std::round(max * (0.6 + 0.35 * year.real()) * 10) / 10, 0.1)},
          {"player_name", neighbour(year.whole(1, 200))["player_name"]}};
}

Value bestOfServer(const Value& details, const Value& player, int fish, int64_t firstDay) {
  const Value record = recordOfServer(fish, firstDay);
  const Value& own = details["self_collect"][std::to_string(fish)]["max_weight"];
  if (own.number() <= record["max_weight"].number()) return record;
  return {{"max_weight", own}, {"player_name", player["player_name"]}};
}

int64_t firstDay(World& world) {
  return dayOf(activityRecord(world, Activities::FISH)["start_time"].integer());
}

ANSWER(mid::ACTIVITY_FISHING_START) {
  Value& details = playableDetails(world, Activities::FISH);
  const FishingGear& bait = FishingGear::bait;
  takeItem(player, bait.item(details["fishing_info"][bait.field].integer()), 1);
  details.set("cast", world.now());
  return {};
}

ANSWER(mid::ACTIVITY_FISHING_END) {
  Value& details = activityDetails(world, Activities::FISH);
  const int64_t cast = details["cast"].integer();
  if (!cast) throw Refusal{notPossible};
  const bool isLanded = request["is_success"].toInt() == 1;
  if (isLanded && world.now() < cast + quickestCatch) throw Refusal{notPossible};
  details.remove("cast");
  if (!isLanded) return {};

  const int fish = drawFish(details);
  const double weight = drawWeight(fish);
  const Value best = bestOfServer(details, player, fish, firstDay(world));
  const Value& own = details["self_collect"][std::to_string(fish)];
  const bool isHeaviest = weight > own["max_weight"].number();
  vyn::countCatch(details, fish, weight);
  grant(player, {{fishMisc->fishingCoin, activityFish->price(fish)}});
  return {{"fish_id", fish},
          {"fish_weight", weight},
          {"self_max", int{isHeaviest}},
          {"server_max", int{weight > best["max_weight"].number()}}};
}

// -- Gear

Value changeGear(const Value& request, Value& player, World& world, const FishingGear& gear) {
  Value& details = activityDetails(world, Activities::FISH);
  const int64_t place = request["id"].integer();
  const int item = gear.item(place);
  if (!item) throw Refusal{notPossible};
  if (!gear.isEverybodys(place) && itemCount(player, item) == 0) throw Refusal{notEnough};
  details.edit("fishing_info").set(gear.field, place);
  return {};
}

ANSWER(mid::ACTIVITY_FISHING_CHANGE_ROD) {
  return changeGear(request, player, world, FishingGear::rod);
}
ANSWER(mid::ACTIVITY_FISHING_CHANGE_HOOK) {
  return changeGear(request, player, world, FishingGear::hook);
}
ANSWER(mid::ACTIVITY_FISHING_CHANGE_BAIT) {
  return changeGear(request, player, world, FishingGear::bait);
}

// -- Shop and book

ANSWER(mid::ACTIVITY_FISHING_BUY_ITEM) {
  Value& details = activityDetails(world, Activities::FISH);
  const vyn::ActivityFishShopTable& shop = *activityFishingShop;
  const int row = request["id"].toInt(), count = request["num"].toInt();
  if (!shop.has(row) || count < 1 || count > shop.maxAtOnce) throw Refusal{notPossible};
  const int lev = vyn::fishingLevel(details["fishing_info"]["fishing_exp"].integer()).lev;
  const int needed = shop.needItem(row);
  if (lev < shop.needLev(row) || (needed && itemCount(player, needed) == 0)) {
    throw Refusal{notPossible};
  }
  Value& bought = details.edit("shop_info").edit("buy_times");
  while (std::ssize(bought.items()) < row) bought.add(0);
  Value& times = bought.edit(static_cast<size_t>(row) - 1);
  if (shop.isLimited(row) && times.integer() + count > shop.buyLimit(row)) {
    throw Refusal{notPossible};
  }
  requireRoom(player, {{shop.itemID(row), count}});
  const int64_t cost = int64_t{shop.price(row)} * count;
  if (shop.isForCoins(row)) {
    takeItem(player, fishMisc->fishingCoin, cost);
  } else {
    pay(player, shop.costType(row) == 1 ? "mana" : "crystal", cost);
  }
  times = times.integer() + count;
  return {{"awards", grant(player, {{shop.itemID(row), count}})}};
}

ANSWER(mid::ACTIVITY_FISHING_COLLECT_INFO) {
  const Value& details = activityDetails(world, Activities::FISH);
  Value server = Value::record();
  const int64_t first = firstDay(world);
  for (int fish = 1; fish <= ActivityFishTable::count; ++fish) {
    server.set(std::to_string(fish), bestOfServer(details, player, fish, first));
  }
  return {{"is_award", details["is_award"]},
          {"self_collect", details["self_collect"]},
          {"server_collect", server}};
}

ANSWER(mid::ACTIVITY_FISHING_COLLECT_AWARD) {
  Value& details = activityDetails(world, Activities::FISH);
  if (!vyn::isBookDue(details)) throw Refusal{notPossible};
  details.set("is_award", 1);
  return {{"awards", grantGift(player, fishMisc->collectionReward)}};
}

VETERAN(fishing, Belongings) {
  grant(player, {{fishMisc->baits[0], 40},
                 {fishMisc->baits[1], 5},
                 {fishMisc->rods[1], 1},
                 {fishMisc->fishingCoin, 1500}});
}

// All of them, and nothing claimed yet.
PREPARATION(caught_all_fish) {
  Value& details = activityDetails(world, Activities::FISH);
  for (int fish = 1; fish <= ActivityFishTable::count; ++fish) {
    details.edit("self_collect")
        .set(std::to_string(fish), {{"count", 1}, {"max_weight", activityFish->minW(fish)}});
  }
}

}  // namespace
}  // namespace server
