#include "game/arenas/arena/arena.h"

#include "base/names/constants.h"
#include "base/tables/hero.h"
#include "base/tables/misc.h"
#include "base/text/text.h"
#include "names/PlayerCardButtonStyle.h"
#include "names/SubRankType.h"
#include "names/mid.h"
#include "server/answers/arenas/arena_division.h"
#include "server/answers/social/player_card.h"
#include "server/answers/tasks/ranks.h"
#include "server/belongings.h"
#include "server/clamp_to_now.h"
#include "server/people.h"
#include "server/veteran.h"

// The ordinary arena and its mode.
namespace server {
using vyn::mid;

INITIAL_VALUE("arena") { return arenaLadder.beginning(); }
INITIAL_VALUE("arena_mode") { return arenaModeLadder.beginning(); }
DAILY_RESET("arena_tickets") { return vyn::ArenaSide::fullTickets; }
DAILY_RESET("arena_mode_tickets") { return vyn::ArenaSide::fullTickets; }
DAILY_RESET("arena_bought") { return 0; }
DAILY_RESET("arena_mode_bought") { return 0; }

namespace {

const AsTimePasses nextMatchComes{[](Value& player, int64_t now) {
  for (const Ladder* ladder : {&arenaLadder, &arenaModeLadder}) {
    clampToNow(player.edit(ladder->key), "last_match_time", now);
  }
}};

bool isInTurnOf(const Value& player, int64_t time) {
  return player["arena_mode"]["turn"].integer() == ModeTurn::at(player, time).number;
}

void letRivalAttack(World& world, const Ladder& ladder, ArenaDivision (*division)(World&)) {
  const int number = ladder.dueAttacker(world.player, world.now());
  if (number == 0) return;
  try {
    division(world).defendAgainst(number);
  } catch (const Refusal&) {
    // The defence isn't whole, perhaps because a hero has left the player: nobody attacks it.
  }
}

const Registered<EachSecond> arenaRivalsAttack{{[](Value& player, World& world) {
  letRivalAttack(world, arenaLadder, ArenaDivision::ordinary);
  if (isInTurnOf(player, world.now()))
    letRivalAttack(world, arenaModeLadder, ArenaDivision::inMode);
}}};

// Only players who have fought there get one.
void sendArenaPrize(Value& player, const Ladder& ladder, const vyn::DailyPrizeTable& prizes,
                    const std::string& title, int64_t days) {
  if (!player[ladder.key].has("attack_at")) return;
  sendDailyPrize(player, prizes, ladder.rank(player), title, days);
}

const Registered<AtNewDay> arenaPrizes{{[](Value& player, World& world, int64_t passed) {
  sendArenaPrize(player, arenaLadder, *vyn::tables::arenaReward, "Your arena prize", passed);
  // The mode's ladder lasts as long as its turn.
  const int64_t lastDay = dayOf(world.now()) - passed;
  if (!isInTurnOf(player, startOfDay(lastDay))) return;
  const int64_t ofTurn = dayOf(ModeTurn::at(player, startOfDay(lastDay)).end) - lastDay;
  sendArenaPrize(player, arenaModeLadder, *vyn::tables::arenaModeReward, "Your arena mode prize",
                 std::min(passed, ofTurn));
}}};

const Registered<AtNewWeek> arenaHistory{{[](Value& player, World& world, int64_t) {
  constexpr size_t weeks = 8;
  if (!player["arena"].has("attack_at")) return;
  Value history = Value::list().add({{"rank", arenaLadder.rank(player)}, {"time", world.now()}});
  for (const Value& older : player["arena"]["history"]) {
    if (history.size() < weeks) history.add(older);
  }
  player.edit("arena").set("history", history);
}}};

const Registered<OwnRanking> arenaRanking{{vyn::SubRankType::ARENA_RANK, [](const Value& player) {
                                             return arenaLadder.ranking(player);
                                           }}};
const Registered<OwnRanking> arenaModeRanking{
    {vyn::SubRankType::ARENA_MODE_RANK_INFO,
     [](const Value& player) { return arenaModeLadder.ranking(player); }}};

const Registered<ArenaPlayers> cardsOfArena{{arenaLadder.baseNumber + 1, arenaLadder.size,
                                             [](int one) { return arenaLadder.personOfAll(one); }}};
const Registered<ArenaPlayers> cardsOfArenaMode{
    {arenaModeLadder.baseNumber + 1, arenaModeLadder.size,
     [](int one) { return arenaModeLadder.personOfAll(one); }}};

const Registered<OwnCardPage> arenaHistoryOnCard{
    {vyn::PlayerCardButtonStyle::HISTORY, [](const Value& player, Value& reply) {
       reply.set("arena_performance", player["arena"]["history"].items());
     }}};
const Registered<OwnCardPage> arenaRecordsOnCard{
    {vyn::PlayerCardButtonStyle::BATTLE_RECORD, [](const Value& player, Value& reply) {
       for (const Value& record : arenaFightRecords.all(player)) {
         const char* enemy = record["is_attack"].toInt() == 1 ? "defend_name" : "attack_name";
         reply.edit("arena_records")
             .add({{"enemy_name", record[enemy]},
                   {"is_win", record["win"]},
                   {"time", record["time"]}});
       }
     }}};

Value arenaReport(const Value& request, const Value& player) {
  requireOwnID(request, player);
  const Value record = arenaFightRecords.find(player, "report_key", request["report_key"]);
  if (record.empty()) return Value::record();
  return {{"report", reportList(record["kept"]["report"])}};
}

Value keptOfArenaRecord(const Value& request, const Value& player, bool isOfMode) {
  const Value record = arenaFightRecords.find(player, "id", request["id"]);
  if (record.empty() || record.has("mode") != isOfMode) throw Refusal{notPossible};
  return record["kept"];
}

}  // namespace

// -- The ordinary arena

ANSWER(mid::LOAD_ARENA) {
  Value reply = ArenaDivision::ordinary(world).standing();
  const Value& arena = player["arena"];
  for (const char* field : {"best_rank", "set_formation_time", "fight_times", "refresh_time",
                            "ban_hero_id", "is_ban_open"}) {
    reply.set(field, arena[field].integer());
  }
  return reply.set("defense", arena["defense"].integers()).set("server_time", world.now());
}

ANSWER(mid::LOAD_ARENA_PLAYER_LIST) { return ArenaDivision::ordinary(world).newOpponents(); }
ANSWER(mid::ARENA_BUY_TICKET) { return ArenaDivision::ordinary(world).buyTickets(); }
ANSWER(mid::ARENA_RESET_TIMER) { return ArenaDivision::ordinary(world).skipCooldown(); }
ANSWER(mid::START_FIGHT) { return ArenaDivision::ordinary(world).fight(request); }
ANSWER(mid::ARENA_FIGHT_RESULT) { return ArenaDivision::ordinary(world).takeReport(request); }

ANSWER(mid::ARENA_REFRESH) {
  const int64_t passed = world.now() - player["arena"]["refresh_time"].integer();
  if (request["keep_buff"].toInt() == 1) {
    pay(player, "crystal", vyn::tables::misc->arenaRefreshCrystal);
  } else if (passed < vyn::tables::misc->arenaRefreshDuration) {
    throw Refusal{notPossible};
  }
  player.edit("arena").set("refresh_time", world.now());
  return ArenaDivision::ordinary(world).newOpponents().set("server_time", world.now());
}

ANSWER(mid::SAVE_ARENA_DEFENSE) {
  ArenaDivision::ordinary(world).saveDefense(request);
  return Value::record();
}

ANSWER(mid::SEAL_HERO) {
  const int hero = request["table_id"].toInt();
  if (!player["arena"]["is_ban_open"] || !vyn::tables::hero->has(hero)) throw Refusal{notPossible};
  player.edit("arena").set("ban_hero_id", hero);
  return Value::record();
}

ANSWER(mid::query_arena_formation) {
  return ArenaDivision::ordinary(world).rivalWithID(request["other_player_id"]);
}

// A revenge doesn't name its opponent yet.
ANSWER(mid::ARENA_PRE_FIGHT) {
  ArenaDivision arena = ArenaDivision::ordinary(world);
  arena.requireChallenge();
  if (request.has("enemy_id")) arena.challenged(request["enemy_id"]);
  return Value::record();
}

// -- The mode

ANSWER(mid::ARENA_MODE_INFO) {
  if (!ArenaDivision::mayEnterMode(player)) return {{"mode", 0}};
  const ModeTurn turn = ModeTurn::at(player, world.now());
  Value reply = ArenaDivision::inMode(world).standing();
  const Value& kept = player["arena_mode"];
  return reply.set("mode", turn.mode)
      .set("submode", turn.subMode)
      .set("leader", kept["leader_id"].integer())
      .set("defense_" + std::to_string(turn.mode), vyn::joinText(kept["defense"].texts(), "|"));
}

ANSWER(mid::ARENA_MODE_SCHEDULE) {
  constexpr size_t shown = 6;
  Value entries = Value::list();
  for (int64_t time = world.now(); entries.size() < shown;) {
    const ModeTurn turn = ModeTurn::at(player, time);
    entries.add({{"mode", turn.mode}, {"start_time", turn.start}, {"end_time", turn.end}});
    time = turn.end;
  }
  return entries;
}

ANSWER(mid::ARENA_MODE_ENEMY_LIST) { return ArenaDivision::inMode(world).newOpponents(); }
ANSWER(mid::ARENA_MODE_BUY_TICKET) { return ArenaDivision::inMode(world).buyTickets(); }
ANSWER(mid::ARENA_MODE_RESET_TIME) { return ArenaDivision::inMode(world).skipCooldown(); }
ANSWER(mid::ARENA_MODE_FIGHT) { return ArenaDivision::inMode(world).fight(request); }

ANSWER(mid::ARENA_MODE_DEFENCE) {
  ArenaDivision::inMode(world).saveDefense(request);
  return Value::record();
}

ANSWER(mid::ARENA_MODE_QUERY_FORMATION) {
  return ArenaDivision::inMode(world).rivalWithID(request["other_player_id"]);
}

ANSWER(mid::ARENA_MODE_FIGHT_PRE) {
  ArenaDivision::inMode(world).challenged(request["enemy_id"]);
  return Value::record();
}

// -- Records

ANSWER(mid::LOAD_ARENA_FIGHT_RECORDS) {
  if (!request.has("id")) return {{"records", arenaFightRecords.listed(player)}};
  const bool isOwn = request["fighter_id"].integer() == player["player_id"].integer();
  for (const SharedFights& others : Registered<SharedFights>::all()) {
    const Value fight = isOwn ? others.find(player, request["id"]) : Value();
    if (fight) return {{"records", fight}};
  }
  const Value shared = isOwn ? arenaFightRecords.find(player, "id", request["id"]) : Value();
  if (shared.empty()) return {{"records", Value::record()}};
  return {{"records", asClientsGet(shared).set("report", reportList(shared["kept"]["report"]))}};
}

ANSWER(mid::LOAD_ARENA_FIGHT_REPORT) { return arenaReport(request, player); }
ANSWER(mid::ARENA_MODE_RECORD_DETAIL) { return arenaReport(request, player); }

ANSWER(mid::ARENA_GET_RCORD_PLAYER_INFO) {
  constexpr int rankTooLow = 3;
  const ArenaDivision arena = ArenaDivision::ordinary(world);
  const int number = keptOfArenaRecord(request, player, false)["rival"].toInt();
  Value rival = arena.rival(number).set("can_avenge", arena.mayAvenge(number) ? 1 : 0);
  const bool isAbove = rival["rank"].toInt() < arenaLadder.rank(player);
  return {{"records", rival.set("avenge_type", isAbove ? 0 : rankTooLow)}};
}

ANSWER(mid::ARENA_MODE_RECORD_PLAYER_INFO) {
  return {{"records", keptOfArenaRecord(request, player, true)["card"]}};
}

VETERAN(arena, Features) {
  arenaLadder.place(player, 240);
  Value defense = Value::list();
  for (const Value& hero : player["heros"]) {
    if (defense.size() < vyn::MAX_TEAM_MEMBER_NUM) defense.add(hero["partner_id"]);
  }
  player.edit("arena")
      .set("defense", defense)
      .set("fight_times", vyn::tables::misc->arenaModeTimes);
}

PREPARATION(arena_rank) { arenaLadder.place(player, words[0].toInt()); }
PREPARATION(arena_tickets) {
  player.set("arena_tickets", words[0].toInt()).set("arena_mode_tickets", words[0].toInt());
}
// The player has just fought and has to wait for the next fight.
PREPARATION(arena_fought) {
  player.set("arena_tickets", 4).edit("arena").set("last_match_time", world.now());
}
// Opponents seal heroes, and the last on offer seals one whom the player has.
PREPARATION(arena_seals) {
  const auto sealsOwn = [&player](int rival) {
    const int sealed = arenaLadder.team(rival, 1).front()->getTableID();
    return std::ranges::any_of(player["heros"], [sealed](const Value& hero) {
      return hero["table_id"].toInt() == sealed;
    });
  };
  int rank = arenaLadder.rank(player) - 1;
  while (rank > 3 && !sealsOwn(arenaLadder.holderOf(player, rank))) --rank;
  Value offered = Value::list();
  for (int above : {2, 1, 0}) offered.add(arenaLadder.holderOf(player, rank - above));
  player.edit("arena").set("is_ban_open", 1).set("offered", offered);
}
// The server leaves the ordinary arena's fights to the device.
PREPARATION(arena_device_fights) { player.edit("arena").set("device_fights", true); }
// The holder of that rank attacks a defence of the player's weakest hero, who can only lose.
PREPARATION(arena_attack) {
  const Value weakest = *std::ranges::min_element(
      player["heros"], {}, [](const Value& hero) { return hero["lev"].toInt(); });
  player.edit("arena").set("defense", Value::list({weakest["partner_id"]}));
  ArenaDivision::ordinary(world).defendAgainst(arenaLadder.holderOf(player, words[0].toInt()));
}
// An ArenaModeType, perhaps the player's rank in it, and perhaps a sub-mode.
PREPARATION(arena_mode) {
  for (int shift = 0; shift < 100; ++shift) {
    const ModeTurn turn = ModeTurn::at(player.set("arena_mode_shift", shift), world.now());
    if (turn.mode == words[0].toInt() && turn.subMode == words[2].toInt()) break;
  }
  ArenaDivision::inMode(world);
  if (words.size() > 1) arenaModeLadder.place(player, words[1].toInt());
}

}  // namespace server
