// The great pillow fight. The server draws the gifts that fly by, so nobody can catch another one.

#include "base/data/lists.h"
#include "base/tables/misc.h"
#include "game/events/minigames/flight/sandbag/sandbag_field.h"
#include "game/events/minigames/flight/sandbag/sandbag_tables.h"
#include "game/events/minigames/flight/sandbag/throw_sandbag.h"
#include "names/Activities.h"
#include "names/mid.h"
#include "server/answers/activities/activity_rounds.h"
#include "server/answers/social/friends.h"
#include "server/belongings.h"

namespace server {
namespace {

using vyn::mid;
using vyn::ThrowSandbagTable;

Value& pillowFight(World& world) { return activityDetails(world, vyn::Activities::Sandbag); }

// The special evenings take turns.
int eventOfDay(World& world) {
  return vyn::inTurn(vyn::tables::throwSandbagActivity->ids(), dayOf(world.now()));
}

Value friendsOf(const Value& details, const Value& player, int64_t now) {
  Value friends = Value::list();
  for (const Value& person : peopleOf(player, player["friends"], now)) {
    const Value& invited = details["invited"][person["player_id"].text()];
    friends.add({{"player_info", person}, {"invited_time", invited.integer()}});
  }
  return friends;
}

const Registered<ServedActivity> sandbagActivity{
    {.id = vyn::Activities::Sandbag,
     .begin = [](const Value&, World& world) -> Value {
       return {{"base_info", {{"daily_count", 0}, {"best_score", 0}, {"event", eventOfDay(world)}}},
               {"invited", Value::record()}};
     },
     .newDay =
         [](Value& details, const Value&, World& world) {
           details.edit("base_info").set("daily_count", 0).set("event", eventOfDay(world));
         },
     .tell = [](Value& details, const Value&, World&) { details.remove("invited"); },
     .run = "game"}};

std::vector<int> drawGifts(int event) {
  const auto& pillows = *vyn::tables::throwSandbag;
  const auto& events = *vyn::tables::throwSandbagActivity;
  std::vector<double> weights;
  for (int id : pillows.ids()) {
    weights.push_back(pillows.type(id) == ThrowSandbagTable::ToCatch ? pillows.probability(id) : 0);
  }
  int64_t count = vyn::tables::misc->getValue("activity_sandbag_gifts").integer();
  if (events.type(event) == vyn::ThrowSandbagActivityTable::MoreGifts) {
    count += events.effectNum(event);
  }
  std::vector<int> gifts;
  while (std::ssize(gifts) < count) {
    gifts.push_back(pillows.ids()[engine::dice().weighted(weights)]);
  }
  return gifts;
}

ANSWER(mid::SANDBAG_INFO) {
  const Value details = pillowFight(world);
  return {{"base_info", details["base_info"]},
          {"friend_infos", friendsOf(details, player, world.now())}};
}

ANSWER(mid::SANDBAG_FRIEND_INFO) { return friendsOf(pillowFight(world), player, world.now()); }

ANSWER(mid::SANDBAG_ENTER) {
  Value& details = pillowFight(world);
  Value& info = details.edit("base_info");
  if (info["daily_count"].integer() >= vyn::ThrowSandbag::gamesADay()) throw Refusal{notPossible};
  const Value& friendID = request["friend_id"];
  if (friendID.integer() != 0) {
    requireFriend(player, friendID);
    Value& invited = details.edit("invited").edit(friendID.text());
    if (invited.integer() >= vyn::gamesWithOneFriend) throw Refusal{notPossible};
    invited = invited.integer() + 1;
  }
  info.set("daily_count", info["daily_count"].integer() + 1);
  details.set("game", {{"friend_id", friendID.integer()}});
  return {};
}

ANSWER(mid::SANDBAG_START) {
  Value& details = pillowFight(world);
  if (!details["game"] || details["game"].has("gifts")) throw Refusal{notPossible};
  const std::vector<int> gifts = drawGifts(details["base_info"]["event"].toInt());
  details.edit("game").set("gifts", gifts).set("start", world.now());
  return {{"gifts", gifts}};
}

// Also of a game that has outlasted the event.
ANSWER(mid::SANDBAG_RESULT) {
  Value& details = detailsForGameEnd(world, vyn::Activities::Sandbag);
  const Value played = details["game"];
  std::vector<int> flown = played["gifts"].integers();
  const int64_t seconds = world.now() - played["start"].integer() + 2,
                score = request["score"].integer();
  const auto seen = static_cast<size_t>(vyn::SandbagField::giftsIn(seconds, flown.size()));
  flown.resize(std::min(flown.size(), seen));
  if (!played.has("gifts") || score < 0 || score > vyn::SandbagField::maxPoints) {
    throw Refusal{notPossible};
  }
  for (int caught : request["balls"].integers()) {
    const auto found = std::ranges::find(flown, caught);
    if (found == flown.end()) throw Refusal{notPossible};
    flown.erase(found);
  }
  details.remove("game");
  Value& info = details.edit("base_info");
  info.set("best_score", std::max(info["best_score"].integer(), score));
  Value awards = Value::list();
  const auto& pillows = *vyn::tables::throwSandbag;
  std::map<int, int64_t> items;  // equal ones are one award
  for (int caught : request["balls"].integers()) {
    items[pillows.itemID(caught)] += pillows.num(caught);
  }
  for (const auto& [item, count] : items) awards.add(grantReward(player, {item, count}));
  return {{"awards", awards}};
}

}  // namespace
}  // namespace server
