// Wings over the Isles. A flight's result is accepted if it is possible in the time that it took.

#include "base/tables/misc.h"
#include "base/text/text.h"
#include "game/events/minigames/flight/flappy/flappy_course.h"
#include "game/events/minigames/flight/flappy/flappy_tables.h"
#include "names/Activities.h"
#include "names/mid.h"
#include "server/answers/activities/activity_rounds.h"
#include "server/answers/activities/rank_gift.h"
#include "server/answers/events/common/track_awards.h"
#include "server/belongings.h"
#include "server/standings.h"

namespace server {
namespace {

using vyn::FlappyCourse;
using vyn::mid;

Value& flying(World& world) { return activityDetails(world, vyn::Activities::FlappyBird); }

Value missionsOfDay() {
  Value missions = Value::list();
  for (int id : vyn::tables::flappyBirdMission->ids()) {
    missions.add({{"mission_id", id}, {"count", 0}, {"is_award", 0}});
  }
  return missions;
}

int64_t flightsADay() {
  return vyn::tables::misc->getValue("activity_flappy_daily_times").integer();
}

// Partners who were unlocked or bought are kept for the next season.
Value beginFlying(const Value& player, World& world) {
  const Value& known = player["flying_partners"];
  return {{"season", dayOf(world.now())},
          {"base_info",
           {{"status", known ? known : Value::List{1, 0, 0, 0}},
            {"challenge_times", flightsADay()},
            {"play_times", 0},
            {"points", 0},
            {"award_step_n", 0},
            {"award_step_s", 0}}},
          {"mission_list", missionsOfDay()},
          {"rank_info", {{"score", 0}, {"self_rank", 0}}}};
}

void beginFlyingDay(Value& details, const Value&, World&) {
  details.edit("base_info").set("challenge_times", flightsADay());
  details.set("mission_list", missionsOfDay());
}

// A good flight of a practised player brings 12,000 points.
Standings flappyRanking(const Value& details, double grown = 1) {
  return {.seed = details["season"].integer(),
          .best = 15'000,
          .middle = 5'000,
          .grown = grown,
          .unit = 50};
}

Standings flappyRanking(World& world) {
  const Value record = activityRecord(world, vyn::Activities::FlappyBird);
  return flappyRanking(
      record["details"],
      elapsedFraction(record["start_time"].integer(), record["end_time"].integer(), world.now()));
}

void placeInRanking(Value& details, World& world) {
  Value& rank = details.edit("rank_info");
  rank.set("self_rank", flappyRanking(world).rank(rank["score"].integer()));
}

// Pays the levels that were reached, and the prize of the ranking.
void endFlying(const Value& details, Value& player) {
  player.set("flying_partners", details["base_info"]["status"]);
  mailLevelGifts(details["base_info"], player, vyn::flappyTrack(), "Wings over the Isles");
  const int rank = flappyRanking(details).rank(details["rank_info"]["score"].integer());
  mailRankGift(player, "Wings over the Isles", *vyn::tables::flappyBirdAward, rank);
}

const Registered<ServedActivity> flappyActivity{{.id = vyn::Activities::FlappyBird,
                                                 .begin = beginFlying,
                                                 .newDay = beginFlyingDay,
                                                 .run = "flight",
                                                 .end = endFlying}};

// -- Flights

ANSWER(mid::FLAPPY_BIRD_GET_INFO) {
  placeInRanking(flying(world), world);
  return detailsNow(world, vyn::Activities::FlappyBird, {"base_info", "mission_list", "rank_info"});
}

ANSWER(mid::FLAPPY_BIRD_GET_RANK_LIST) {
  Value list = Value::list();
  const int64_t own = flying(world)["rank_info"]["score"].integer();
  for (const Value& one : flappyRanking(world).list(player, own)) {
    list.add({{"player_info", one}, {"score", one["score"]}});
  }
  return list;
}

ANSWER(mid::FLAPPY_BIRD_START_GAME) {
  Value& details = flying(world);
  Value& info = details.edit("base_info");
  const int partner = request["hero_idx"].toInt();
  const bool isUnlocked = vyn::tables::flappyBirdPartner->has(partner) &&
                          info["status"][static_cast<size_t>(partner - 1)].toInt() == 1;
  if (!isUnlocked || info["challenge_times"].toInt() < 1) throw Refusal{notPossible};
  info.set("challenge_times", info["challenge_times"].integer() - 1)
      .set("play_times", info["play_times"].integer() + 1);
  details.set("flight", {{"hero_idx", partner}, {"start", world.now()}});
  return {};
}

bool isPossible(const Value& flight, int64_t seconds) {
  const int groups = FlappyCourse::groupsIn(static_cast<double>(seconds) + 5);
  const auto in = [&](const char* field, int64_t max) {
    return flight[field].integer() >= 0 && flight[field].integer() <= max;
  };
  return in("cross_num", groups) && in("coin", groups) && in("skill_num", 2 + seconds) &&
         in("score", flight["cross_num"].integer() * FlappyCourse::doubleCrossing +
                         int64_t{groups} * FlappyCourse::crystal);
}

// "sum coin" adds up over the day, "best score" is that of one flight.
void countMissions(Value& missions, const Value& flight) {
  const auto& table = *vyn::tables::flappyBirdMission;
  for (size_t i = 0; i < missions.size(); ++i) {
    Value& mission = missions.edit(i);
    const std::vector<std::string> what =
        vyn::splitText(table.taskReq(mission["mission_id"].integer()), ' ');
    const int64_t number = flight[vyn::nth(what, 2)].integer(), before = mission["count"].integer();
    const int64_t count = vyn::nth(what, 1) == "best" ? std::max(before, number) : before + number;
    mission.set("count", std::min<int64_t>(count, table.taskNum(mission["mission_id"].integer())));
  }
}

ANSWER(mid::FLAPPY_BIRD_END_GAME) {
  Value& details = detailsForGameEnd(world, vyn::Activities::FlappyBird);
  const Value flight = details["flight"];
  if (!flight || !isPossible(request, world.now() - flight["start"].integer())) {
    throw Refusal{notPossible};
  }
  details.remove("flight");
  countMissions(details.edit("mission_list"), Value(request).set("games", 1));
  Value& rank = details.edit("rank_info");
  rank.set("score", std::max(rank["score"].integer(), request["score"].integer()));
  placeInRanking(details, world);
  return {{"points", details["base_info"]["points"]},
          {"mission_list", details["mission_list"]},
          {"rank_info", details["rank_info"]}};
}

ANSWER(mid::FLAPPY_BIRD_UNLOCK_HERO) {
  Value& info = flying(world).edit("base_info");
  const int partner = request["hero_idx"].toInt();
  const std::vector<int>& conditions = vyn::tables::flappyBirdPartner->unlockValue(partner);
  const auto place = static_cast<size_t>(partner - 1);
  if (conditions.empty() || info["status"][place].toInt() == 1) throw Refusal{notPossible};
  if (info["play_times"].toInt() < vyn::nth(conditions, 1)) {
    pay(player, "crystal", vyn::nth(conditions, 2));
  }
  info.edit("status").edit(place) = 1;
  return {{"status", info["status"]}};
}

// -- Points and what they reach

ANSWER(mid::FLAPPY_BIRD_GET_AWARD) {
  Value& details = flying(world);
  Value& missions = details.edit("mission_list");
  for (size_t i = 0; i < missions.size(); ++i) {
    Value& mission = missions.edit(i);
    if (mission["mission_id"] != request["id"]) continue;
    const auto& table = *vyn::tables::flappyBirdMission;
    const int id = mission["mission_id"].toInt();
    if (mission["is_award"].toInt() != 0 || mission["count"].toInt() < table.taskNum(id)) break;
    mission.set("is_award", 1);
    Value& info = details.edit("base_info");
    info.set("points", info["points"].integer() + table.point(id));
    return {{"points", info["points"]}};
  }
  throw Refusal{notPossible};
}

ANSWER(mid::FLAPPY_BIRD_POINT_BUY) {
  Value& info = flying(world).edit("base_info");
  buyPoints(info, player, vyn::flappyTrack(), request["num"].toInt());
  return {{"points", info["points"]}};
}

ANSWER(mid::FLAPPY_BIRD_POINT_AWARD) {
  Value& info = flying(world).edit("base_info");
  const Value awards = takeLevelGifts(info, player, vyn::flappyTrack());
  return {{"awards", awards},
          {"award_step_n", info["award_step_n"]},
          {"award_step_s", info["award_step_s"]}};
}

}  // namespace
}  // namespace server
