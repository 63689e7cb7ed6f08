#include "base/data/lists.h"
#include "base/tables/misc.h"
#include "engine/core/random.h"
#include "game/activities/centre/activity_fields.h"
#include "game/events/festivals/new_term/new_term_tables.h"
#include "names/Activities.h"
#include "names/NoticeType.h"
#include "names/mid.h"
#include "server/answers/activities/prize_announcer.h"
#include "server/answers/activities/rank_gift.h"
#include "server/answers/activities/ranked.h"
#include "server/answers/social/friends.h"
#include "server/belongings.h"
#include "server/veteran.h"

// First Bell of Term. Besides what the client knows (see its NewTermsModel) the details keep two
// logs, the newest first: `made`, what the player has made, and `received`, who has given what.
namespace server {
namespace {

using vyn::Activities, vyn::mid;

const vyn::NewTermGiftTable& presents() { return *vyn::tables::newTermGift; }
constexpr size_t longestLog = 30;

void log(Value& details, const char* list, Value entry) {
  Value::List entries = details[list].items();
  entries.insert(entries.begin(), std::move(entry));
  entries.resize(std::min(entries.size(), longestLog));
  details.set(list, entries);
}

void collect(Value& details, int item) {
  vyn::setField(details, "collection_items." + std::to_string(item), 1);
}

int anyPresent(uint64_t chance) {
  return vyn::inTurn(presents().giftIDs(), static_cast<int64_t>(chance));
}

// The player doesn't keep a present that others give: it only brings charm.
void receive(Value& details, const Value& from, int count, int64_t now) {
  const int item = anyPresent(static_cast<uint64_t>(engine::dice().whole(0, 999)));
  vyn::addToField(details, "base_info.charm", count * int64_t{presents().charm(item)});
  collect(details, item);
  log(details, "received",
      {{"player_id", from}, {"item_id", item}, {"item_num", count}, {"time", now}});
}

constexpr const char* present = "term_present";

void receivePlanned(Value& details, const Value& plan) {
  receive(details, plan["player_id"], plan["count"].toInt(), plan["due"].integer());
}

const Registered<ScheduledAction> givesBack{
    {present, [](Value&, World& world, const Value& plan) {
       receivePlanned(detailsForGameEnd(world, Activities::NewTerms), plan);
       // Makes the client reload its activities, and so show the new charm.
       world.pushNotice(vyn::NoticeType::LEVEL_CHARGE_REDMARK);
     }}};

// -- The round. Each morning somebody thinks of the player.

Standings friendliest(const Value& player, int64_t now, const std::string& field) {
  if (field == "connection") {
    return inRound(Activities::NewTerms, player, now,
                   {.best = 1100, .middle = 300, .field = "connection"});
  }
  Standings ranking =
      inRound(Activities::NewTerms, player, now, {.best = 800, .middle = 170, .field = "charm"});
  ranking.seed += 50'000;  // others than in the ranking by ties
  return ranking;
}

void payRank(const Value& details, Value& player, const char* field) {
  constexpr int lastPaid = 30, prize = 90'184'141;
  const int rank =
      friendliest(player, atEndOfRound, field).rank(details["base_info"][field].integer());
  if (rank > 0 && rank <= lastPaid) mailGiftForRank(player, "First Bell of Term", rank, prize);
}

const Registered<ServedActivity> term{
    {.id = Activities::NewTerms,
     .newDay =
         [](Value& details, const Value&, World& world) {
           const int who = engine::dice().whole(0, knownNeighbours - 1);
           receive(details, neighbour(who)["player_id"], 1, world.now());
         },
     .tell =
         [](Value& details, const Value&, World&) {
           for (const char* kept : {"made", "received"}) details.remove(kept);
         },
     // What was still on its way counts, too.
     .playOut =
         [](Value& details, Value& player) {
           const Value plans = player["plans"];
           for (const Value& plan : plans) {
             if (plan["errand"].view() != present) continue;
             receivePlanned(details, plan);
             removeFrom(player.edit("plans"), plan);
           }
         },
     .end =
         [](const Value& details, Value& player) {
           payRank(details, player, "connection");
           payRank(details, player, "charm");
         }}};

Value newsOf(const Value& from, const Value& to, int item, int count) {
  return {{"from_player_name", from["player_name"]},
          {"from_player_id", from["player_id"]},
          {"to_player_name", to["player_name"]},
          {"to_player_id", to["player_id"]},
          {"item_id", item},
          {"item_num", count}};
}

int grandPresent(int64_t chance) { return vyn::inTurn(vyn::tables::misc->newTermAnime, chance); }

const Registered<PrizeAnnouncer> grandPresents{
    {.activity = Activities::NewTerms,
     .prize = [](const Crowd::Deed& luck) -> Value {
       const Value to = neighbour(luck.number(0, knownNeighbours - 1));
       if (to["player_id"] == luck.person()["player_id"]) return {};
       return newsOf(luck.person(), to, grandPresent(luck.number(0, 999, 1)), luck.number(1, 3, 2));
     },
     .perHour = 1}};

int64_t countIn(const Value& request) {
  const int64_t count = request["num"].integer();
  if (count < 1 || count > 9999) throw Refusal{notPossible};
  return count;
}

Value rankingBy(World& world, const char* field) {
  const int64_t own = activityDetails(world, Activities::NewTerms)["base_info"][field].integer();
  const Standings ranking = friendliest(world.player, world.now(), field);
  return {{"rank_list", ranking.list(world.player, own)}, {"self_rank", ranking.rank(own)}};
}

// The people that the entries are about, each with the fields of the entry.
Value withPersons(const Value& player, const Value& entries, int64_t now) {
  Value people = Value::list();
  for (const Value& entry : entries) {
    Value person = personOf(player, entry["player_id"], now);
    for (const auto& [name, value] : entry.fields()) person.set(name, value);
    people.add(person);
  }
  return people;
}

}  // namespace

// One gift in ten turns out double.
ANSWER(mid::NEW_TERMS_MAKE_GIFT) {
  const int recipe = request["id"].toInt();
  const int64_t count = countIn(request);
  playableDetails(world, Activities::NewTerms);
  if (!vyn::tables::newTermMake->has(recipe)) throw Refusal{notPossible};
  requireRoom(player, {{recipe, count}});
  for (int item : vyn::tables::newTermMake->combination(recipe)) takeItem(player, item, count);
  int64_t made = count;
  for (int64_t i = 0; i < count; ++i) made += engine::dice().real() < 0.1;
  const Value awards = grant(player, {{recipe, made}});
  Value& details = playableDetails(world, Activities::NewTerms);
  collect(details, recipe);
  const Value entry{{"item_id", recipe}, {"item_num", made}, {"time", world.now()}};
  log(details, "made", entry);
  return {{"awards", awards}, {"logs", Value::list({entry})}};
}

ANSWER(mid::NEW_TERMS_SEND_ITEM) {
  const int item = request["item_id"].toInt();
  const int64_t count = countIn(request);
  playableDetails(world, Activities::NewTerms);
  if (!presents().has(item)) throw Refusal{notPossible};
  const Value person = personOf(player, request["player_id"], world.now());
  takeItem(player, item, count);
  Value& details = playableDetails(world, Activities::NewTerms);
  vyn::addToField(details, "base_info.connection", count * presents().connection(item));
  const Value connection = details["base_info"]["connection"];

  // As many come back, so it makes no difference whether they are given one by one.
  plan(player, present, world.now() + engine::dice().whole(5, 90) * 60,
       {{"player_id", person["player_id"]}, {"count", count}});
  if (isInTable(vyn::tables::misc->newTermAnime, item)) {
    announcePrize(world, Activities::NewTerms, player,
                  newsOf(player, person, item, static_cast<int>(count)));
  }
  return {{"connection", connection}};
}

ANSWER(mid::NEW_TERMS_GET_CONNECTION_GIFT) {
  return {{"awards", claimStep(world, Activities::NewTerms, request["id"].toInt())}};
}

ANSWER(mid::NEW_TERMS_GET_CHARM_RANK) { return rankingBy(world, "charm"); }
ANSWER(mid::NEW_TERMS_GET_CONNECTION_RANK) { return rankingBy(world, "connection"); }

ANSWER(mid::NEW_TERMS_GET_RECOMMEND_LIST) {
  activityDetails(world, Activities::NewTerms);
  std::vector<Value> ids;
  for (int number = 0; number < knownNeighbours; ++number) {
    ids.push_back(neighbour(number)["player_id"]);
  }
  return {{"list", peopleOf(player, engine::dice().draw(ids, 12), world.now())}};
}

ANSWER(mid::NEW_TERMS_GET_RECEIVE_LOGS) {
  const Value received = activityDetails(world, Activities::NewTerms)["received"];
  return {{"logs", withPersons(player, received, world.now())}};
}

// The player's own work among that of the region.
ANSWER(mid::NEW_TERMS_GET_MAKE_LOGS) {
  const Crowd others{.seed = Activities::NewTerms + 1, .perHour = 6};
  std::vector<Value> logs;
  for (const Crowd::Deed& made : others.latest(world.now() - OneDaySec, world.now(), 20)) {
    logs.push_back(made.person()
                       .set("item_id", anyPresent(made.chance))
                       .set("item_num", made.number(1, 5, 1))
                       .set("time", made.time));
  }
  for (const Value& made : activityDetails(world, Activities::NewTerms)["made"]) {
    Value own = asOthersSee(player);
    for (const auto& [name, value] : made.fields()) own.set(name, value);
    logs.push_back(own);
  }
  std::ranges::stable_sort(logs, std::greater(),
                           [](const Value& entry) { return entry["time"].integer(); });
  return {{"logs", logs}};
}

// "given new_term 120": this many ties, with presents and materials at hand.
PREPARATION(new_term) {
  Value& details = playableDetails(world, Activities::NewTerms);
  details.edit("base_info").set("connection", words[0]).set("charm", 60);
  for (int item : {50184111, 50184113, 50184114}) {
    collect(details, item);
    grant(player, {{item, 3}});
  }
  for (int item : vyn::tables::misc->newTermMaterials) grant(player, {{item, 12}});
  receive(playableDetails(world, Activities::NewTerms), neighbour(4)["player_id"], 2, world.now());
}

}  // namespace server
