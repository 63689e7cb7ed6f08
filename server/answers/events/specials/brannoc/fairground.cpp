#include <cmath>

#include "base/tables/misc.h"
#include "engine/core/random.h"
#include "game/events/specials/brannoc/festival_team.h"
#include "game/events/specials/brannoc/stalls.h"
#include "names/Activities.h"
#include "names/CampaignType.h"
#include "names/mid.h"
#include "server/answers/activities/activity_rounds.h"
#include "server/answers/activities/prize_announcer.h"
#include "server/answers/arenas/fight_records.h"
#include "server/answers/events/specials/brannoc/fair.h"
#include "server/belongings.h"
#include "server/deeds.h"
#include "server/mail.h"
#include "server/standings.h"
#include "server/veteran.h"

// The fairground, once the Wandering Fair has arrived: matches, raffles, stalls.
namespace server {
namespace {

using vyn::Activities, vyn::mid, vyn::CampaignType;

Value& fairground(World& world) {
  Value& details = activityDetails(world, Activities::BrannocFestival);
  if (details["campaign_id"].toInt() != -1) throw Refusal{notPossible};
  return details;
}

// -- The ring

constexpr FightRecords ringRecords{.key = "brannoc"};

Standings ringOf(int64_t start, double grown = 1) {
  return {.seed = start, .best = 900, .middle = 300, .grown = grown};
}

void payRing(const Value& details, Value& player) {
  const int64_t points = details["points"].integer();
  if (points == 0) return;
  const int rank = ringOf(details["round"].integer()).rank(points);
  const vyn::ActivityBrannocAwardTable& awards = *vyn::tables::activityBrannocAward;
  const int row = awards.rowOfRank(rank);
  if (row == 0) return;
  Mail prize{.title = "The ring of the Wandering Fair",
             .money = {{"crystal", awards.diamond(row)}, {"mana", awards.mana(row)}}};
  prize.add(giftsOf(awards.item(row), awards.itemNum(row)));
  sendRankPrize(player, "event", rank, prize);
}

const Registered<ServedActivity> ring{
    {.id = Activities::BrannocFestival,
     .begin = [](const Value&, World&) -> Value {
       return {{"normal", ""}, {"super", ""}, {"summon_times", 0}, {"free_summon_times", 1}};
     },
     .newDay = [](Value& details, const Value&, World&) { details.set("free_summon_times", 1); },
     .end = payRing}};

// What others draw.
const Registered<PrizeAnnouncer> drawsOfOthers{
    {.activity = Activities::BrannocFestival, .prize = [](const Crowd::Deed& luck) -> Value {
       const vyn::BrannocBoardTable& board = vyn::raffleBoard(false);
       const int row = board.ids()[static_cast<size_t>(
           luck.number(0, static_cast<int>(board.ids().size()) - 1))];
       if (!board.isValua(row)) return {};
       return {{"id", board.itemID(row)}};
     }}};

}  // namespace

ANSWER(mid::BRANNOC_BATTLE) {
  Value& details = fairground(world);
  takeItem(player, fairMisc().brannocMatchTicket, 1);
  const Value round = activityRecord(world, Activities::BrannocFestival);
  details.set("round", round["start_time"]);

  const std::vector<int> own = idsInText(details["partner_ids"]);
  std::vector<int> rivals = drawFairGroup(engine::dice());
  rivals.resize(vyn::festivalTeamSize);
  const Value report =
      simulateFight(CampaignType::BRANNOC_FESTIVAL, fairTeam(own), fairTeam(rivals), newSeed());
  const int star = report["star"].toInt();
  countFights(player, CampaignType::BRANNOC_FESTIVAL, 0, 1, star > 0);

  const vyn::ActivityBrannocMatchTable& matches = *vyn::tables::activityBrannocMatch;
  const int row = vyn::ActivityBrannocMatchTable::rowOfStar(star);
  const int64_t coins = vyn::fairCoins(details, matches.dollars(row));
  details.set("points", details["points"].integer() + matches.point(row));
  earn(player, "brannoc_coin", coins);
  const std::string text = engine::toJson(report);
  Value match = neighbour(engine::dice().whole(1, 400));
  match.set("star", star)
      .set("own_ids", own)
      .set("rival_ids", rivals)
      .set("dollars", coins)
      .set("point", matches.point(row))
      .set("kept", {{"report", text}});
  match = ringRecords.add(player, match, world.now());
  return asClientsGet(match).set("report", reportList(text));
}

ANSWER(mid::BRANNOC_GET_RECORD_LIST) { return {{"records", ringRecords.listed(player)}}; }

ANSWER(mid::BRANNOC_GET_BATTLE_REPORT) {
  const Value match = ringRecords.find(player, "id", request["record_id"]);
  if (!match) throw Refusal{notPossible};
  return {{"report", reportList(match["kept"]["report"])}};
}

ANSWER(mid::BRANNOC_GET_RANK_INFO) {
  const int64_t points = activityDetails(world, Activities::BrannocFestival)["points"].integer();
  const Value round = activityRecord(world, Activities::BrannocFestival);
  const int64_t start = round["start_time"].integer(), end = round["end_time"].integer();
  const Standings standings = ringOf(start, elapsedFraction(start, end, world.now()));
  return {{"rank_list", standings.list(player, points)},
          {"self_rank", {{"rank", standings.rank(points)}, {"score", points}}}};
}

// -- The raffles

ANSWER(mid::BRANNOC_SUMMON) {
  Value& details = fairground(world);
  const bool isSuper = request["type"].toInt() == 2;
  const int times = request["times"].toInt();
  if ((times != 1 && times != 5) ||
      (isSuper && player["vip"].toInt() < fairMisc().brannocVipLimit)) {
    throw Refusal{notPossible};
  }
  const int price = vyn::rafflePrice(details, isSuper, times);
  pay(player, "brannoc_coin", price);
  const vyn::BrannocBoardTable& board = vyn::raffleBoard(isSuper);
  const char* place = isSuper ? "super" : "normal";
  std::vector<int> gone = idsInText(details[place]), rows;
  Value awards = Value::list();
  for (int i = 0; i < times; ++i) {
    std::vector<int> left = board.ids();
    std::erase_if(left, [&](int row) { return isInTable(gone, row); });
    const int row = engine::dice().drawOne(left);
    rows.push_back(row);
    gone.push_back(row);
    if (left.size() == 1) gone.clear();
    awards.add(grantReward(player, {board.itemID(row), board.itemNum(row)}));
    if (board.isValua(row)) {
      world.push(player["region"].toInt(), mid::ACTIVITY_BRANNOC_BROADCAST,
                 {{"msg", {{"player_name", player["player_name"]}, {"id", board.itemID(row)}}}});
    }
  }
  details.set(place, textOfIds(gone))
      .set("summon_times", details["summon_times"].integer() + times)
      .set("lucky_star", details["lucky_star"].integer() + times)
      .set("free_summon_times", details["free_summon_times"].integer() - (price == 0 ? 1 : 0));
  Value reply{{"awards", awards}, {"rows", rows}};
  for (const char* field : {"normal", "super", "summon_times", "free_summon_times", "lucky_star"}) {
    reply.set(field, details[field]);
  }
  return reply;
}

// -- The stalls sell by the steps of the activity

static Value sell(const Value& request, World& world, int stall) {
  const int row = request["id"].toInt();
  if (row < 1 || row >= 100) throw Refusal{notPossible};
  fairground(world);
  return {{"awards", claimStep(world, Activities::BrannocFestival, stall + row)}};
}
ANSWER(mid::BRANNOC_EXCHANGE_ITEMS) { return sell(request, world, vyn::stall::Goods); }
ANSWER(mid::BRANNOC_SHOP_EXCHANGE) {
  return sell(request, world, vyn::stall::Stars).set("lucky_star", fairground(world)["lucky_star"]);
}
ANSWER(mid::BRANNOC_GET_CARD) {
  return sell(request, world, vyn::stall::Ostrel)
      .set("ostrel_times", fairground(world)["ostrel_times"]);
}
ANSWER(mid::EXCHANGE_BRANNOCSP) {
  return sell(request, world, vyn::stall::Brannocsp)
      .set("brannocsp_times", fairground(world)["brannocsp_times"]);
}

// A mended ticket wins what the mender has on his shelf.
ANSWER(mid::BRANNOC_REPAIR) {
  fairground(world);
  takeItem(player, fairMisc().brannocBrokenCard, 1);
  pay(player, "brannoc_coin", static_cast<int64_t>(fairMisc().brannocRepairDollar));
  return {{"awards", grantGift(player, fairMisc().getValue("brannoc_repair_gift").toInt())}};
}

VETERAN(wandering_fair, Features) {
  grant(player, {{fairMisc().brannocMatchTicket, 6}, {fairMisc().brannocBrokenCard, 3}});
}

}  // namespace server
