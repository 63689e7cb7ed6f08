#include "game/coop/illusion/illusion.h"
#include "base/tables/misc.h"
#include "base/tables/refresh_cost.h"
#include "base/tables/vip.h"
#include "base/text/format.h"
#include "game/battle/rules/fighter/fighter_record.h"
#include "game/coop/illusion/illusion_tables.h"
#include "names/Activities.h"
#include "names/CampaignType.h"
#include "names/ChatTextType.h"
#include "names/FriendMsgSelectType.h"
#include "names/FunctionID.h"
#include "names/mid.h"
#include "server/answers/activities/activity_rounds.h"
#include "server/answers/coop/team_picks.h"
#include "server/answers/guild/lending.h"
#include "server/bought_tries.h"
#include "server/fights.h"
#include "server/standings.h"

// The illusion. Each week has its boss: on the first day bets are placed, on the six others it is
// fought. When the week turns, ranks and bets are paid by mail.
namespace server {
using vyn::mid;

// {week, best, bets}
WEEKLY_RESET("illusion") { return Value::record(); }
// {used, bought}
DAILY_RESET("illusion_tries") { return Value::record(); }

namespace {

constexpr int illusionIsShut = 75'701, betsAreShut = 75'703;
constexpr int illusionType = vyn::ChatTextType::ILLUSION;
constexpr int betOdds = 9;
constexpr size_t betDigits = vyn::Illusion::betSlots;

// -- The week

int64_t illusionWeek(const World& world) { return weekOfDay(dayOf(world.now())); }
int64_t firstDayOfWeek(int64_t week) { return week * 7 - 3; }
bool isBettingDay(const World& world) {
  return dayOf(world.now()) == firstDayOfWeek(illusionWeek(world));
}

int bossOfWeek(int64_t week) {
  const vyn::IllusionCampaignTable& table = *vyn::tables::illusionCampaign;
  std::vector<int> round;
  for (int boss = table.nextBoss(vyn::nth(table.ids(), 1)); boss != 0 && !isInTable(round, boss);
       boss = table.nextBoss(boss)) {
    round.push_back(boss);
  }
  return round.empty() ? 0 : round[static_cast<size_t>(week) % round.size()];
}

// On the betting day `paradise_id` is still the last boss, and `count` the days until the next.
Value paradiseInfo(const World& world) {
  const int64_t week = illusionWeek(world);
  const bool isBetting = isBettingDay(world);
  return {{"paradise_id", bossOfWeek(isBetting ? week - 1 : week)},
          {"count", isBetting ? 1 : 0},
          {"change_time", startOfDay(firstDayOfWeek(week) + (isBetting ? 1 : 7))}};
}

Value& illusionRecord(World& world) {
  return world.player.edit("illusion").set("week", illusionWeek(world));
}

// -- Tries

bool hasIllusions(const Value& player) {
  return isInTable(openFunctions(player), vyn::FunctionID::ID_ILLUSION);
}

const BoughtTries boughtIllusions{"illusions_kept"};

int freeIllusions(const Value& player) {
  return static_cast<int>(vyn::tables::misc->illusionInitTime) -
         player["illusion_tries"]["used"].toInt();
}

Value illusionTries(const Value& player) {
  return {{"challenge_times", boughtIllusions.left(player, freeIllusions(player))},
          {"buy_times", player["illusion_tries"]["bought"].toInt()}};
}

void requireOpenIllusion(const World& world) {
  if (!hasIllusions(world.player)) throw Refusal{notPossible};
  if (isBettingDay(world)) throw Refusal{illusionIsShut};
}

void requireIllusionTry(const World& world) {
  requireOpenIllusion(world);
  if (illusionTries(world.player)["challenge_times"].toInt() <= 0)
    throw Refusal{vyn::noIllusionTries};
}

// -- Ranks

Standings illusionStandings(int64_t week) {
  return {.seed = week,
          .rivals = 200,
          .best = 1'200'000 + week * week % 89 * 3'571,
          .middle = 70'000,
          .highestLevel = 100,
          .lowestLevel = 36,
          .field = "hurt"};
}

Value illusionRankList(const World& world) {
  if (isBettingDay(world)) return Value::list();
  return illusionStandings(illusionWeek(world))
      .list(world.player, world.player["illusion"]["best"].integer(), 30);
}

// A fight with the last boss may still be under way. Its ranks are paid already.
bool hasJustLeft(const World& world) {
  return hasIllusions(world.player) && isBettingDay(world) &&
         world.now() < startOfDay(dayOf(world.now())) + maxFightSeconds;
}

Value illusionResult(int64_t week, int64_t hurt, int64_t best) {
  const Standings standings = illusionStandings(week);
  Value result{{"rank", standings.rank(best)}, {"now_hurt", hurt}, {"highest_hurt", best}};
  if (const Value next = standings.above(best)) result.set("pre_info", next);
  return result;
}

// Uses a try, and returns the fight's result.
Value hurtIllusion(World& world, int64_t hurt) {
  requireIllusionTry(world);
  boughtIllusions.use(world.player, freeIllusions(world.player));
  earn(world.player.edit("illusion_tries"), "used", 1);
  const int64_t week = illusionWeek(world);
  const int monster = vyn::tables::illusionCampaign->tableID(bossOfWeek(week));
  hurt = std::min(hurt, static_cast<int64_t>(vyn::monsterRecord(monster).getHpLimit(false)));
  const int64_t best = std::max(hurt, illusionRecord(world)["best"].integer());
  illusionRecord(world).set("best", best);
  return illusionResult(week, hurt, best);
}

void payIllusionRank(Value& player, int rank) {
  const vyn::IllusionAwardTable& table = *vyn::tables::illusionAward;
  const int tier = table.getID(rank);
  if (rank == 0 || tier == 0) return;
  sendRankPrize(player, "week", rank,
                {.title = "The illusion has faded",
                 .items = giftsOf(table.item(tier), table.itemNum(tier)),
                 .money = {{"paradise_coin", table.illusionCoin(tier)}}});
}

void payIllusionBets(Value& player, const Value& bets, int64_t winningHurt) {
  if (!bets) return;
  const int64_t won = bets[static_cast<size_t>(winningHurt) % betDigits].integer() * betOdds;
  Mail mail{.title = "Your bet on the illusion",
            .content = vyn::format("The week's best damage was %'d. %s", winningHurt,
                                   won > 0 ? "You have won!" : "Better luck next time.")};
  if (won > 0) mail.money = {{"mana", won}};
  sendMail(player, mail);
}

const Registered<AtNewWeek> illusionPrizes{{[](Value& player, World&, int64_t) {
  const Value record = player["illusion"];
  const int64_t week = record["week"].integer(), best = record["best"].integer();
  const Standings standings = illusionStandings(week);
  payIllusionRank(player, standings.rank(best));
  payIllusionBets(player, record["bets"], std::max(best, standings.scoreAt(1)));
}}};

// -- Bets

Value illusionBets(const Value& player) {
  std::vector<int> bets = player["illusion"]["bets"].integers();
  bets.resize(betDigits);
  return bets;
}

const Registered<ServedActivity> illusionBetting{
    {.id = vyn::Activities::IllusionBet,
     .days = 7,
     .tell =
         [](Value& details, const Value& player, World& world) {
           details.set("manas", illusionBets(player)).set("paradise_info", paradiseInfo(world));
         },
     .isOpen = [](const Value&, const Value& player) { return hasIllusions(player); }}};

// -- The room. Until the picks begin, its state has who is `ready`.

bool isGatheredMateReady(Room& room, int64_t id) {
  return static_cast<bool>(room.state()["ready"][std::to_string(id)]);
}

Value illusionTeamInfo(Room& room) {
  const bool isPicking = TeamPicks::areOpen(room);
  Value info{{"room_id", room.id()},
             {"status", isPicking ? 1 : 0},
             {"paradise_id", bossOfWeek(illusionWeek(room.world()))},
             {"mate_1", 0},
             {"mate_2", 0}};
  for (int place = 0; int64_t id : room.members()) {
    const std::string prefix = place == 0 ? "master" : vyn::format("mate_%d", place);
    const std::string idField = place++ == 0 ? "master_id" : prefix;
    const Value setup = isPicking ? TeamPicks(room).of(id) : Value();
    std::string heroIDs;
    for (const Value& hero : setup["formation"]) {
      heroIDs += vyn::format(heroIDs.empty() ? "%d" : "|%d", hero["partner_id"].integer());
    }
    info.set(idField, id).set(idField + "_info", room.member(id));
    info.set(prefix + "_partner", heroIDs).set(prefix + "_partner_detail", setup["formation"]);
    info.set(prefix + "_status", setup["is_prepare"].toInt(isGatheredMateReady(room, id)));
  }
  return info;
}

void pushIllusion(World& world, const Value& record) {
  world.pushToPlayer(mid::ILLUSION_NOTICE, {{"message", record}});
}

bool haveIllusionMatesGathered(Room& room) {
  return room.isFull() && std::ranges::all_of(room.members(), [&](int64_t id) {
           return id == room.owner() || isGatheredMateReady(room, id);
         });
}

void beginIllusionPicks(Room& room) {
  TeamPicks::begin(room, false);
  room.lockRoom();
  room.tellMembers();
}

// The fight ends the room.
Value fightIllusionTogether(Room& room) {
  World& world = room.world();
  const int battle = vyn::tables::illusionCampaign->fightId(bossOfWeek(illusionWeek(world)));
  const auto fought = TeamPicks(room).fight(vyn::CampaignType::ILLUSION_COOPERATION, battle);
  const Value result = hurtIllusion(world, fought.damage);
  pushIllusion(world, illusionTeamInfo(room)
                          .set("is_report", 1)
                          .set("report_id", fought.key)
                          .set("damage_result", result));
  Room::leave(world, illusionType);
  return {{"report", fought.report}, {"damage_result", result}};
}

void actInIllusion(Room& room, int64_t mate) {
  const bool isMaster = mate == room.owner();
  if (TeamPicks::areOpen(room)) {
    TeamPicks picks(room);
    if (picks.letAct(mate) != TeamPicks::Nothing) return room.tellMembers();
    if (isMaster && picks.areAllReady()) fightIllusionTogether(room);
  } else if (isMaster) {
    if (haveIllusionMatesGathered(room)) beginIllusionPicks(room);
  } else if (!isGatheredMateReady(room, mate)) {
    room.state().edit("ready").set(std::to_string(mate), true);
    room.tellMembers();
  }
}

const Registered<RoomKind> illusionRooms{
    {.type = illusionType,
     .selectType = vyn::FriendMsgSelectType::ILLUSION,
     .function = vyn::FunctionID::ID_ILLUSION,
     .levelSpan = [] { return vyn::tables::misc->paradiseTeamLimit; },
     .tell =
         [](Room& room, RoomKind::Change change) {
           pushIllusion(room.world(), change == RoomKind::Members ? illusionTeamInfo(room)
                                                                  : Value{{"room_id", 0}});
         },
     .offer = [](World& world) -> Value {
       const bool hasTry = illusionTries(world.player)["challenge_times"].toInt() > 0;
       if (isBettingDay(world) || !hasTry) return {};
       return {{"boss_name", vyn::tables::illusionCampaign->name(bossOfWeek(illusionWeek(world)))}};
     },
     .begin =
         [](Room& room) {
           constexpr int64_t patience = 3600;
           requireIllusionTry(room.world());
           const int64_t bossLeaves = paradiseInfo(room.world())["change_time"].integer();
           room.state().set("end_time", std::min(room.world().now() + patience, bossLeaves));
         },
     .reply = illusionTeamInfo,
     .act = actInIllusion,
     .leaves = [](Room& room,
                  int64_t id) { room.state().edit("ready").remove(std::to_string(id)); }}};

// Changes the player's picks, and notifies everybody in the room.
template <class Change>
Value changeIllusionPicks(World& world, Change change) {
  Room room(world, illusionType);
  TeamPicks picks(room);
  change(picks);
  room.tellMembers();
  return Value::record();
}

}  // namespace

ANSWER(mid::ILLUSION_LOAD_INFO) {
  if (!hasIllusions(player)) throw Refusal{notPossible};
  const int64_t best = player["illusion"]["best"].integer();
  return illusionTries(player)
      .set("paradise_info", paradiseInfo(world))
      .set("hurt", best)
      .set("rank", illusionStandings(illusionWeek(world)).rank(best))
      .set("rank_list", illusionRankList(world))
      .set("room_id", Room::exists(player, illusionType) ? Room(world, illusionType).id() : 0);
}

ANSWER(mid::ILLUSION_BUY_TIMES) {
  requireOpenIllusion(world);
  const int next = illusionTries(player)["buy_times"].toInt() + 1;
  if (next > vyn::tables::vip->illusionReset(player["vip"].toInt())) throw Refusal{notPossible};
  const int price = vyn::tables::refreshCost->illusionBuyCost(next);
  pay(player, "crystal", price);
  boughtIllusions.add(player, 1, price);
  player.edit("illusion_tries").set("bought", next);
  return illusionTries(player);
}

ANSWER(mid::ILLUSION_FIGHT_RESULT) {
  const int64_t hurt = request["total_damage"].integer();
  if (hurt < 0) throw Refusal{implausibleResult};
  const bool isLate = hasJustLeft(world);
  const int64_t week = illusionWeek(world) - (isLate ? 1 : 0);
  const BegunFight fight = fightFromResult(
      player, {vyn::CampaignType::ILLUSION, bossOfWeek(week), request, {.allowsRent = true}});
  payRent(player, request);
  settleFight(player, fight, claimedStar(request["star"]));
  return isLate ? illusionResult(week, hurt, hurt) : hurtIllusion(world, hurt);
}

ANSWER(mid::SET_ILLUSION_BET) {
  activityDetails(world, vyn::Activities::IllusionBet);
  if (!isBettingDay(world)) throw Refusal{betsAreShut};
  Value bets = illusionBets(player);
  int64_t price = 0;
  for (size_t slot = 0; slot < betDigits; ++slot) {
    const int64_t added = request["manas"][slot].toInt(), total = bets[slot].integer() + added;
    if (added == 0) continue;
    if (added < vyn::tables::misc->illusionBetDownLimit ||
        total > vyn::tables::misc->illusionBetUpLimit) {
      throw Refusal{notPossible};
    }
    bets.edit(slot) = total;
    price += added;
  }
  if (price == 0) throw Refusal{notPossible};
  pay(player, "mana", price);
  illusionRecord(world).set("bets", bets);
  return {{"manas", bets}};
}

ANSWER(mid::ILLUSION_CREATE_ROOM) { return Room::open(world, illusionType).reply(); }

ANSWER(mid::ILLUSION_ENTER_ROOM) {
  return Room::join(world, illusionType, request["room_id"]).reply();
}

ANSWER(mid::ILLUSION_GET_ROOM_INFO) {
  if (!Room::exists(player, illusionType)) return {{"room_id", 0}};
  return Room(world, illusionType).reply();
}

ANSWER(mid::ILLUSION_EXIT_ROOM) {
  Room::leave(world, illusionType);
  return Value::record();
}

ANSWER(mid::ILLUSION_INVITE_FRIEND) {
  Room(world, illusionType).invite(request["p_id"]);
  return Value::record();
}

ANSWER(mid::ILLUSION_REMOVE_PLAYER) {
  Room(world, illusionType).kick(request["p_id"]);
  return Value::record();
}

ANSWER(mid::ILLUSION_PREPARE_ROOM) {
  Room room(world, illusionType);
  if (TeamPicks::areOpen(room)) throw Refusal{notPossible};
  if (room.isOwn()) {
    if (!haveIllusionMatesGathered(room)) throw Refusal{notAllReady};
    beginIllusionPicks(room);
  } else {
    const bool isReady = !isGatheredMateReady(room, room.self());
    room.state().edit("ready").set(std::to_string(room.self()), isReady);
    room.tellMembers();
  }
  return Value::record();
}

ANSWER(mid::ILLUSION_SET_PARTNER) {
  return changeIllusionPicks(world, [&](TeamPicks& picks) { picks.pick(request); });
}

ANSWER(mid::ILLUSION_PREPARE_FIGHT) {
  requireIllusionTry(world);
  return changeIllusionPicks(world, [](TeamPicks& picks) { picks.setReady(true); });
}

ANSWER(mid::ILLUSION_CANCEL_PREPARE) {
  return changeIllusionPicks(world, [](TeamPicks& picks) { picks.setReady(false); });
}

ANSWER(mid::ILLUSION_START_TEAM_FIGHT) {
  Room room(world, illusionType);
  room.requireOwn();
  return fightIllusionTogether(room);
}

ANSWER(mid::ILLUSION_GET_REPORT) { return {{"report", keptReport(player, request["report_id"])}}; }

}  // namespace server
