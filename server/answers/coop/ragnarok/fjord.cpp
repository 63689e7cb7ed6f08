#include "game/coop/ragnarok/ragnarok_rules.h"
#include "game/coop/ragnarok/ragnarok_tables.h"
#include "names/Activities.h"
#include "names/CampaignType.h"
#include "names/mid.h"
#include "server/answers/activities/activity_rounds.h"
#include "server/answers/activities/map_fights.h"
#include "server/answers/activities/rank_gift.h"
#include "server/answers/modes/stages.h"
#include "server/deeds.h"
#include "server/standings.h"
#include "server/veteran.h"

// The fjord of the giants: its map, shops, tasks and rankings. The details keep the map as `map`,
// and as `score` and `carry` the damage done to the giants and how often others were helped to win.
namespace server {
namespace {

using vyn::Activities, vyn::mid, vyn::CampaignType;

const vyn::RagnarokMapCampaignTable& stageTable() { return *vyn::tables::ragnarokMapCampaign; }

MapStages fjordStages() {
  return {stageTable(), CampaignType::RAGNAROK_MAP, vyn::ragnarok::setting("sweep_item").toInt(),
          "activity_ragnarok_campaign_skin", "activity_ragnarok_campaign_skin_add"};
}

Value& fjordMap(World& world) { return playableDetails(world, Activities::Ragnarok).edit("map"); }
Value& foughtMap(World& world) {
  return detailsForFightResult(world, Activities::Ragnarok).edit("map");
}

int starsAt(const Value& map, int stage) {
  return map["campaign_list"][std::to_string(stage)]["star"].toInt();
}

Value sweepFjord(Value& player, World& world, int stage, int times) {
  if (starsAt(fjordMap(world), stage) < 3) throw Refusal{notPossible};
  return fjordStages().sweep(player, stage, times);
}
const Registered<SweepKind> fjordSweeps{{CampaignType::RAGNAROK_MAP, sweepFjord}};

// -- The rankings

struct Board {
  const char* score;
  int64_t best, middle;
  const vyn::RagnarokRankTable::Prizes& prizes;
  int64_t unit = 1;  // multiplies score, best and middle: damage is kept in thousands

