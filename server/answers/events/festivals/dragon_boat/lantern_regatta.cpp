// The lantern regatta. Each rival has a best time, rowed on one of the days, and is slower on the
// others or rests; so the board of the whole event and those of its days agree.

#include <algorithm>
#include <cmath>
#include <set>

#include "base/tables/hero.h"
#include "base/tables/misc.h"
#include "base/text/text.h"
#include "game/events/festivals/dragon_boat/common/boat_tables.h"
#include "game/events/festivals/dragon_boat/common/rowers.h"
#include "game/events/festivals/dragon_boat/first/boat_race.h"
#include "game/state/hero/hero.h"
#include "names/Activities.h"
#include "names/mid.h"
#include "server/answers/activities/activity_rounds.h"
#include "server/belongings.h"
#include "server/bought_tries.h"
#include "server/mail.h"
#include "server/standings.h"

namespace server {
namespace {

using vyn::BoatRace;
using vyn::mid;

constexpr int days = 7, wholeEvent = 0;
constexpr int noMoreRaces = 77'501;  // today
const BoughtTries boughtRaces{"bought"};
constexpr size_t shown = 20;  // of each board

int64_t regattaNumber(std::string_view key) { return vyn::tables::misc->getValue(key).integer(); }
int64_t freeRaces() { return regattaNumber("dragonboat_free_times"); }

// -- Who rowed how fast. Times are in hundredths of a second.

Value crewOf(const Value& rival) {
  std::vector<int> heroes{rival["avatar_id"].toInt()};
  for (int hero : vyn::tables::hero->getWholeHeroes()) heroes.push_back(hero);
  std::erase_if(heroes, [](int hero) { return !vyn::mayRow(hero); });
  const size_t seats = std::min(vyn::lanternSeats, std::set(heroes.begin(), heroes.end()).size());
  Value crew = Value::list();
  std::vector<int> members;
  for (uint64_t seat = 0; members.size() < seats; ++seat) {
    const uint64_t lot =
        seat == 0 ? 0 : mixed(static_cast<uint64_t>(rival["player_id"].integer()), seat);
    const int hero = heroes[lot % heroes.size()];
    if (isInTable(members, hero)) continue;
    members.push_back(hero);
    crew.add({{"table_id", hero}, {"is_skin_on", 0}, {"skin_id", 0}});
  }
  return crew;
}

int boatFor(int64_t time) { return time < 2600 ? 4 : time < 3000 ? 3 : time < 3500 ? 2 : 1; }

class Regatta {
 public:
  Regatta(int64_t firstDay, int today)
      : season_(static_cast<uint64_t>(firstDay)),
        today_(std::clamp(today, 1, days)),
        rivals_(Standings{.seed = firstDay, .best = 2350, .middle = 4600, .field = "time"}.list(
            {}, 0, 100)) {}

  // The rivals of a day or the whole event so far, the fastest first; the player among them, when
  // there is an entry.
  std::vector<Value> board(int day, const Value& own = {}) const {
    std::vector<Value> entries;
    if (day > today_) return entries;
    for (const Value& rival : rivals_) {
      const int64_t time = day == wholeEvent ? bestOf(rival) : timeOn(rival, day);
      if (time > 0) entries.push_back(Value(rival).set("time", time));
    }
    if (own) entries.push_back(own);
    std::ranges::stable_sort(entries, {}, [](const Value& one) { return one["time"].integer(); });
    for (size_t i = 0; i < entries.size(); ++i) entries[i].set("rank", i + 1);
    return entries;
  }
  int rank(int day, int64_t time) const {
    if (time <= 0) return 0;
    const std::vector<Value> entries = board(day);
    return 1 + static_cast<int>(std::ranges::count_if(
                   entries, [time](const Value& one) { return one["time"].integer() <= time; }));
  }

 private:
  int64_t timeOn(const Value& rival, int day) const {
    const auto id = static_cast<uint64_t>(rival["player_id"].integer());
    const int64_t best = rival["time"].integer();
    if (day == 1 + static_cast<int>(mixed(season_, id) % days)) return best;
    const auto form = static_cast<int64_t>(mixed(season_ + static_cast<uint64_t>(day), id) % 1000);
    return form < 250 ? 0 : best * (1030 + form / 4) / 1000;
  }
  int64_t bestOf(const Value& rival) const {
    int64_t best = 0;
    for (int day = 1; day <= today_; ++day) {
      const int64_t time = timeOn(rival, day);
      if (time > 0 && (best == 0 || time < best)) best = time;
    }
    return best;
  }

