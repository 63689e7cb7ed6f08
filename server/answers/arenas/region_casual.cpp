#include "engine/core/random.h"
#include "game/arenas/region/region_prizes.h"
#include "names/CampaignType.h"
#include "names/mid.h"
#include "server/answers/arenas/fight_records.h"
#include "server/answers/arenas/region.h"
#include "server/answers/arenas/series.h"
#include "server/deeds.h"
#include "server/mail.h"
#include "server/veteran.h"

// Casual matches have points and ranks of their own, in "region_casual". A search is the field
// "region_search" until somebody is found.
namespace server::region {
using vyn::mid;

namespace {

constexpr FightRecords casualRecords{.key = "region_casual_records"};
constexpr int secondsToSearch = 4;

int casualPoints(const Value& player) {
  return player["region_casual"]["point"].toInt(firstPoints);
}

const Registered<EachSecond> findCasualRival{{[](Value& player, World& world) {
  constexpr int patience = 30;
  if (!player.has("region_search")) return;
  const int64_t late = world.now() - player["region_search"].integer() - secondsToSearch;
  if (late < 0) return;
  // The player's phone has slept: an opponent who was found then has gone again.
  if (late > patience) return void(player.set("region_search", world.now()));
  player.remove("region_search");
  if (hasRoom(player)) return;
  openRoom(player, world, RivalRanking(world.now()).drawRival(casualPoints(player)),
           engine::dice().chance(0.5), 0);
}}};

Value casualMatch(const Value& player, const Value& request) {
  return casualRecords.find(player, "record_id", request["record_id"])["kept"];
}

}  // namespace

int64_t keepCasualMatch(Value& player, const Value& match, int64_t now) {
  using Mission = vyn::RegionMissionTable;
  const Value ownID = player["player_id"];
  const bool hasWon = winnerOf(match)["info"]["player_id"] == ownID;
  const int points = std::max(casualPoints(player) + (hasWon ? 30 : -10), 0);
  Value& casual = player.edit("region_casual");
  casual.set("point", points)
      .set("total_fight", casual["total_fight"].toInt() + 1)
      .set("win_times", casual["win_times"].toInt() + hasWon);
  countFights(player, vyn::CampaignType::REGION_CASUAL, 0, 1, hasWon);
  countForMissions(player, now, Mission::CasualMatches);
  if (hasWon) countForMissions(player, now, Mission::CasualWins);

  const Value& idOfB = match["B"]["info"]["player_id"];
  const Value& other = match[idOfB == ownID ? "A" : "B"]["info"];
  Value record{{"is_win", hasWon ? 1 : 0},
               {"B_player_id", idOfB},
               {"player_lev", other["lev"]},
               {"kept", match}};
  for (const char* field :
       {"player_name", "avatar_id", "avatar_frame_id", "conquer_lev", "conquer_loop_id"}) {
    record.set(field, other[field]);
  }
  return casualRecords.add(player, record, now)["record_id"].integer();
}

void endCasualSeason(Value& player) {
  if (!player.has("region_casual")) return;
  const int rank = RivalRanking::atEnd().rankOf(casualPoints(player));
  const int band = vyn::tables::regionCasualGift->bands.getID(rank);
  player.remove("region_casual");
  Mail mail{.title = "Your casual matches"};
  for (const vyn::Reward& part : vyn::casualPrizeOfBand(band)) mail.add({part.id, part.count});
  sendRankPrize(player, "season", rank, mail);
}

ANSWER(mid::REGION_CASUAL_GET_INFO) {
  constexpr int shown = 50;
  turnSeason(player, world);
  const RivalRanking standing(world.now());
  const int points = casualPoints(player);
  return {{"point", points},
          {"rank", standing.rankOf(points)},
          {"total_fight", player["region_casual"]["total_fight"].toInt()},
          {"win_times", player["region_casual"]["win_times"].toInt()},
          {"match_time", player["region_search"].integer()},
          {"rank_list", standing.ranking(player, points, shown, true)}};
}

ANSWER(mid::REGION_CASUAL_MATCH_ENEMY) {
  requireOpenArena(player, world);
  advanceRoom(player, world);
  // A player who missed the ready check may search again.
  if (player["region_room"].has("turn")) throw Refusal{notPossible};
  player.set("region_search", world.now()).remove("region_room");
  return {{"need_match_time", secondsToSearch}};
}

// Also declines the opponent who was found.
ANSWER(mid::REGION_CASUAL_CANCEL_MATCH) {
  player.remove("region_search");
  const Value& room = player["region_room"];
  if (room["match_stage"].toInt() == 0 && !room.has("turn")) player.remove("region_room");
  return Value::record();
}

ANSWER(mid::REGION_CASUAL_GET_RECORD_LIST) { return {{"records", casualRecords.listed(player)}}; }

ANSWER(mid::REGION_CASUAL_GET_RECORD_REPORT) {
  const Value match = casualMatch(player, request);
  Value rounds = Value::list();
  for (int round = 1; round <= roundsOf(match); ++round) {
    rounds.add({{"report", roundReport(match, round)}});
  }
  return {{"report_list", rounds}};
}

ANSWER(mid::REGION_CASUAL_GET_FIGHT_REPORT) {
  return roundReply(casualMatch(player, request), request["index"].toInt(), matchIsOver);
}

PREPARATION(casual_points) { player.edit("region_casual").set("point", words[0]); }
// A match in which the rival of this number attacks.
PREPARATION(casual_match) {
  keepCasualMatch(player, fightWithoutPlayer(player, words[0].toInt(), false), world.now());
}

}  // namespace server::region
