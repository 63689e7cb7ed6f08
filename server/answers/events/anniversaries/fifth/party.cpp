#include "game/events/anniversaries/fifth/party/party_tables.h"

#include "base/data/lists.h"
#include "base/text/text.h"
#include "engine/core/random.h"
#include "game/arenas/champions/league_tables.h"
#include "names/mid.h"
#include "server/answers/activities/prize_announcer.h"
#include "server/answers/activities/rank_gift.h"
#include "server/answers/events/anniversaries/fifth/feast.h"
#include "server/answers/social/chat.h"
#include "server/answers/social/friends.h"
#include "server/belongings.h"
#include "server/veteran.h"

// The party of A Hundred Presents. The details keep what the player has done as `party_info`:
// send_point, given (to whom, when and how much), had and is_award with a flag for each row. What
// the others give follows from the time.
namespace server {
namespace {

using vyn::mid;
namespace party = vyn::party;
namespace tables = vyn::tables;

constexpr int pointsHaveChanged = 77'201;

const vyn::FifthAnniPartyGiftTable& presents() { return *tables::fifthAnniPartyGift; }

// The feast brings all servers together.
Value guest(const Value& id) {
  const int64_t region = id.integer() / idsInRegion;
  const Value person = otherWithID(id);
  if (!person || !tables::serverSelect->has(region)) throw Refusal{nobodyFound};
  return person["region"].integer() == region ? person
                                              : movedToServer(person, static_cast<int>(region));
}

// -- What others give to the player

struct Present {
  int64_t time;
  Value giver;  // the player_id
  int64_t points;
};

// Thanks for a present: half as much, some hours later.
Present thanksFor(const Value& given) {
  constexpr int64_t soonest = 1800, spread = 5 * 3600;
  const int64_t time = given["time"].integer();
  const uint64_t chance =
      mixed(static_cast<uint64_t>(given["player_id"].integer()), static_cast<uint64_t>(time));
  return {time + soonest + static_cast<int64_t>(chance % spread), given["player_id"],
          std::max<int64_t>(given["points"].integer() / 2, 1)};
}

// In the order in which they came.
std::vector<Present> presentsFor(const Value& info, const Value& player, int64_t now) {
  const int64_t day = firstDayOfFeast(player);
  const int64_t until = std::min(now, endOfFeast(player) - 1);
  const Crowd givers{.seed = feast + day, .since = startOfDay(day), .perHour = 0.2};
  std::vector<Present> all;
  for (const Crowd::Deed& deed : givers.latest(0, until, 1000)) {
    all.push_back({deed.time, deed.person()["player_id"], deed.number(2, 18)});
  }
  for (const Value& given : info["given"]) {
    const Present thanks = thanksFor(given);
    if (thanks.time <= until) all.push_back(thanks);
  }
  std::ranges::stable_sort(all, {}, &Present::time);
  return all;
}

// Presents that are worth this many points: the largest that fit come first.
Value wrapped(int64_t points) {
  Value items = Value::list(), counts = Value::list();
  for (int row = presents().all(); row >= 1; --row) {
    const int64_t count = points / std::max(presents().point(row), 1);
    if (count == 0) continue;
    items.add(presents().itemId(row));
    counts.add(count);
    points -= count * presents().point(row);
  }
  return {{"items", items}, {"nums", counts}};
}

// -- What others have been given

// It grows while the feast lasts, with some faster than with others.
int64_t receivedBy(const Value& person, const Value& info, const Value& player, int64_t now) {
  const int64_t id = person["player_id"].integer(), day = firstDayOfFeast(player);
  const uint64_t chance = mixed(static_cast<uint64_t>(id), static_cast<uint64_t>(day));
  const Crowd givers{.seed = id + day,
                     .since = startOfDay(day),
                     .perHour = 0.02 + static_cast<double>(chance % 100) / 400};
  constexpr int64_t usual = 7;
  int64_t points = usual * givers.count(now);
  for (const Value& given : info["given"]) {
    if (given["player_id"].integer() == id) points += given["points"].integer();
  }
  return points;
}

Value receiver(const Value& id, const Value& player) {
  if (id.integer() == player["player_id"].integer()) throw Refusal{notPossible};
  return guest(id);
}

// -- The round

// A player who comes every day gives presents worth about 600 points.
Standings generosity(const Value& player, double grown) {
  return {.seed = feast + firstDayOfFeast(player),
          .best = 1400,
          .middle = 480,
          .grown = grown,
          .field = "point"};
}

Value beginParty(const Value&, World&) {
  const std::vector<int> none(tables::fifthAnniPartyAward->ids().size());
  return {{"party_info",
           {{"send_point", 0}, {"is_award", none}, {"is_collected", 0}, {"given", Value::list()}}}};
}

// The latest guests, each with a present.
Value guestsOf(const std::vector<Present>& given) {
  constexpr size_t max = 2;
  Value guests = Value::list();
  for (auto present = given.rbegin(); present != given.rend() && guests.size() < max; ++present) {
    if (guests[0]["player_info"]["player_id"] == present->giver) continue;
    guests.add(
        {{"player_info", guest(present->giver)}, {"item", wrapped(present->points)["items"][0]}});
  }
  return guests;
}

// Presents that are left from an earlier round count as `had`, too.
void tellParty(Value& details, const Value& player, World& world) {
  Value& info = details.edit("party_info");
  const std::vector<Present> given = presentsFor(info, player, world.now());
  int64_t received = 0;
  for (const Present& present : given) received += present.points;
  Value had = Value::list();
  for (int row : presents().ids()) {
    const bool isHeld = itemCount(player, presents().itemId(row)) > 0;
    had.add(isHeld || info["had"][std::to_string(row)].toInt() > 0 ? 1 : 0);
  }
  info.set("receive_point", received).set("had", had).set("guests", guestsOf(given));
  info.remove("given");
}

void endParty(const Value& details, Value& player) {
  const int rank = generosity(player, 1).rank(details["party_info"]["send_point"].integer());
  const vyn::FifthAnniPartyRankTable& tiers = *tables::fifthAnniPartyRank;
  const int tier = mailRankGift(player, "Thank you for a hundred presents", tiers, rank);
  if (const int title = tier > 0 ? tiers.titleId(tier) : 0) grantTitle(player, title);
}

const Registered<ServedActivity> partyOfPresents{
    {.id = feast, .begin = beginParty, .tell = tellParty, .end = endParty}};

// The largest presents are announced to the region.
const Registered<PrizeAnnouncer> largePresents{
    {.activity = feast,
     .prize = [](const Crowd::Deed& given) -> Value {
       const int row = presents().all() - given.number(0, 1);
       return {{"item_id", presents().itemId(row)},
               {"to_name", neighbour(given.number(0, 500, 1))["player_name"]}};
     },
     .perHour = 2}};

// -- Giving

ANSWER(mid::FIFTH_ANNI_PARTY_GET_RANDOM_PLAYERS) {
  activityDetails(world, feast);
  constexpr int shown = 12, neighbours = 648;
  Value list = Value::list();
  for (int i = 0; i < shown; ++i) {
    const int number = engine::dice().whole(0, neighbours / shown - 1) * shown + i;
    const int region = vyn::inTurn(tables::serverSelect->ids(), number);
    list.add({{"player_info", movedToServer(neighbour(number), region)}});
  }
  return list;
}

ANSWER(mid::FIFTH_ANNI_PARTY_GET_PLAYER_INFO) {
  const Value& info = activityDetails(world, feast)["party_info"];
  const Value person = receiver(request["player_id"], player);
  return {{"player_info", person}, {"point", receivedBy(person, info, player, world.now())}};
}

// Presents earn less once the receiver has got others. Refuses if the points that the giver was
// shown no longer hold.
ANSWER(mid::FIFTH_ANNI_PARTY_SEND_GIFT) {
  Value& details = playableDetails(world, feast);
  const Value person = receiver(request["to_player"], player);
  const auto rows = vyn::splitToNumber<int>(request["ids"].text(), '|');
  const auto counts = vyn::splitToNumber<int64_t>(request["nums"].text(), '|');
  if (rows.empty() || rows.size() != counts.size()) throw Refusal{notPossible};
  int64_t points = 0;
  for (size_t i = 0; i < rows.size(); ++i) {
    if (!presents().has(rows[i]) || counts[i] <= 0) throw Refusal{notPossible};
    takeItem(player, presents().itemId(rows[i]), counts[i]);
    points += presents().point(rows[i]) * counts[i];
  }
  Value& info = details.edit("party_info");
  const int64_t received = receivedBy(person, info, player, world.now());
  const int64_t earned = points + party::extraPoints(received, points);
  if (request["show_point"].integer() != earned) throw Refusal{pointsHaveChanged};
  info.set("send_point", info["send_point"].integer() + earned);
  info.edit("given").add(
      {{"player_id", person["player_id"]}, {"time", world.now()}, {"points", points}});
  for (int row : rows) info.edit("had").set(std::to_string(row), 1);
  return Value::record();
}

ANSWER(mid::FIFTH_ANNI_PARTY_GET_LOGS) {
  const Value& info = activityDetails(world, feast)["party_info"];
  std::vector<Value> logs;
  int64_t received = 0;
  for (const Present& present : presentsFor(info, player, world.now())) {
    Value entry = wrapped(present.points);
    entry.set("from_player", present.giver)
        .set("player_info", guest(present.giver))
        .set("time", present.time)
        .set("receive_point", present.points)
        .set("send_point", present.points + party::extraPoints(received, present.points));
    logs.push_back(entry);
    received += present.points;
  }
  std::ranges::reverse(logs);
  return Value(Value::List(logs.begin(), logs.end()));
}

// -- Prizes

ANSWER(mid::FIFTH_ANNI_PARTY_GET_AWARD) {
  const int award = request["award_id"].toInt();
  if (!tables::fifthAnniPartyAward->has(award)) throw Refusal{notPossible};
  return {{"awards", claimStep(world, feast, party::milestoneSteps + award)}};
}

ANSWER(mid::FIFTH_ANNI_PARTY_GET_ALL_AWARDS) {
  Value awards = Value::list();
  for (int award : tables::fifthAnniPartyAward->ids()) {
    const Value info = activityRecord(world, feast)["details"]["party_info"];
    if (!party::isDue(info, award)) continue;
    for (const Value& one : claimStep(world, feast, party::milestoneSteps + award)) awards.add(one);
  }
  if (awards.empty()) throw Refusal{notPossible};
  return {{"awards", awards}};
}

ANSWER(mid::FIFTH_ANNI_PARTY_GET_COLLECTION_INFO) {
  activityDetails(world, feast);
  const Value info = activityRecord(world, feast)["details"]["party_info"];
  return {{"collect_status", info["had"]}, {"is_award", info["is_collected"]}};
}

ANSWER(mid::FIFTH_ANNI_PARTY_GET_COLLECTION_AWARD) {
  return {{"awards", claimStep(world, feast, party::collectionStep)}};
}

ANSWER(mid::FIFTH_ANNI_PARTY_GET_SEND_RANK_LIST) {
  const int64_t own = activityDetails(world, feast)["party_info"]["send_point"].integer();
  const Value record = activityRecord(world, feast);
  const Standings givers = generosity(
      player,
      elapsedFraction(record["start_time"].integer(), record["end_time"].integer(), world.now()));
  Value ranks = Value::list();
  for (const Value& who : givers.list(player, own)) {
    ranks.add({{"player_info", who}, {"point", who["point"]}});
  }
  return {{"self_rank", givers.rank(own)}, {"rank_list", ranks}};
}

// "given generosity 300": the player has given presents worth this many points.
PREPARATION(generosity) {
  playableDetails(world, feast).edit("party_info").set("send_point", words[0]);
}

}  // namespace
}  // namespace server