  const uint64_t season_;
  const int today_;
  const Value rivals_;
};

// -- What the player has rowed: the best of each day, as {time, boat_id, partners}

Value ownBest(const Value& details, int day) {
  if (day != wholeEvent) return details["best"][std::to_string(day)];
  Value best;
  for (const auto& [key, one] : details["best"].fields()) {
    if (!best || one["time"].integer() < best["time"].integer()) best = one;
  }
  return best;
}

int dayOfRegatta(const Value& details, World& world) {
  return static_cast<int>(dayOf(world.now()) - details["first_day"].integer()) + 1;
}

Regatta regattaOf(Value& details, World& world) {
  if (!details.has("first_day")) {
    const Value record = activityRecord(world, vyn::Activities::DragonBoat);
    details.set("first_day", dayOf(record["start_time"].integer()));
  }
  return {details["first_day"].integer(), dayOfRegatta(details, world)};
}

// As the client knows it.
Value entryOf(const Value& rowed) {
  Value entry = rowed;
  entry.remove("time");
  const int64_t time = rowed["time"].integer();
  entry.set("cost_time", static_cast<double>(time) / 100);
  if (!entry.has("boat_id")) entry.set("boat_id", boatFor(time)).set("partners", crewOf(rowed));
  return entry;
}

Value boardsOf(const Regatta& regatta, const Value& details, const Value& player) {
  Value ranks = Value::record(), around = Value::record();
  const Value who = asOthersSee(player);
  for (int day = wholeEvent; day <= days; ++day) {
    Value own = ownBest(details, day);
    if (own) {
      for (const auto& [field, value] : who.fields()) own.set(field, value);
    }
    const std::vector<Value> entries = regatta.board(day, own);
    const auto place = std::ranges::find(entries, player["player_id"],
                                         [](const Value& one) { return one["player_id"]; });
    const auto ownIndex = static_cast<size_t>(place - entries.begin());
    Value top = Value::list(), near = Value::list();
    for (size_t i = 0; i < entries.size(); ++i) {
      const bool isNear = own && i + 5 >= ownIndex && i <= ownIndex + 5;
      if (i >= shown && !isNear) continue;
      const Value entry = entryOf(entries[i]);
      if (i < shown) top.add(entry);
      if (isNear) near.add(entry);
    }
    const std::string key = std::to_string(day == wholeEvent ? -1 : day);
    ranks.set(key, {{"rank_list", top}, {"self_rank", own ? ownIndex + 1 : 0}});
    around.set(key, near);
  }
  return {{"rank", ranks}, {"self_rank", around}};
}

// -- Days and prizes

Value beginRegatta(const Value&, World&) {
  return {
      {"times", freeRaces()}, {"daily_buy_times", 0}, {"boat_id", 1}, {"best", Value::record()}};
}

// The player who leads a day's board when the day is over gets the champion's gift.
void crownChampions(Value& details, Value& player, int today) {
  for (int day = 1; day < today && day <= days; ++day) {
    const std::string key = std::to_string(day);
    const Value best = details["best"][key];
    if (!best || best["is_over"]) continue;
    details.edit("best").edit(key).set("is_over", true);
    const Regatta regatta(details["first_day"].integer(), day);
    if (regatta.rank(day, best["time"].integer()) != 1) continue;
    mailGift(player, "Lantern Regatta", "Nobody was faster that day.", vyn::championGift);
  }
}

void endRegatta(const Value& kept, Value& player) {
  Value details = kept;
  crownChampions(details, player, days + 1);
  refundTries(boughtRaces, details, player, vyn::Activities::DragonBoat);
  const Value best = ownBest(details, wholeEvent);
  if (!best) return;
  const Regatta regatta(details["first_day"].integer(), days);
  const int rank = regatta.rank(wholeEvent, best["time"].integer());
  const auto& prizes = *vyn::tables::activityDragonReward;
  const int tier = prizes.bands.getID(rank);
  if (tier == 0) return;
  Mail prize{.title = "Lantern Regatta"};
  prize.add(giftsOf(prizes.item(tier), prizes.itemNum(tier)));
  sendRankPrize(player, "event", rank, prize);
}

const Registered<ServedActivity> lanternRegatta{
    {.id = vyn::Activities::DragonBoat,
     .begin = beginRegatta,
     .newDay =
         [](Value& details, const Value&, World& world) {
           details.set("times", boughtRaces.left(details, freeRaces())).set("daily_buy_times", 0);
           crownChampions(details, world.player, dayOfRegatta(details, world));
         },
     .tell = [](Value& details, const Value&, World&) { boughtRaces.clear(details); },
     .run = "race",
     .end = endRegatta}};

// -- Races

ANSWER(mid::DRAGON_BOAT_LOAD_INFO) {
  Value& details = activityDetails(world, vyn::Activities::DragonBoat);
  Value reply = boardsOf(regattaOf(details, world), details, player);
  for (const char* field : {"times", "daily_buy_times", "boat_id"})
    reply.set(field, details[field]);
  return reply;
}

ANSWER(mid::DRAGON_BOAT_BUY_TIMES) {
  Value& details = playableDetails(world, vyn::Activities::DragonBoat);
  if (details["daily_buy_times"].integer() >= freeRaces()) throw Refusal{noMoreRaces};
  const int price = vyn::tables::misc->dragonBoatBuyTimesCost;
  buyTries(boughtRaces, details, player, 1, price);
  for (const char* count : {"times", "daily_buy_times"}) {
    details.set(count, details[count].integer() + 1);
  }
  return {{"times", details["times"]}, {"daily_buy_times", details["daily_buy_times"]}};
}

// One who is faster than the player will probably be, one about as fast, and one slower.
Value rivalsFor(const Regatta& regatta, const Value& details, int boat) {
  constexpr double usual[] = {42, 32, 29, 24};
  const Value best = ownBest(details, wholeEvent);
  const bool isKnown = best && best["boat_id"].toInt() == boat;
  const double expected = isKnown ? best["time"].number() : 100 * usual[boat - 1];
  std::vector<Value> others = regatta.board(wholeEvent);
  Value rivals = Value::list();
  for (double pace : {0.85, 0.98, 1.2}) {
    const auto nearest = std::ranges::min_element(others, {}, [&](const Value& one) {
      return std::abs(one["time"].number() - pace * expected);
    });
    rivals.add(entryOf(*nearest));
    others.erase(nearest);
  }
  return rivals;
}

ANSWER(mid::DRAGON_BOAT_START) {
  Value& details = playableDetails(world, vyn::Activities::DragonBoat);
  const int boat = request["boat_id"].toInt();
  const int64_t times = details["times"].integer() - 1;
  if (times < 0 || boat < 1 || boat > vyn::ActivityDragonBoatTable::boats) {
    throw Refusal{notPossible};
  }
  pay(player, "crystal", vyn::tables::activityDragonBoat->crystal(boat));
  const Value rivals = rivalsFor(regattaOf(details, world), details, boat);
  useTries(boughtRaces, details, player, times + 1 - boughtRaces.count(details));
  details.set("times", times)
      .set("boat_id", boat)
      .set("race", {{"boat_id", boat}, {"start", world.now()}, {"match_players", rivals}});
  return {{"times", times}, {"match_players", rivals}};
}

Value crewOf(Value& player, const std::string& ids) {
  Value crew = Value::list();
  for (int64_t id : vyn::splitToNumber<int64_t>(ids, '|')) {
    const Value& hero = heroOf(player, id);
    const int kind = hero["table_id"].toInt(), look = vyn::Hero::from(hero)->getModelID();
    if (!vyn::mayRow(kind) || crew.size() == vyn::lanternSeats) throw Refusal{notPossible};
    const bool isUsual = look == vyn::tables::hero->modelID(kind);
    crew.add({{"table_id", kind}, {"is_skin_on", isUsual ? 0 : 1}, {"skin_id", look}});
  }
  return crew;
}

// The better the place that a race would have in the ranking, the better what it brings.
Value raceAwards(Value& player, int rank) {
  const std::vector<int> gifts = vyn::tables::misc->getValue("dragonboat_race_gifts").integers();
  return grantGift(player, gifts.at(rank <= 10 ? 0 : rank <= 50 ? 1 : 2));
}

ANSWER(mid::DRAGON_BOAT_END_BOAT) {
  Value& details = detailsForGameEnd(world, vyn::Activities::DragonBoat);
  const Regatta regatta = regattaOf(details, world);
  const double seconds = request["cost_time"].number();
  if (seconds < 0) {  // given up, perhaps one of an earlier round
    details.remove("race");
    return {{"rank_info", boardsOf(regatta, details, player)}};
  }
  const Value race = details["race"];
  const int boat = request["boat_id"].toInt();
  if (!race || race["boat_id"].toInt() != boat) throw Refusal{notPossible};
  const int64_t passed = world.now() - race["start"].integer();
  const int64_t time = std::llround(seconds * 100);
  constexpr int slowest = BoatRace::maxSteps / BoatRace::stepsPerSecond;
  if (time < BoatRace::fewestSeconds * 100 || time > slowest * 100 || time > (passed + 1) * 100) {
    throw Refusal{notPossible};
  }
  const Value crew = crewOf(player, request["partners"].text());
  details.remove("race");

  const int64_t before = ownBest(details, wholeEvent)["time"].integer();
  const int rank = regatta.rank(wholeEvent, time);
  const std::string today = std::to_string(std::min(dayOfRegatta(details, world), days));
  const Value& best = details["best"][today];
  if (!best || time < best["time"].integer()) {
    details.edit("best").set(today, {{"time", time}, {"boat_id", boat}, {"partners", crew}});
  }
  const std::vector<Value> others = regatta.board(wholeEvent);
  const Value ahead = rank > 1 ? others[static_cast<size_t>(rank - 2)]["time"] : Value(0);
  return {{"award", {{"awards", raceAwards(player, rank)}}},
          {"current_rank", rank},
          {"pre_cost_time", ahead.number() / 100},
          {"last_rank", regatta.rank(wholeEvent, before)},
          {"rank_info", boardsOf(regatta, details, player)}};
}

}  // namespace
}  // namespace server
