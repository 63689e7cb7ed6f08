#include "game/arenas/arena/arena.h"
#include "base/tables/misc.h"
#include "base/tables/refresh_cost.h"
#include "base/tables/vip.h"
#include "base/text/text.h"
#include "engine/core/random.h"
#include "game/arenas/arena/arena_reward.h"
#include "names/CampaignType.h"
#include "names/FunctionID.h"
#include "names/NoticeType.h"
#include "names/PlayerCardButtonStyle.h"
#include "names/SubRankType.h"
#include "names/mid.h"
#include "server/answers/arenas/fight_records.h"
#include "server/answers/social/friends.h"
#include "server/answers/social/player_card.h"
#include "server/answers/tasks/ranks.h"
#include "server/belongings.h"
#include "server/fights.h"
#include "server/formation.h"
#include "server/mail.h"
#include "server/people.h"
#include "server/veteran.h"

// A ladder of made-up players. Each has the number of the rank where it began, and a team as strong
// as that rank; `moved` holds the ranks that have changed hands. A winner from below swaps places.
namespace server {
using vyn::ArenaSide, vyn::CampaignType, vyn::mid;

namespace {
constexpr int ladderSize = 300;
}

STARTS_WITH("arena") { return {{"rank", ladderSize + 1}, {"best_rank", ladderSize + 1}}; }
STARTS_DAY_WITH("arena_tickets") { return ArenaSide::fullTickets; }
STARTS_DAY_WITH("arena_bought") { return 0; }

namespace {

constexpr int keptRecords = 10, opponentMoved = 31'001;
constexpr int64_t idsInRegion = 100'000, lastRobot = 25'000;

// -- The ladder

int arenaRank(const Value& player) { return player["arena"]["rank"].toInt(); }

int holderOf(const Value& player, int rank) {
  return player["arena"]["moved"][std::to_string(rank)].toInt(rank);
}

int rankOfRival(const Value& player, int number) {
  for (int rank = 1; rank <= ladderSize + 1; ++rank) {
    if (rank != arenaRank(player) && holderOf(player, rank) == number) return rank;
  }
  throw Refusal{notPossible};
}

// From 8 at the foot of the ladder to 100 at its top, ever more steeply.
int rivalLevel(int number) {
  const int climbed = ladderSize + 1 - number;
  return 8 + 92 * climbed * climbed / (ladderSize * ladderSize);
}

int64_t rivalTableID(int number) {
  return otherPlayer(number, 1)["player_id"].integer() % idsInRegion;
}

int rivalNumber(const Value& id) {
  const int64_t number = id.integer() % idsInRegion - rivalTableID(0);
  if (number < 1 || number > ladderSize) throw Refusal{notPossible};
  return static_cast<int>(number);
}

std::vector<Ref<Unit>> rivalTeam(int number) {
  constexpr int firstHero = 10001001, kinds = 16;
  const int level = rivalLevel(number), step = 1 + 2 * (number / kinds % 4);  // odd: none twice
  std::vector<Ref<Unit>> team;
  for (int id = 1; id <= 5; ++id) {
    team.push_back(Hero::fromTable(firstHero + (number + id * step) % kinds,
                                   {{"partner_id", id},
                                    {"level", level},
                                    {"star", std::min(1 + level / 20, 5)},
                                    {"color", 1 + level / 10}}));
  }
  return team;
}

Value rivalRecord(const Value& player, int number) {
  const bool isRobot = rivalTableID(number) <= lastRobot;
  Value rival = otherPlayer(number, std::max(rivalLevel(number), 10));
  for (const Ref<Unit>& hero : rivalTeam(number)) {
    Value record = hero->toParams().set("force", hero->getZhandouli());
    if (isRobot) record.set("partner_id", hero->getTableID());
    rival.edit("heros").set(std::to_string(hero.as<Hero>()->getHeroID()), record);
  }
  return rival.set("table_id", rivalTableID(number))
      .set("is_robot", isRobot ? 1 : 0)
      .set("rank", rankOfRival(player, number))
      .set("win", (ladderSize - number) * 2 + number % 7);
}

void swapWithRival(Value& player, int number) {
  const int theirs = rankOfRival(player, number), own = arenaRank(player);
  Value& arena = player.edit("arena");
  arena.edit("moved").set(std::to_string(own), number);
  arena.set("rank", theirs).remove("offered");
}

// One from each third of the ranks within reach, the strongest first.
void drawOpponents(Value& player) {
  const int rank = arenaRank(player), third = std::max(rank / 10, 1);
  Value offered = Value::list();
  for (int part = 3; part >= 1; --part) {
    const int drawn = rank - part * third + engine::dice().whole(0, third - 1);
    if (drawn >= 1) offered.add(holderOf(player, drawn));
  }
  player.edit("arena").set("offered", offered);
}

Value opponents(Value& player) {
  if (!player["arena"].has("offered")) drawOpponents(player);
  Value list = Value::list();
  for (int number : player["arena"]["offered"].integers()) list.add(rivalRecord(player, number));
  return list;
}

// -- Tickets

void requireArena(const Value& player) {
  if (!std::ranges::count(openFunctions(player), vyn::FunctionID::ID_ARENA)) {
    throw Refusal{notPossible};
  }
}

Value arenaTickets(const Value& player) {
  return {{"left_time", player["arena_tickets"]},
          {"buy_num", player["arena_bought"]},
          {"last_match_time", player["arena"]["last_match_time"].integer()}};
}

bool isArenaCoolingDown(const Value& player, int64_t now) {
  return player["arena_tickets"].toInt() < ArenaSide::fullTickets &&
         now < player["arena"]["last_match_time"].integer() + ArenaSide::coolDown;
}

void requireChallenge(const Value& player, int64_t now) {
  requireArena(player);
  const int64_t second = now - startOfDay(dayOf(now));
  const bool isCounting =
      vyn::tables::misc->arenaTime1 < second && second < vyn::tables::misc->arenaTime2;
  if (isCounting || player["arena_tickets"].toInt() <= 0 || isArenaCoolingDown(player, now)) {
    throw Refusal{notPossible};
  }
}

// -- Fights and their records

void keepArenaRecord(Value& player, int number, bool isAttack, bool hasWon,
                     const std::string& report, int64_t now) {
  const int id = player["arena"]["last_record"].toInt() + 1;
  Value record{{"id", id},
               {"time", now},
               {"is_attack", isAttack ? 1 : 0},
               {"win", hasWon ? 1 : 0},
               {"report_key", std::to_string(now) + "_" + std::to_string(id)},
               {"rival", number},
               {"content", report}};
  const auto addSide = [&record](const std::string& side, const Value& who) {
    record.set(side + "name", who["player_name"].text())
        .set(side + "avatar", who["avatar_id"].integer())
        .set(side + "avatar_frame", who["avatar_frame_id"].integer());
    for (const char* field : {"lev", "conquer_lev", "conquer_loop_id"}) {
      record.set(side + field, who[field].integer());
    }
  };
  addSide(isAttack ? "attack_" : "defend_", asOthersSee(player));
  addSide(isAttack ? "defend_" : "attack_", rivalRecord(player, number));
  Value records = Value::list().add(record);
  for (const Value& older : player["arena"]["records"]) {
    if (records.size() < keptRecords) records.add(older);
  }
  player.edit("arena").set("last_record", id).set("records", records);
}

Value arenaRecord(const Value& player, const char* field, const Value& wanted) {
  for (const Value& record : player["arena"]["records"]) {
    if (record[field].text() == wanted.text()) return record;
  }
  return {};
}

Value withoutReport(Value record) {
  record.remove("content");
  record.remove("rival");
  return record;
}

bool mayAvenge(const Value& player, int number) {
  return std::ranges::any_of(player["arena"]["records"], [number](const Value& record) {
    return record["rival"].toInt() == number && record["is_attack"].toInt() == 0 &&
           record["win"].toInt() == 0;
  });
}

// Refuses an opponent who isn't on offer.
int challengedRival(const Value& player, const Value& id, const Value& isAvenge, int64_t now) {
  requireChallenge(player, now);
  const int number = rivalNumber(id);
  const bool isOffered = std::ranges::count(player["arena"]["offered"].integers(), number) > 0;
  if (isAvenge.toInt() == 1 ? !mayAvenge(player, number) : !isOffered) throw Refusal{opponentMoved};
  return number;
}

void awaitAttack(Value& player, int64_t now) {
  player.edit("arena").set("attack_at", now + engine::dice().whole(20 * 60, 3 * 3600));
}

Value settleChallenge(Value& player, int number, const Value& request, const std::string& report,
                      int star, int64_t now) {
  settleFight(player, {CampaignType::ARENA, 0, star, request["formation"], request["pet_id"]});
  player.set("arena_tickets", player["arena_tickets"].toInt() - 1);
  if (star > 0 && rankOfRival(player, number) < arenaRank(player)) swapWithRival(player, number);
  keepArenaRecord(player, number, true, star > 0, report, now);
  awaitAttack(player, now);

  const int best = player["arena"]["best_rank"].toInt(), rank = arenaRank(player);
  const int crystals = rank < best ? vyn::tables::arenaReward->climbReward(best, rank) : 0;
  earn(player, "crystal", crystals);
  Value& arena = player.edit("arena");
  arena.set("best_rank", std::min(best, rank)).set("last_match_time", now);
  arena.set("fight_times", arena["fight_times"].toInt() + 1);
  // Who has never chosen a defence is defended by the first team that attacked.
  if (arena["defense"].empty()) {
    arena.set("defense", vyn::splitToNumber(request["formation"].text(), '|'));
    arena.set("pet_id", request["pet_id"].integer());
  }
  return {{"is_win", star > 0 ? 1 : 0}, {"award_crystal", crystals}};
}

void attackPlayer(Value& player, Game& game, int number) {
  const Value arena = player["arena"];
  const Value report = fightOut(CampaignType::ARENA, rivalTeam(number),
                                loadTeam(player, arena["defense"], arena["pet_id"]),
                                engine::dice().whole(1, 1'000'000));
  const bool hasHeld = report["star"].toInt() == 0;
  if (!hasHeld && rankOfRival(player, number) > arenaRank(player)) swapWithRival(player, number);
  keepArenaRecord(player, number, false, hasHeld, toJson(report), game.now());
  pushNotice(game, vyn::NoticeType::ARENA, Value::record());
}

const Registered<EachSecond> rivalsAttack{{[](Value& player, Game& game) {
  const int64_t due = player["arena"]["attack_at"].integer();
  if (due == 0 || game.now() < due) return;
  awaitAttack(player, game.now());
  const int from = std::min(arenaRank(player) + engine::dice().whole(1, 8), ladderSize + 1);
  if (from == arenaRank(player)) return;
  try {
    attackPlayer(player, game, holderOf(player, from));
  } catch (const Refusal&) {
    // A defender has left the player: nobody attacks until there is a whole team again.
    player.edit("arena").remove("defense");
  }
}}};

const Registered<AtNewDay> arenaPrizes{{[](Value& player, Game&, int64_t) {
  const vyn::ArenaRewardTable& prizes = *vyn::tables::arenaReward;
  const int band = prizes.getID(arenaRank(player));
  if (player["arena"]["fight_times"].toInt() == 0 || band == 0) return;
  Mail mail{.title = "Your arena prize",
            .content = "You ended the day at rank " + std::to_string(arenaRank(player)) + ".",
            .money = {{"crystal", prizes.dailyCrystal(band)},
                      {"mana", prizes.dailyMana(band)},
                      {"arena_coin", prizes.dailyArenaCoin(band)}}};
  for (const auto& [item, count] : prizes.dailyItems(band)) mail.items.push_back({item, count});
  sendMail(player, mail);
}}};

const Registered<OwnRanking> arenaRanking{
    {vyn::SubRankType::ARENA_RANK, [](const Value& player) {
       constexpr int shown = 50;
       Value list = Value::list();
       for (int rank = 1; rank <= shown; ++rank) {
         const int number = holderOf(player, rank);
         list.add(rank == arenaRank(player)
                      ? asOthersSee(player)
                      : otherPlayer(number, std::max(rivalLevel(number), 10)));
       }
       return Value{{"my_rank", arenaRank(player)}, {"rank_info", list}};
     }}};

const Registered<OwnCardPage> arenaOnCard{
    {vyn::PlayerCardButtonStyle::BATTLE_RECORD, [](const Value& player, Value& reply) {
       for (const Value& record : player["arena"]["records"]) {
         const char* enemy = record["is_attack"].toInt() == 1 ? "defend_name" : "attack_name";
         reply.edit("arena_records")
             .add({{"enemy_name", record[enemy]},
                   {"is_win", record["win"]},
                   {"time", record["time"]}});
       }
     }}};

void placeOnLadder(Value& player, int rank) {
  if (rank != arenaRank(player)) swapWithRival(player, holderOf(player, rank));
  player.edit("arena").set("best_rank", rank);
}

}  // namespace

ANSWER(mid::LOAD_ARENA) {
  requireArena(player);
  Value reply = arenaTickets(player).set("enemies", opponents(player));
  for (const char* field :
       {"rank", "best_rank", "pet_id", "set_formation_time", "fight_times", "refresh_time"}) {
    reply.set(field, player["arena"][field].integer());
  }
  return reply.set("defense", player["arena"]["defense"].integers()).set("server_time", game.now());
}

ANSWER(mid::LOAD_ARENA_PLAYER_LIST) {
  requireArena(player);
  drawOpponents(player);
  return {{"enemies", opponents(player)}};
}

ANSWER(mid::ARENA_REFRESH) {
  requireArena(player);
  const int64_t passed = game.now() - player["arena"]["refresh_time"].integer();
  if (request["keep_buff"].toInt() == 1) {
    pay(player, "crystal", vyn::tables::misc->arenaRefreshCrystal);
  } else if (passed < vyn::tables::misc->arenaRefreshDuration) {
    throw Refusal{notPossible};
  }
  player.edit("arena").set("refresh_time", game.now());
  drawOpponents(player);
  return {{"enemies", opponents(player)}, {"refresh_time", game.now()}};
}

ANSWER(mid::ARENA_BUY_TICKET) {
  const int bought = player["arena_bought"].toInt();
  if (player["arena_tickets"].toInt() > 0 ||
      bought >= vyn::tables::vip->numArena(player["vip"].integer())) {
    throw Refusal{notPossible};
  }
  pay(player, "crystal", vyn::tables::refreshCost->buyArenaCost(bought + 1));
  player.set("arena_tickets", ArenaSide::fullTickets).set("arena_bought", bought + 1);
  return arenaTickets(player);
}

ANSWER(mid::ARENA_RESET_TIMER) {
  const bool mayReset = vyn::tables::vip->arenaReset(player["vip"].integer()) ||
                        player["privilege_month_card_end"].integer() > 0;
  if (!mayReset || !isArenaCoolingDown(player, game.now())) throw Refusal{notPossible};
  pay(player, "crystal", vyn::tables::misc->arenaRefreshCost);
  player.edit("arena").set("last_match_time", 0);
  return arenaTickets(player);
}

ANSWER(mid::SAVE_ARENA_DEFENSE) {
  requireArena(player);
  checkFormation(player, {{"formation", request["heroIDs"]}, {"pet_id", request["pet_id"]}});
  player.edit("arena")
      .set("defense", request["heroIDs"].integers())
      .set("pet_id", request["pet_id"].integer())
      .set("set_formation_time", game.now());
  return Value::record();
}

ANSWER(mid::query_arena_formation) {
  return rivalRecord(player, rivalNumber(request["other_player_id"]));
}

ANSWER(mid::ARENA_PRE_FIGHT) {
  requireChallenge(player, game.now());
  if (request.has("enemy_id")) challengedRival(player, request["enemy_id"], 0, game.now());
  return Value::record();
}

ANSWER(mid::START_FIGHT) {
  const int number = challengedRival(player, request["enemy_id"], request["is_avenge"], game.now());
  const Value enemy = rivalRecord(player, number);
  const Value report =
      fightOut(CampaignType::ARENA, loadTeam(player, request["formation"], request["pet_id"]),
               rivalTeam(number), engine::dice().whole(1, 1'000'000));
  const std::string text = toJson(report);
  return settleChallenge(player, number, request, text, report["star"].toInt(), game.now())
      .set("battle_report", reportList(text))
      .set("enemy_formation", enemy);
}

ANSWER(mid::LOAD_ARENA_FIGHT_RECORDS) {
  if (request.has("id")) {
    const bool isOwn = request["fighter_id"].integer() == player["player_id"].integer();
    const Value shared = isOwn ? arenaRecord(player, "id", request["id"]) : Value();
    if (shared.empty()) return {{"records", Value::record()}};
    return {{"records", withoutReport(shared).set("report", reportList(shared["content"]))}};
  }
  Value records = Value::list();
  for (const Value& record : player["arena"]["records"]) records.add(withoutReport(record));
  return {{"records", records}};
}

ANSWER(mid::LOAD_ARENA_FIGHT_REPORT) {
  refuseOthers(request, player);
  const Value record = arenaRecord(player, "report_key", request["report_key"]);
  if (record.empty()) return Value::record();
  return {{"report", reportList(record["content"])}};
}

ANSWER(mid::ARENA_GET_RCORD_PLAYER_INFO) {
  constexpr int rankTooLow = 3;
  const int number = arenaRecord(player, "id", request["id"])["rival"].toInt();
  Value rival = rivalRecord(player, number);
  const bool isAbove = rival["rank"].toInt() < arenaRank(player);
  rival.set("can_avenge", isAbove && mayAvenge(player, number) ? 1 : 0);
  return {{"records", rival.set("avenge_type", isAbove ? 0 : rankTooLow)}};
}

VETERAN(arena, Features) {
  placeOnLadder(player, 240);
  Value defense = Value::list();
  for (const Value& hero : player["heros"]) {
    if (defense.size() < 5) defense.add(hero["partner_id"]);
  }
  player.edit("arena").set("defense", defense);
}

PREPARATION(arena_rank) { placeOnLadder(player, words[0].toInt()); }
PREPARATION(arena_tickets) { player.set("arena_tickets", words[0].toInt()); }
// The holder of that rank attacks a defence of one hero.
PREPARATION(arena_attack) {
  const Value first = player["arena"]["defense"][0];
  player.edit("arena").set("defense", Value::list().add(first));
  attackPlayer(player, game, holderOf(player, words[0].toInt()));
}

}  // namespace server
