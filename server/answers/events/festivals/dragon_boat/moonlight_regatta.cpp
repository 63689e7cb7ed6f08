// The regatta by moonlight. A race begins with tickets and ends, once, with what it has found.

#include <algorithm>

#include "base/tables/hero.h"
#include "base/tables/misc.h"
#include "base/text/text.h"
#include "game/activities/centre/activities_table.h"
#include "game/activities/centre/event_calendar_table.h"
#include "game/events/festivals/dragon_boat/common/boat_tables.h"
#include "game/events/festivals/dragon_boat/common/rowers.h"
#include "game/events/festivals/dragon_boat/later/moonlight_race.h"
#include "names/Activities.h"
#include "names/mid.h"
#include "server/answers/activities/activity_rounds.h"
#include "server/belongings.h"
#include "server/mail.h"
#include "server/standings.h"

namespace server {
namespace {

using vyn::mid;
namespace tables = vyn::tables;

constexpr int regatta = vyn::Activities::DragonBoat2017;
constexpr int secondsOfTrial = vyn::MoonlightRace::trialSteps / vyn::MoonlightRace::stepsPerSecond;

int ticket() { return tables::misc->activityDragonBoatTicket; }
int pearl() { return tables::misc->activityDragonBoatReward; }

int kindOf(const Value& hero) {
  const int id = hero["table_id"].toInt(), before = tables::hero->beforeAwaken(id);
  return before > 0 ? before : id;
}

// -- Days and prizes

Value beginByMoonlight(const Value&, World& world) {
  return {{"base_info", {{"formation", Value::list()}}},
          {"buy_limit_info", Value::record()},
          {"season", dayOf(world.now())},
          {"pearls", 0}};
}

void tellTickets(Value& details, const Value& player, World&) {
  int64_t daily = 0;
  for (const Gift& part : unwrapGift(player, tables::activities->dailyGift(regatta))) {
    if (part.item == ticket()) daily = part.count;
  }
  details.edit("base_info")
      .set("left_times", itemCount(player, ticket()))
      .set("daily_ticket_num", daily);
  for (const char* kept : {"season", "pearls"}) details.remove(kept);
}

// A player who comes every day finds about a hundred pearls.
Standings standingsOf(const Value& details, double grown) {
  return {.seed = details["season"].integer(),
          .best = 250,
          .middle = 90,
          .grown = grown,
          .field = "zongzi_num"};
}

void endByMoonlight(const Value& details, Value& player) {
  const int rank = standingsOf(details, 1).rank(details["pearls"].integer());
  const auto& prizes = *tables::activityDragonshipReward;
  for (int tier = 1; tier <= prizes.RewardCount(); ++tier) {
    if (rank < prizes.range(tier).front() || rank > prizes.range(tier).back()) continue;
    Mail prize{.title = "Moonlight Regatta"};
    prize.add(giftsOf(prizes.item(tier), prizes.itemNum(tier)));
    return sendRankPrize(player, "event", rank, prize);
  }
}

// -- Races

// One of the crew finds more, the more stars it has.
int64_t luckOf(const Value& crew, const Value& player) {
  for (const Value& hero : player["heros"]) {
    const bool rows = isInTable(crew.items(), hero["partner_id"]);
    if (rows && kindOf(hero) == vyn::luckyRower) return hero["star"].integer();
  }
  return 0;
}

// Each ticket brings a pearl, and one more for each trial that was passed.
Value finishRace(const Value& request, Value& player, World& world) {
  Value& details = detailsForGameEnd(world, regatta);
  const Value race = details["race"];
  const int64_t passed = request["award_id"].integer();
  const auto trials = static_cast<int64_t>(tables::misc->dragonboat2Wave);
  const bool isTooSoon = world.now() - race["start"].integer() < passed * secondsOfTrial;
  if (!race || isTooSoon || passed < 0 || passed > trials) throw Refusal{notPossible};
  details.remove("race");

  const int64_t tickets = race["tickets"].integer();
  std::vector<Gift> found{
      {pearl(), tickets * (1 + passed) + luckOf(details["base_info"]["formation"], player)}};
  if (const int gift = tables::activityDragonship2->gift(race["boat_id"].toInt())) {
    for (const Gift& part : unwrapGift(player, gift)) {
      found.push_back({part.item, part.count * tickets});
    }
  }
  int64_t pearls = details["pearls"].integer();
  for (const Gift& part : found) pearls += part.item == pearl() ? part.count : 0;
  details.set("pearls", pearls);
  return {{"awards", grant(player, found)}};
}

const Registered<ServedActivity> moonlightRegatta{{.id = regatta,
                                                   .begin = beginByMoonlight,
                                                   .tell = tellTickets,
                                                   .run = "race",
                                                   .claim = finishRace,
                                                   .claimsLate = true,
                                                   .end = endByMoonlight}};

ANSWER(mid::SAVA_BOAT2017_FORMATION) {
  Value& details = activityDetails(world, regatta);
  const auto crew = vyn::splitToNumber<int64_t>(request["formation"].text(), '|');
  if (crew.empty() || crew.size() > vyn::moonlightSeats) throw Refusal{notPossible};
  std::vector<int> kinds;
  for (int64_t hero : crew) {
    const int kind = kindOf(heroOf(player, hero));
    if (isInTable(kinds, kind) || !vyn::mayRow(kind)) throw Refusal{notPossible};
    kinds.push_back(kind);
  }
  details.edit("base_info").set("formation", Value(Value::List(crew.begin(), crew.end())));
  return {};
}

ANSWER(mid::START_BOAT2017_FIGHT) {
  Value& details = playableDetails(world, regatta);
  const int boat = request["boat_id"].toInt();
  const int64_t tickets = request["ticket_num"].integer();
  const auto& boats = *tables::activityDragonship2;
  if (tickets < 1 || boat < 1 || boat > boats.getBoatNums()) throw Refusal{notPossible};
  takeItem(player, ticket(), tickets);
  pay(player, "crystal", boats.crystal(boat) * tickets);
  details.set("race", {{"boat_id", boat}, {"tickets", tickets}, {"start", world.now()}});
  return activityRecord(world, regatta)["details"]["base_info"];
}

// -- Pearls

ANSWER(mid::DRAGON_BOAT2017_RANK) {
  const Value record = activityRecord(world, regatta);
  const Value details = activityDetails(world, regatta);
  const int64_t lastRace =
      tables::eventCalendar->closingTime(regatta, record["end_time"].integer());
  const Standings standings =
      standingsOf(details, elapsedFraction(record["start_time"].integer(), lastRace, world.now()));
  const int64_t pearls = details["pearls"].integer();
  Value ranks = Value::list();
  for (const Value& entry : standings.list(player, pearls)) {
    ranks.add({{"player_info", entry}, {"zongzi_num", entry["zongzi_num"]}});
  }
  return {{"rank_list", ranks},
          {"self_rank", {{"rank", standings.rank(pearls)}, {"zongzi_num", pearls}}}};
}

bool isForSale(int row, const Value& player) {
  const auto& shop = *tables::activityDragonshipShop;
  if (row != shop.fansRow) return shop.has(row);
  return std::ranges::any_of(player["heros"].items(), [&shop](const Value& hero) {
    return kindOf(hero) == shop.fansHero && hero["star"].toInt() >= shop.fansStars;
  });
}

ANSWER(mid::DRAGON_BOAT2017_EXCHANGE) {
  Value& details = activityDetails(world, regatta);
  const int row = request["id"].toInt();
  const auto& shop = *tables::activityDragonshipShop;
  const std::string key = std::to_string(row);
  const int bought = details["buy_limit_info"][key].toInt(), limit = shop.buyLimit(row);
  if (!isForSale(row, player) || (limit > 0 && bought >= limit)) throw Refusal{notPossible};
  requireRoom(player, {{shop.itemId(row), shop.itemNum(row)}});
  takeItem(player, pearl(), shop.cost(row));
  details.edit("buy_limit_info").set(key, bought + 1);
  return detailsNow(world, regatta, {"buy_limit_info"})
      .set("awards", Value::list({grantReward(player, {shop.itemId(row), shop.itemNum(row)})}));
}

}  // namespace
}  // namespace server
