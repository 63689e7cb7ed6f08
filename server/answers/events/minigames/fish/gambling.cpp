#include <cmath>

#include "base/text/format.h"
#include "game/events/minigames/fish/fights/fish_table.h"
#include "game/events/minigames/fish/fish_misc.h"
#include "game/events/minigames/fish/gambling/gambling_tables.h"
#include "names/Activities.h"
#include "names/ShopType.h"
#include "names/mid.h"
#include "server/answers/activities/activity_rounds.h"
#include "server/answers/events/minigames/fish/league.h"
#include "server/answers/shops/shop.h"
#include "server/belongings.h"
#include "server/mail.h"
#include "server/standings.h"
#include "server/veteran.h"

// Betting on the fights of the Reef League. The player's stakes stand in the event's details; who
// fights and wins, the league knows.
namespace server {
using vyn::Activities;
using vyn::mid;
using vyn::tables::fishMisc;
namespace calendar = vyn::fishCalendar;

namespace {

// -- Pools and odds

// For each cup and stage, the stakes on both sides.
Value noStakes() {
  const Value match = Value::list({0, 0});
  const Value cup(std::vector<Value>(calendar::stages, match));
  return Value(std::vector<Value>(calendar::matches / calendar::stages, cup));
}

const Value& stakesOn(const Value& details, int match) {
  return details["player_info"][calendar::roundOf(match) - 1][calendar::stageOf(match) - 1];
}

calendar::Side sideOf(const League& league, const Value& details, int match, int side,
                      int64_t now) {
  return {league.fish(match, side, now),
          league.pool(match, side, now) + stakesOn(details, match)[side - 1].integer()};
}

// As the player reads them.
double oddsFor(const League& league, const Value& details, int match, int side) {
  const int64_t end = calendar::closes(match) + calendar::untilResult;
  const auto [left, right] = calendar::odds(sideOf(league, details, match, 1, end),
                                            sideOf(league, details, match, 2, end));
  return Value(vyn::format("%.2f", side == 1 ? left : right)).number();
}

// -- What the client is told

// The round that the player takes part in, or has taken part in last.
Value& editFishing(Value& player) { return editRound(player, Activities::FISH); }
const Value& roundOf(const Value& player) { return keptRound(player, Activities::FISH); }
int64_t startOf(const Value& player) { return startOfDay(roundOf(player)["first_day"].integer()); }

template <class Entry>
Value byMatch(Entry entry) {
  Value cups = Value::list();
  for (int match = 1; match <= calendar::matches; ++match) {
    if (calendar::stageOf(match) == 1) cups.add(Value::list());
    cups.edit(cups.size() - 1).add(entry(match));
  }
  return cups;
}

Value baseInfo(const Value& details, World& world) {
  const int64_t start = startOf(world.player), now = world.now() - start;
  const League& league = League::of(start);
  return byMatch([&](int match) {
    Value sides = Value::list();
    for (int side : {1, 2}) {
      const auto [fish, pool] = sideOf(league, details, match, side, now);
      sides.add(fish ? Value{{"fish_id", fish}, {"bet", pool}} : Value::record());
    }
    return sides;
  });
}

ANSWER(mid::ACTIVITY_FISHING_GET_INFO) {
  const Value& details = activityDetails(world, Activities::FISH);
  const Value record = activityRecord(world, Activities::FISH);
  const int64_t start = record["start_time"].integer(), now = world.now() - start;
  const League& league = League::of(start);
  const int match = calendar::current(now).value_or(now <= 0 ? 0 : calendar::matches);
  const Value stage{{"round", calendar::roundOf(match)},
                    {"stage", match ? calendar::stageOf(match) : 0},
                    {"subDay", now / OneDaySec + 1}};
  return {{"start_time", start},
          {"end_time", record["end_time"]},
          {"fish_fight_info",
           {{"base_info", baseInfo(details, world)},
            {"player_info", details["player_info"]},
            {"stage_info", stage},
            {"game_info", byMatch([&](int number) { return league.winner(number, now); })}}}};
}

ANSWER(mid::FISH_FIGHT_BET_INFO) {
  return baseInfo(activityDetails(world, Activities::FISH), world);
}

int matchOf(const Value& request) {
  const int64_t round = request["round"].integer(), stage = request["stage"].integer();
  if (round < 1 || round > 3 || stage < 1 || stage > calendar::stages) throw Refusal{notPossible};
  return calendar::matchOf(static_cast<int>(round), static_cast<int>(stage));
}

ANSWER(mid::FISH_FIGHT_REPORT) {
  activityDetails(world, Activities::FISH);
  const int match = matchOf(request);
  const int64_t start = startOf(player);
  if (!calendar::isResultOut(match, world.now() - start)) return Value::list();
  return Value::list({{{"content", League::of(start).report(match)}}});
}

// -- Betting

ANSWER(mid::FISH_FIGHT_BET) {
  constexpr int64_t maxAtOnce = 1'000'000;
  Value& details = playableDetails(world, Activities::FISH);
  const int match = matchOf(request), side = request["side"].toInt();
  const int64_t start = startOf(player), now = world.now() - start, bet = request["bet"].integer();
  const League& league = League::of(start);
  const bool isDrawn = league.fish(match, 1, now) && league.fish(match, 2, now);
  if (side < 1 || side > 2 || bet < 1 || bet > maxAtOnce) throw Refusal{notPossible};
  if (!isDrawn || !calendar::isBetting(match, now)) throw Refusal{notPossible};
  takeItem(player, fishMisc->silverCoin, bet);
  Value& stake = details.edit("player_info")
                     .edit(static_cast<size_t>(calendar::roundOf(match)) - 1)
                     .edit(static_cast<size_t>(calendar::stageOf(match)) - 1)
                     .edit(static_cast<size_t>(side) - 1);
  stake = stake.integer() + bet;
  details.set("total", details["total"].integer() + bet);
  return baseInfo(details, world);
}

// No request waits for a result, so what was won comes by mail.
void payOut(Value& player, Value& details, const League& league, int match) {
  const Value stakes = stakesOn(details, match);
  const int winner = league.winner(match, INT64_MAX);
  details.set("lose", details["lose"].integer() + stakes[2 - winner].integer());
  const int64_t stake = stakes[winner - 1].integer();
  if (stake == 0) return;
  const double odds = oddsFor(league, details, match, winner);
  const int64_t won = std::llround(std::floor(static_cast<double>(stake) * odds + 1e-6));
  details.set("win", details["win"].integer() + won - stake);
  const std::string fish = vyn::tables::activityFish->name(league.fish(match, winner, INT64_MAX));
  sendMail(player, {.title = vyn::tables::activityFishGamblingOddSche->name(match) + " of the reef",
                    .content = vyn::format(
                        "%s won! At odds of %.2f, your %'d silver coin(s) became %'d gold coin(s).",
                        fish, odds, stake, won),
                    .items = {{fishMisc->goldCoin, won}},
                    .sender = "The Reef League"});
}

void settle(Value& player, Value& details, int64_t now) {
  const int64_t start = startOf(player);
  for (int match = details["settled"].toInt() + 1; match <= calendar::matches; ++match) {
    if (!calendar::isResultOut(match, now - start)) return;
    payOut(player, details, League::of(start), match);
    details.set("settled", match);
  }
}

const Registered<ServedActivity> gambling{
    {.id = Activities::FISH,
     .begin = [](const Value&, World&) -> Value {
       return {{"player_info", noStakes()}, {"total", 0}, {"win", 0}, {"lose", 0}, {"settled", 0}};
     },
     .tell =
         [](Value& details, const Value&, World&) {
           for (const char* own : {"player_info", "total", "win", "lose", "settled", "told"})
             details.remove(own);
         },
     .end =
         [](const Value& details, Value& player) {
           Value last = details;
           settle(player, last, INT64_MAX);
         }}};

const AsTimePasses decide{[](Value& player, int64_t now) {
  const Value& round = roundOf(player);
  if (!round["details"].has("settled") || round["is_over"]) return;
  Value details = round["details"];
  settle(player, details, now);
  if (details != round["details"]) editFishing(player).set("details", details);
}};

// All players are notified of a result as soon as it is out.
const Registered<EachSecond> news{{[](Value& player, World& world) {
  const Value& details = roundOf(player)["details"];
  const int match = details["settled"].toInt();
  if (match == 0 || match == details["told"].toInt()) return;
  editFishing(player).edit("details").set("told", match);
  constexpr int64_t stale = 60;
  if (world.now() - startOf(player) > calendar::closes(match) + calendar::untilResult + stale)
    return;
  const Value news{{"activity_id", Activities::FISH}, {"stage", calendar::stageOf(match)}};
  world.push(player["region"].toInt(), mid::ACTIVITY_BROADCAST, {{"msg", news}});
}}};

// -- Coins, ranks and the shop

ANSWER(mid::FISH_FIGHT_BUY) {
  constexpr int64_t maxAtOnce = 100'000;
  playableDetails(world, Activities::FISH);
  const int64_t count = request["num"].integer();
  if (count < 1 || count > maxAtOnce) throw Refusal{notPossible};
  requireRoom(player, {{fishMisc->silverCoin, count}});
  pay(player, "crystal", count * fishMisc->crystalToCoin);
  grant(player, {{fishMisc->silverCoin, count}});
  return {};
}

ANSWER(mid::FISH_FIGHT_EXCHANGE) {
  playableDetails(world, Activities::FISH);
  const Value& pledge = request["items"][0];
  const int item = pledge["table_id"].toInt();
  const int64_t count = pledge["num"].integer();
  const int each = vyn::tables::activityFishGamblingPledge->coinNumByItem(item);
  if (each == 0 || count < 1 || request["items"].size() != 1) throw Refusal{notPossible};
  requireRoom(player, {{fishMisc->silverCoin, count * each}});
  takeItem(player, item, count);
  grant(player, {{fishMisc->silverCoin, count * each}});
  return {};
}

ANSWER(mid::FISH_FIGHT_RANK) {
  const Value& details = activityDetails(world, Activities::FISH);
  const int64_t start = startOf(player);
  Value reply{{"my_rank", Value::record()}};
  for (const auto& [kind, best] : {std::pair("total", 4500), {"win", 4200}, {"lose", 2100}}) {
    const Standings others{
        .seed = start + best,
        .best = best,
        .middle = best / 5,
        .grown = elapsedFraction(start, start + calendar::closes(21), world.now())};
    const int64_t own = details[kind].integer();
    reply.edit("my_rank").set(kind, {{"score", own}, {"rank", others.rank(own)}});
    Value& list = reply.edit(std::string(kind) + "_rank_list");
    for (const Value& one : others.list(player, own)) {
      list.add({{"rank", one["rank"]}, {"bet", one["score"]}, {"player_info", one}});
    }
  }
  return reply;
}

// It is open as long as its league.
const Registered<ShopGate> shop{{vyn::ShopType::FISH_GAMBLING, [](const Value& player, int64_t) {
                                   const Value& round = roundOf(player);
                                   return !round.isNothing() && !round["is_over"];
                                 }}};

VETERAN(bettor, Belongings) {
  grant(player, {{fishMisc->silverCoin, 500}, {fishMisc->goldCoin, 800}});
}

// The first cup is over, and the player has bet on its first heat.
PREPARATION(fights_decided) {
  Value& details = activityDetails(world, Activities::FISH);
  details.edit("player_info").edit(size_t{0}).edit(size_t{0}) = Value::list({30, 10});
  details.set("total", 40);
  world.moveClock(2 * OneDaySec + 12 * 3600);
}

}  // namespace
}  // namespace server
