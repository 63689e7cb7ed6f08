// The garden: the player's own, which is kept in the activity's details, and those of the others,
// which are planted again each day.

#include "base/data/lists.h"
#include "base/tables/misc.h"
#include "game/campus/garden/garden_land.h"
#include "game/campus/garden/garden_tables.h"
#include "names/Activities.h"
#include "names/mid.h"
#include "server/answers/activities/activity_rounds.h"
#include "server/answers/social/chat.h"
#include "server/belongings.h"
#include "server/deeds.h"
#include "server/mail.h"
#include "server/people.h"
#include "server/veteran.h"

namespace server {
namespace {

using vyn::mid;

using vyn::GardenLand;

constexpr int gardenDays = 14, gardenNeighbours = 12;
enum GardenDeed { Picked = 1, Watered };

const vyn::ActivityGardenFlowerTable& gardenFlowers() { return *vyn::tables::activityGardenFlower; }
Value& ownGarden(World& world) { return activityDetails(world, vyn::Activities::Garden); }

// -- Lands

Value emptyLand(int id) { return {{"field_id", id}, {"status", 0}, {"seed_id", 0}}; }

// The last of a flower's spans holds for all further waterings.
int64_t wetSeconds(int flower, int waterings) {
  const std::vector<int>& spans = gardenFlowers().witherBegin(flower);
  return GardenLand::unit *
         vyn::nth(spans, std::min(waterings + 1, static_cast<int>(spans.size())));
}

Value plantedLand(int id, int flower, int64_t when) {
  return {{"field_id", id},
          {"status", 1},
          {"seed_id", flower},
          {"end_time", when + GardenLand::unit * gardenFlowers().growTime(flower)},
          {"thirsty_time", when + wetSeconds(flower, 0)}};
}

void waterLand(Value& record, int64_t now) {
  const GardenLand land = GardenLand::from(record);
  const int waterings = record["water_times"].toInt() + 1;
  record.set("thirsty_value", land.thirst(now))
      .set("thirsty_time", now + wetSeconds(land.flower, waterings))
      .set("water_times", waterings);
}

void pickFrom(Value& record, const Value& picker) {
  record.edit("steal_players").add(picker);
  record.set("steal_times", record["steal_players"].size());
}

Value& landIn(Value& garden, const Value& id) {
  const auto index = static_cast<size_t>(id.integer() - 1);
  if (index >= garden["field_info"].size()) throw Refusal{notPossible};
  return garden.edit("field_info").edit(index);
}

Value& growingLandIn(Value& garden, const Value& id, int64_t now) {
  Value& land = landIn(garden, id);
  if (!GardenLand::from(land).isGrowing(now)) throw Refusal{notPossible};
  return land;
}

// -- Gardens

Value plantGardenOf(int number, int64_t now) {
  const std::vector<int> flowers = gardenFlowers().ids();
  const int count = 6 + number % 9;
  Value lands;
  for (int id = 1; id <= count; ++id) {
    const int flower = vyn::inTurn(flowers, number + id);
    const int64_t growth = GardenLand::unit * gardenFlowers().growTime(flower);
    const int64_t ages[] = {growth / 8, growth, growth * 3 / 4};  // fresh, ripe, thirsty
    lands.add(plantedLand(id, flower, now - ages[id % 3]));
  }
  return {{"np_info", neighbour(number)}, {"field_num", count}, {"field_info", lands}};
}

bool isOwnGarden(const World& world, const Value& owner) {
  return owner.integer() == world.player["player_id"].integer();
}

Value& gardenOfPlayer(World& world, const Value& owner) {
  if (isOwnGarden(world, owner)) return ownGarden(world);
  const std::optional<int> number = numberFromID(owner);
  if (!number) throw Refusal{notPossible};
  Value& garden = ownGarden(world).edit("visited").edit(std::to_string(*number));
  if (garden.empty()) garden = plantGardenOf(*number, world.now());
  return garden;
}

// A neighbour looks in, picks from the first ripe land and waters the first thirsty one.
void neighbourCalls(Value& garden, int number, int64_t now) {
  constexpr size_t remembered = 30;
  bool hasPicked = false, hasWatered = false;
  Value::List log = garden["log_list"].items();
  for (size_t i = 0; i < garden["field_info"].size(); ++i) {
    Value& record = garden.edit("field_info").edit(i);
    const GardenLand land = GardenLand::from(record);
    const Value caller = neighbour(number);
    const bool mayPick = land.mayBePickedBy(caller["player_id"].integer(), now);
    if (mayPick && !std::exchange(hasPicked, true)) {
      pickFrom(record, caller["player_id"]);
    } else if (land.isThirsty(now) && !std::exchange(hasWatered, true)) {
      waterLand(record, now);
    } else {
      continue;
    }
    log.insert(log.begin(), Value{{"np_info", caller},
                                  {"log_type", mayPick ? Picked : Watered},
                                  {"time", now},
                                  {"field_id", land.id},
                                  {"seed_id", land.flower}});
  }
  log.resize(std::min(log.size(), remembered));
  garden.set("log_list", log);
}

// What grows, and what was gathered or bought, is there also in the next season.
constexpr const char* lastingInGarden[] = {"field_num", "field_info", "nectar", "gold_seed"};

Value beginGarden(const Value& player, World&) {
  const vyn::MiscTable& misc = *vyn::tables::misc;
  Value lands = Value::list();
  for (int id = 1; id <= misc.activityGardenLandDefault; ++id) lands.add(emptyLand(id));
  Value garden{{"field_num", lands.size()},
               {"field_info", lands},
               {"nectar", 0},
               {"gold_seed", 5},
               {"steal_times", misc.activityGardenStealMax},
               {"exchange_times", Value::record()}};
  const int64_t seeds = garden["gold_seed"].integer();
  for (const auto& [field, value] : player["last_garden"].fields()) garden.set(field, value);
  // A player who has run out of seeds begins with some again.
  return garden.set("gold_seed", std::max(garden["gold_seed"].integer(), seeds));
}

void spendInGarden(Value& garden, const char* what, int64_t price) {
  if (garden[what].integer() < price) throw Refusal{notEnough};
  garden.set(what, garden[what].integer() - price);
}

void addInGarden(Value& garden, const char* what, int64_t count) {
  garden.set(what, garden[what].integer() + count);
}

// -- The ranking counts all nectar that was gathered

int64_t neighbourScore(int number, int64_t days) { return days * 900 / number; }

int gardenRankOf(int64_t score, int64_t days) {
  int rank = 1;
  while (rank <= gardenNeighbours && neighbourScore(rank, days) >= score) ++rank;
  return score > 0 ? rank : 0;
}

void payGardenPrizes(const Value& garden, Value& player) {
  const int rank = gardenRankOf(garden["score"].integer(), gardenDays);
  const vyn::ActivityGardenawardTable& awards = *vyn::tables::activityGardenawardTable;
  for (int id = 1; id <= awards.RewardCount(); ++id) {
    if (rank < vyn::nth(awards.range(id), 1) || rank > vyn::nth(awards.range(id), 2)) continue;
    Mail letter{.title = "The garden's season",
                .content = "Your nectar has won you place " + std::to_string(rank) +
                           " among the gardeners. Here is your prize.",
                .items = giftsOf(awards.item(id), awards.itemNum(id)),
                .money = {{"crystal", awards.diamond(id)}, {"mana", awards.mana(id)}}};
    sendMail(player, letter);
  }
}

void endSeason(const Value& garden, Value& player) {
  for (const char* field : lastingInGarden) player.edit("last_garden").set(field, garden[field]);
  payGardenPrizes(garden, player);
}

const Registered<ServedActivity> gardenActivity{
    {.id = vyn::Activities::Garden,
     .days = gardenDays,
     .begin = beginGarden,
     .newDay =
         [](Value& garden, const Value&, World& world) {
           garden.set("steal_times", vyn::tables::misc->activityGardenStealMax).remove("visited");
           neighbourCalls(garden, 1 + static_cast<int>(dayOf(world.now()) % gardenNeighbours),
                          world.now());
         },
     .tell =
         [](Value& garden, const Value& player, World&) {
           garden.set("np_info", asOthersSee(player));
           for (const char* kept : {"visited", "strolls", "score", "log_list"}) garden.remove(kept);
         },
     .end = endSeason}};

}  // namespace

// Lands 1 and 2 are ripe, 3 and 4 thirst, 5 was just planted, and three are empty.
VETERAN(garden, Features) {
  Value& garden = ownGarden(world);
  const int64_t now = world.now();
  constexpr int64_t hour = 3600;
  garden.set("field_info",
             Value::list({plantedLand(1, 1, now - 2 * hour), plantedLand(2, 2, now - 4 * hour),
                          plantedLand(3, 3, now - 3 * hour), plantedLand(4, 3, now - 3 * hour),
                          plantedLand(5, 4, now), emptyLand(6), emptyLand(7), emptyLand(8)}));
  garden.set("field_num", 8).set("nectar", 2400).set("score", 400).set("gold_seed", 30);
  neighbourCalls(garden, 3, now - hour / 2);
}

// "given garden steal_times 0"
PREPARATION(garden) { ownGarden(world).set(words[0].text(), words[1]); }

ANSWER(mid::GET_GARDEN_INFO) {
  Value owner = request["player_id"];
  if (request["random_visit"].toInt() == 1) {
    addInGarden(ownGarden(world), "strolls", 1);
    owner = neighbour(1 + ownGarden(world)["strolls"].toInt() * 5 % gardenNeighbours)["player_id"];
  }
  if (isOwnGarden(world, owner)) return activityRecord(world, vyn::Activities::Garden)["details"];
  return gardenOfPlayer(world, owner);
}

ANSWER(mid::GARDEN_BUY_FIELD) {
  const int id = ownGarden(world)["field_num"].toInt() + 1;
  if (id > vyn::tables::misc->activityGardenLandMax) throw Refusal{notPossible};
  pay(player, "crystal", vyn::tables::misc->activityGardenLandCost);
  ownGarden(world).set("field_num", id).edit("field_info").add(emptyLand(id));
  return {{"field_num", id}, {"field_info", emptyLand(id)}};
}

ANSWER(mid::GARDEN_BUY_STEAL) {
  const int max = vyn::tables::misc->activityGardenStealMax;
  const int missing = max - ownGarden(world)["steal_times"].toInt();
  if (missing <= 0) throw Refusal{notPossible};
  pay(player, "crystal", missing * vyn::tables::misc->activityGardenStealCost);
  ownGarden(world).set("steal_times", max);
  return {{"steal_times", max}};
}

ANSWER(mid::GARDEN_BUY_SEED) {
  const vyn::ActivityGardenSeedShopTable& shop = *vyn::tables::activityGardenSeedShop;
  const int id = request["shop_idx"].toInt(), item = shop.itemId(id);
  const int64_t count = request["num"].toInt(), price = count * shop.sellPrice(id);
  if (!shop.has(id) || count < 1) throw Refusal{notPossible};
  requireRoom(player, {{item, count}});
  if (shop.sellType(id) == shop.GoldSeeds) {
    spendInGarden(ownGarden(world), "gold_seed", price);
  } else {
    pay(player, "crystal", price);
  }
  const Value awards = grant(player, {{item, count}});
  return {{"awards", awards}, {"gold_seed", ownGarden(world)["gold_seed"]}};
}

ANSWER(mid::GARDEN_EXCHANGE) {
  const vyn::ActivityGardenShopTable& shop = *vyn::tables::activityGardenShop;
  const int id = request["idx"].toInt();
  const int64_t count = request["num"].toInt();
  const int64_t bought = ownGarden(world)["exchange_times"][std::to_string(id)].integer() + count;
  const Value start = activityRecord(world, vyn::Activities::Garden)["start_time"];
  if (!shop.has(id) || count < 1 || world.now() < shop.opens(id, start.integer()) ||
      (shop.buyLimit(id) > 0 && bought > shop.buyLimit(id))) {
    throw Refusal{notPossible};
  }
  requireRoom(player, {{shop.itemId(id), count * shop.itemNum(id)}});
  spendInGarden(ownGarden(world), "nectar", count * shop.sellPrice(id));
  ownGarden(world).edit("exchange_times").set(std::to_string(id), bought);
  const Value awards = grant(player, {{shop.itemId(id), count * shop.itemNum(id)}});
  return {{"awards", awards}, {"nectar", ownGarden(world)["nectar"]}};
}

ANSWER(mid::GARDEN_SEEDING) {
  const int flower = request["seed_id"].toInt();
  if (!gardenFlowers().has(flower)) throw Refusal{notPossible};
  takeItem(player, gardenFlowers().seedId(flower), 1);
  const bool isSprinkled =
      itemCount(player, vyn::tables::misc->getValue("activity_garden_auto_water").toInt()) > 0;
  Value& land = landIn(ownGarden(world), request["field_id"]);
  if (GardenLand::from(land).isPlanted) throw Refusal{notPossible};
  land = plantedLand(request["field_id"].toInt(), flower, world.now());
  if (isSprinkled) land.set("thirsty_time", land["end_time"]);
  return {{"field_info", land}};
}

// No more is used than makes the flower ripe.
ANSWER(mid::GARDEN_FERTILIZE) {
  Value& record = growingLandIn(ownGarden(world), request["field_id"], world.now());
  const GardenLand land = GardenLand::from(record);
  const int64_t each = std::max<int64_t>(vyn::fertiliserSeconds(), 1);
  const int64_t count =
      std::min(request["nums"].integer(), (land.endTime - world.now() + each - 1) / each);
  if (count < 1) throw Refusal{notPossible};
  const Value fed = record.set("end_time", std::max(land.endTime - count * each, world.now()))
                        .set("fertilize_times", land.fertilizeTimes + count);
  takeItem(player, vyn::tables::misc->activityGardenFertilizeItem, count);
  return {{"field_info", fed}, {"cost_num", count}};
}

ANSWER(mid::GARDEN_WATER) {
  Value& land = landIn(gardenOfPlayer(world, request["player_id"]), request["field_id"]);
  if (!GardenLand::from(land).isThirsty(world.now())) throw Refusal{notPossible};
  waterLand(land, world.now());
  constexpr int gardenBubble = 10002;
  grantBubble(player, gardenBubble);
  return {{"field_info", land}};
}

// A harvest also leaves a golden seed.
ANSWER(mid::GARDEN_GAIN) {
  const bool isOwn = isOwnGarden(world, request["player_id"]);
  const Value me = player["player_id"];
  Value& record = landIn(gardenOfPlayer(world, request["player_id"]), request["field_id"]);
  const GardenLand land = GardenLand::from(record);
  const bool mayGain =
      isOwn ? land.isRipe(world.now()) : land.mayBePickedBy(me.integer(), world.now());
  if (!mayGain) throw Refusal{notPossible};
  if (isOwn) {
    record = emptyLand(land.id);
  } else {
    pickFrom(record, me);
  }
  const int count = isOwn ? land.harvest(world.now()) : gardenFlowers().pickParam(land.flower);
  Value reply{{"field_info", record}, {"get_num", count}};

  Value& garden = ownGarden(world);
  if (isOwn) {
    addInGarden(garden, "gold_seed", 1);
  } else {
    spendInGarden(garden, "steal_times", 1);
  }
  for (const char* sum : {"nectar", "score"})
    addInGarden(garden, sum, count * gardenFlowers().price(land.flower));
  for (const char* counter : {"nectar", "gold_seed", "steal_times"})
    reply.set(counter, garden[counter]);
  countDeed(player, {.name = isOwn ? "garden_harvest" : "garden_pick", .id = land.flower});
  return reply;
}

ANSWER(mid::GARDEN_DUG) {
  Value& land = growingLandIn(ownGarden(world), request["field_id"], world.now());
  land = emptyLand(request["field_id"].toInt());
  return {{"field_info", land}};
}

ANSWER(mid::GARDEN_LOG) { return {{"log_list", ownGarden(world)["log_list"].items()}}; }

ANSWER(mid::GARDEN_RANK) {
  const int64_t start = activityRecord(world, vyn::Activities::Garden)["start_time"].integer();
  const int64_t days = dayOf(world.now()) - dayOf(start) + 1,
                score = ownGarden(world)["score"].integer();
  const int rank = gardenRankOf(score, days);
  Value::List ranking;
  for (int number = 1; number <= gardenNeighbours; ++number) {
    ranking.push_back(neighbour(number).set("score", neighbourScore(number, days)));
  }
  if (rank > 0) ranking.insert(ranking.begin() + rank - 1, asOthersSee(player).set("score", score));
  return {{"rank_info", ranking}, {"self_info", {{"rank", rank}, {"score", score}}}};
}

}  // namespace server