  int64_t scoreIn(const Value& details) const { return details[score].integer() * unit; }
};
std::vector<Board> fjordBoards() {
  const vyn::RagnarokRankTable& table = *vyn::tables::ragnarokRank;
  return {{"score", 9'000, 1'500, table.score, 1'000}, {"carry", 20, 5, table.carry}};
}

Standings fjordStandings(const Board& board, const Value& player, double passed) {
  return {.seed = keptRound(player, Activities::Ragnarok)["first_day"].integer() + board.best,
          .best = board.best * board.unit,
          .middle = board.middle * board.unit,
          .grown = passed,
          .unit = board.unit,
          .highestLevel = 100,
          .lowestLevel = 40,
          .field = board.score};
}

void payRanks(const Value& details, Value& player) {
  for (const Board& board : fjordBoards()) {
    const int rank = fjordStandings(board, player, 1).rank(board.scoreIn(details));
    mailRankGift(player, "The giants sleep again", board.prizes, rank);
  }
}

const Registered<ServedActivity> fjord{
    {.id = Activities::Ragnarok,
     .begin = [](const Value&, World&) -> Value {
       return {{"map",
                {{"base_info", {{"first_enter", 1}}},
                 {"campaign_list", vyn::stageMap::initialStages(stageTable())}}},
               {"wins", 0},
               {"score", 0},
               {"carry", 0}};
     },
     .tell =
         [](Value& details, const Value&, World&) {
           for (const char* kept : {"map", "score", "carry"}) details.remove(kept);
           // Lets the client return to an interrupted fight.
           const Value fight = details["fight"];
           details.set("fight", fight.has("monsters") ? Value{{"start_time", fight["start_time"]}}
                                                      : Value());
         },
     .end = payRanks}};

}  // namespace

ANSWER(mid::RAGNAROK_INFO) {
  return {{"campaign_info", activityDetails(world, Activities::Ragnarok)["map"]}};
}

// -- The map

ANSWER(mid::RAGNAROK_CAMP_INFO) { return fjordMap(world); }

ANSWER(mid::RAGNAROK_FIRST_ENTER) {
  fjordMap(world).edit("base_info").set("first_enter", 0);
  return {};
}

ANSWER(mid::RAGNAROK_FIGHT_RESULT) {
  const int stage = request["campaign_id"].toInt(), star = request["star"].toInt();
  const Value& map = foughtMap(world);
  if (map["campaign_list"][std::to_string(stage)].empty()) throw Refusal{notPossible};
  const Value reply = fjordStages().fight(player, request, starsAt(map, stage) == 0);
  vyn::stageMap::recordResult(stageTable(), foughtMap(world).edit("campaign_list"), stage, star);
  return reply;
}

// -- Tasks and shops. Their state is in the details.

ANSWER(mid::RAGNAROK_MISSION_INFO) {
  return {{"mission_list", activityDetails(world, Activities::Ragnarok)["mission_list"]}};
}

ANSWER(mid::RAGNAROK_MISSION_CHAT) {
  countDeed(player, {.name = "talked_of_giants"});
  return {};
}

ANSWER(mid::RAGNAROK_BOSS_INFO) {
  return {{"wins", activityDetails(world, Activities::Ragnarok)["wins"]}};
}

ANSWER(mid::RAGNAROK_GET_AWARD) {
  return {{"awards", claimStep(world, Activities::Ragnarok, request["award_id"].toInt(), request)}};
}

// -- The ice

ANSWER(mid::RAGNAROK_SHOP_INFO) {
  activityDetails(world, Activities::Ragnarok);
  return {{"lights", itemCount(player, vyn::ragnarok::light())}};
}

ANSWER(mid::RAGNAROK_EXCHANGE) {
  const int times = request["times"].toInt();
  if (times < 1 || times > 10) throw Refusal{notPossible};
  activityDetails(world, Activities::Ragnarok);
  takeItem(player, vyn::ragnarok::light(), times);
  const vyn::RagnarokGachaTable& ice = *vyn::tables::ragnarokGacha;
  Value kept = Value::record(), awards = Value::list();
  for (int row : vyn::ragnarok::ice().draw(kept, times)) {
    awards.add(grantReward(player, {ice.getItemIdById(row), ice.getItemNumById(row)}));
  }
  return {{"awards", awards}};
}

ANSWER(mid::RAGNAROK_RANK_LIST) {
  const Value details = activityDetails(world, Activities::Ragnarok);
  const Value record = activityRecord(world, Activities::Ragnarok);
  const double passed =
      elapsedFraction(record["start_time"].integer(), record["end_time"].integer(), world.now());
  Value reply;
  for (const Board& board : fjordBoards()) {
    const Standings standings = fjordStandings(board, player, passed);
    const int64_t own = board.scoreIn(details);
    reply.set(board.score, {{"rank_list", standings.list(player, own)},
                            {"own", {{"rank", standings.rank(own)}, {board.score, own}}}});
  }
  return reply;
}

// "given fjord_stages 5": the first five stages of the map were won.
PREPARATION(fjord_stages) {
  Value& map = fjordMap(world);
  map.edit("base_info").set("first_enter", 0);
  for (int left = words[0].toInt(); int stage : stageTable().ids()) {
    if (stageTable().campaignType(stage) != vyn::ActivityCampaignType::STORY || left-- <= 0) break;
    vyn::stageMap::recordResult(stageTable(), map.edit("campaign_list"), stage, 3);
    vyn::stageMap::recordResult(stageTable(), map.edit("campaign_list"),
                                stageTable().itemCampaignId(stage), 3);
  }
}

}  // namespace server
