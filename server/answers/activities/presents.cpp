#include "base/tables/misc.h"
#include "game/activities/centre/activity_fields.h"
#include "names/Activities.h"
#include "names/mid.h"
#include "server/answers/activities/activity_rounds.h"
#include "server/answers/activities/event_calendar.h"
#include "server/answers/social/friends.h"
#include "server/belongings.h"

namespace server {
using vyn::Activities;

namespace {

// {player_id, gift_index}: one present a day for each friend. It is announced to the region.
Value sendPresent(const Value& request, Value& player, World& world) {
  const int activity = request["activity_id"].toInt(), gift = request["gift_index"].toInt();
  const Value& receiver = request["player_id"];
  if (gift < 1 || gift > (activity == Activities::Valentine ? 2 : 1)) throw Refusal{notPossible};
  requireFriend(player, receiver);
  Value& details = playableDetails(world, activity);
  if (holdsId(details["given_today"], receiver)) throw Refusal{notPossible};
  details.edit("given_today").add(receiver);
  vyn::addToField(details, "given", 1);

  const Value person = personOf(player, receiver, world.now());
  const Value news{{"activity_id", activity},         {"gift_index", gift},
                   {"from_region", player["region"]}, {"from_name", player["player_name"]},
                   {"to_region", player["region"]},   {"to_name", person["player_name"]}};
  world.push(player["region"].toInt(), vyn::mid::ACTIVITY_BROADCAST, {{"msg", news}});
  return {{"awards", Value::list()}};
}

void forgetYesterday(Value& details, const Value&, World&) {
  details.set("given_today", Value::list());
}

const Registered<ServedActivity> flowers{
    {.id = Activities::Valentine, .newDay = forgetYesterday, .claim = sendPresent}};
const Registered<ServedActivity> starryBridge{
    {.id = Activities::Valentine2, .newDay = forgetYesterday, .claim = sendPresent}};

const Registered<ServedActivity> owlHouse{{.id = Activities::Indiegogo}};

// The goal's week ends with the days in which its award is taken.
const Registered<ServedActivity> goalOfTheWeek{
    {.id = Activities::SevendayGoal, .tell = [](Value& details, const Value& player, World&) {
       const Value& kept = keptRound(player, Activities::SevendayGoal);
       const Round round = roundFrom(Activities::SevendayGoal, kept["first_day"].integer());
       const int64_t goal = vyn::tables::misc->getValue("week_goal_wins").integer();
       details.set("end_time", startOfDay(round.endDay() - round.closingDays))
           .set("can_award", details["win_count"].integer() >= goal ? 1 : 0);
     }}};

}  // namespace
}  // namespace server
