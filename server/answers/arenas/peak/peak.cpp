// Three levels. The best of the lower two play promotion matches against the last of the next.
#include "base/tables/misc.h"
#include "base/tables/refresh_cost.h"
#include "game/arenas/peak/peak_arena.h"
#include "game/arenas/peak/peak_tables.h"
#include "names/NoticeType.h"
#include "names/PlayerCardButtonStyle.h"
#include "names/mid.h"
#include "server/answers/arenas/fight_records.h"
#include "server/answers/arenas/peak/match.h"
#include "server/answers/social/player_card.h"
#include "server/belongings.h"
#include "server/bought_tries.h"
#include "server/mail.h"
#include "server/people.h"
#include "server/veteran.h"

namespace server {
using vyn::mid, vyn::PeakArena;

namespace {

constexpr FightRecords peakRecords{.key = "peak", .max = 5};  // each has up to three reports
constexpr Ladder peakLadders[] = {
    {.key = "peak_1", .size = 200, .baseNumber = 1000, .lowestLevel = 25, .highestLevel = 70},
    {.key = "peak_2", .size = 100, .baseNumber = 1210, .lowestLevel = 60, .highestLevel = 88},
    {.key = "peak_3", .size = 60, .baseNumber = 1320, .lowestLevel = 82, .highestLevel = 100}};
constexpr int topLevel = std::size(peakLadders);

const vyn::PeakArenaRankTable& peakLevels() { return *vyn::tables::peakArenaRank; }

PeakLeague leagueOf(int level) {
  const bool hasPoints = peakLevels().type(level) == vyn::PeakArenaRankTable::ByPoints;
  return {peakLadders[std::clamp(level, 1, topLevel) - 1],
          hasPoints ? peakLevels().score(level) : 0};
}

int peakLevel(const Value& player) { return player["peak"]["level"].toInt(); }
PeakLeague ownLeague(const Value& player) { return leagueOf(peakLevel(player)); }

// All of the higher levels stand before the player.
int regionRank(const Value& player) {
  int rank = ownLeague(player).rank(player);
  for (int level = peakLevel(player) + 1; level <= topLevel; ++level) {
    rank += leagueOf(level).ladder.size;
  }
  return rank;
}

// -- Promotion

bool isInPromotion(const Value& player, int64_t now) {
  return now < player["peak"]["promotion"]["promote_end_time"].integer();
}

int opponentsLevel(const Value& player, int64_t now) {
  return peakLevel(player) + (isInPromotion(player, now) ? 1 : 0);
}

void offerPromotion(Value& player, int64_t now) {
  const int level = peakLevel(player);
  if (level == topLevel || isInPromotion(player, now)) return;
  if (ownLeague(player).rank(player) > peakLevels().score(level)) return;
  player.edit("peak").set(
      "promotion",
      {{"promote_end_time", now + OneDaySec}, {"promote_challenge_times", 0}, {"promote_wins", 0}});
}

void countPromotionMatch(Value& player, bool isWon, int64_t now) {
  const int level = peakLevel(player), needed = peakLevels().winsNeeded(level);
  Value& promotion = player.edit("peak").edit("promotion");
  const int played = promotion["promote_challenge_times"].toInt() + 1;
  const int wins = promotion["promote_wins"].toInt() + (isWon ? 1 : 0);
  promotion.set("promote_challenge_times", played).set("promote_wins", wins);
  promotion.set("last_promote_fight_time", now);
  if (wins < needed && played - wins < needed) return;
  player.edit("peak").set("promotion", {}).set("level", wins < needed ? level : level + 1);
}

// -- Challenges

const BoughtTries boughtChallenges{"peak_kept"};

int freePeakTimes(const Value& player) {
  return peakLevels().challengeNum(peakLevel(player)) - player["peak_used"].toInt();
}
int64_t peakTimesLeft(const Value& player) {
  return boughtChallenges.left(player, freePeakTimes(player));
}

bool isResting(const Value& player, int64_t now) {
  return now <
         player["peak"]["last_fight_time"].integer() + peakLevels().coolTime(peakLevel(player));
}

// Refuses when the player may not meet this opponent now.
int challengedPeakRival(const Value& player, const Value& id, int64_t now) {
  requirePeak(player);
  const bool mustWait =
      isInPromotion(player, now)
          ? now < player["peak"]["promotion"]["last_promote_fight_time"].number() +
                      vyn::tables::misc->peakPromoCoolTime
          : peakTimesLeft(player) <= 0 || isResting(player, now);
  if (mustWait) throw Refusal{notPossible};
  return leagueOf(opponentsLevel(player, now)).offeredRival(player, id);
}

Value peakRankInfo(const Value& player) {
  return {{"rank_level", peakLevel(player)},
          {"rank", ownLeague(player).rank(player)},
          {"region_rank", regionRank(player)},
          {"rank_point", ownLeague(player).points(player)}};
}

Value peakStanding(const Value& player, int64_t now) {
  const bool isPromoting = isInPromotion(player, now);
  Value base = isPromoting ? player["peak"]["promotion"] : Value();
  base.set("mode", isPromoting ? PeakArena::promotionMode : 1)
      .set("buy_times", player["peak_bought"])
      .set("left_times", peakTimesLeft(player))
      .set("last_fight_time", player["peak"]["last_fight_time"]);
  return {{"rank_info", peakRankInfo(player)}, {"base_info", base}};
}

// -- Records

void keepPeakRecord(Value& player, const PeakMatch& match, const Value& rival, bool isAttack,
                    int64_t now) {
  const Value self = asOthersSee(player);
  Value wins;
  for (const int star : match.stars) wins.add(star > 0 ? 1 : 0);
  const bool isPromotion = isAttack && isInPromotion(player, now);
  peakRecords.add(player,
                  {{"is_win", match.isWon == isAttack ? 1 : 0},
                   {"mode", isPromotion ? PeakArena::promotionMode : 1},
                   {"attack_player_info", isAttack ? self : rival},
                   {"defense_player_info", isAttack ? rival : self},
                   {"kept",
                    {{"reports", match.reports},
                     {"wins", wins},
                     {"attack_formations", formationsOf(match.attackers)},
                     {"defense_formations", formationsOf(match.defenders)}}}},
                  now);
}

std::string keyOfRound(const Value& record, size_t round) {
  return record["report_key"].text() + "/" + std::to_string(round + 1);
}

// Leaves out reports that aren't kept any more.
Value reportsByKeys(const Value& player, const Value& keys) {
  Value found = Value::list();
  for (const Value& record : peakRecords.all(player)) {
    const Value& reports = record["kept"]["reports"];
    for (size_t round = 0; round < reports.size(); ++round) {
      if (!isInTable(keys.texts(), keyOfRound(record, round))) continue;
      found.add({{"content", reports[round]}});
    }
  }
  return found;
}

// -- What happens by itself

void attackPeakPlayer(Value& player, World& world, int number) {
  const PeakLeague league = ownLeague(player);
  const std::optional<PeakMatch> match =
      attackPeakDefense(player, league.teams(number), Value(player["peak"]["defense"]));
  if (!match) return;
  league.settle(player, number, !match->isWon);
  keepPeakRecord(player, *match, league.ladder.person(number), false, world.now());
  world.pushNotice(vyn::NoticeType::TOP);
}

const Registered<EachSecond> peakRivalsAttack{{[](Value& player, World& world) {
  if (peakRecords.all(player).empty()) return;
  if (const int number = ownLeague(player).dueAttacker(player, world.now())) {
    attackPeakPlayer(player, world, number);
  }
}}};

const Registered<AtNewDay> peakPrizes{{[](Value& player, World& world, int64_t passed) {
  if (peakRecords.all(player).empty()) return;
  // The first of a level has nobody left to beat, so promotion is offered again each day.
  offerPromotion(player, world.now());
  sendDailyPrize(player, *vyn::tables::peakArenaReward, regionRank(player), "Your peak prize",
                 passed);
}}};

const Registered<AtNewWeek> peakWeek{{[](Value& player, World& world, int64_t) {
  constexpr size_t keptWeeks = 10;
  if (peakRecords.all(player).empty()) return;
  const int rank = regionRank(player);
  Value weeks = Value::list().add({{"rank", rank}, {"time", world.now()}});
  for (const Value& older : player["peak"]["weeks"]) {
    if (weeks.size() < keptWeeks) weeks.add(older);
  }
  player.edit("peak").set("weeks", weeks);

  const vyn::LegendKuafuGiftTable& gifts = *vyn::tables::legendKuafuGift;
  const int id = peakLevel(player) == topLevel ? gifts.getID(rank) : 0;
  if (id == 0) return;
  sendRankPrize(player, "week", rank,
                {.title = "A gift from the summit",
                 .money = {{"crystal", gifts.crystal(id)}, {"mana", gifts.mana(id)}}});
}}};

template <int level>
constexpr ArenaPlayers rivalsOfLevel{
    peakLadders[level - 1].baseNumber + 1, peakLadders[level - 1].size,
    [](int one) { return peakLadders[level - 1].personOfAll(one); }};
const Registered<ArenaPlayers> cardsOfPeak1{rivalsOfLevel<1>}, cardsOfPeak2{rivalsOfLevel<2>},
    cardsOfPeak3{rivalsOfLevel<3>};

const Registered<OwnCardPage> peakWeeksOnCard{
    {vyn::PlayerCardButtonStyle::HISTORY, [](const Value& player, Value& reply) {
       reply.set("super_arena_performance", player["peak"]["weeks"]);
     }}};
const Registered<OwnCardPage> peakMatchesOnCard{
    {vyn::PlayerCardButtonStyle::BATTLE_RECORD, [](const Value& player, Value& reply) {
       for (const Value& record : peakRecords.all(player)) {
         const bool isAttack = record["attack_player_info"]["player_id"] == player["player_id"];
         const Value& enemy = record[isAttack ? "defense_player_info" : "attack_player_info"];
         reply.edit("super_arena_records")
             .add({{"enemy_name", enemy["player_name"]},
                   {"is_win", record["is_win"]},
                   {"time", record["time"]}});
       }
     }}};

}  // namespace

INITIAL_VALUE("peak") { return {{"level", 1}}; }
INITIAL_VALUE("peak_1") { return leagueOf(1).beginning(); }
INITIAL_VALUE("peak_2") { return leagueOf(2).beginning(); }
INITIAL_VALUE("peak_3") { return leagueOf(3).beginning(); }
DAILY_RESET("peak_used") { return 0; }
DAILY_RESET("peak_bought") { return 0; }

ANSWER(mid::LOAD_PEAK_ARENA) {
  requirePeak(player);
  return peakStanding(player, world.now()).set("defense", player["peak"]["defense"].texts());
}

ANSWER(mid::PEAK_CHANGE_TEAMS) {
  requirePeak(player);
  loadRoundTeams(player, request["formations"]);
  player.edit("peak").set("defense", request["formations"].texts());
  return Value::record();
}

ANSWER(mid::MATCH_ENEMIES) {
  requirePeak(player);
  const int level = opponentsLevel(player, world.now());
  const PeakLeague league = leagueOf(level);
  if (level == peakLevel(player)) league.ladder.drawAgain(player);
  Value matches = Value::list();
  for (const int number : league.offered(player)) {
    matches.add({{"player_info", league.ladder.person(number)},
                 {"rank_info",
                  {{"rank_level", level},
                   {"rank", league.rankOf(player, number)},
                   {"rank_point", league.pointsOf(number)}}}});
  }
  return {{"match_infos", matches}};
}

ANSWER(mid::GET_ENEMY_TEAM) {
  const PeakLeague league = leagueOf(opponentsLevel(player, world.now()));
  return {{"defense", formationsOf(league.teams(league.ladder.numberOf(request["enemy_id"])))}};
}

ANSWER(mid::GET_PEAK_INFO) {
  requirePeak(player);
  return ownLeague(player).ranking(player);
}

ANSWER(mid::BUY_PEAK_TIMES) {
  requirePeak(player);
  const int bought = player["peak_bought"].toInt() + 1;
  const int price = vyn::tables::refreshCost->peakCost(bought);
  if (peakTimesLeft(player) > 0 || price == 0) throw Refusal{notPossible};
  pay(player, "crystal", price);
  player.set("peak_bought", bought);
  boughtChallenges.add(player, PeakArena::boughtTimes, price);
  player.edit("peak").remove("last_fight_time");
  return Value::record();
}

ANSWER(mid::RESET_PEAK_TIME) {
  if (!isResting(player, world.now())) throw Refusal{notPossible};
  pay(player, "crystal", vyn::tables::misc->topRefreshCost);
  player.edit("peak").remove("last_fight_time");
  return Value::record();
}

// The challenge is taken with the result, so one that is never fought costs nothing.
ANSWER(mid::PEAK_START_FIGHT) {
  challengedPeakRival(player, request["enemy_id"], world.now());
  loadRoundTeams(player, request["formations"]);
  ownLeague(player).ladder.scheduleAttack(player, world.now());
  return peakStanding(player, world.now()).set("seed", peakSeed(player));
}

ANSWER(mid::PEAK_FIGHT_RESULT) {
  if (isOldPeakRival(request["enemy_id"])) return takeOldPeakResult(request, player, world);
  const int64_t now = world.now();
  const int number = challengedPeakRival(player, request["enemy_id"], now);
  const PeakLeague league = leagueOf(opponentsLevel(player, now));
  const PeakMatch match = takePeakMatch(player, request, league.teams(number));
  keepPeakRecord(player, match, league.ladder.person(number), true, now);
  league.ladder.drawAgain(player);
  if (isInPromotion(player, now)) {
    countPromotionMatch(player, match.isWon, now);
  } else {
    boughtChallenges.use(player, freePeakTimes(player));
    player.set("peak_used", player["peak_used"].toInt() + 1);
    player.edit("peak").set("last_fight_time", now);
    league.settle(player, number, match.isWon);
    if (match.isWon) offerPromotion(player, now);
  }
  // A player who has never chosen a defence is defended by the first teams that attacked.
  if (!player["peak"].has("defense")) player.edit("peak").set("defense", roundTeamTexts(request));
  return Value::record();
}

ANSWER(mid::PEAK_RECORDS) {
  if (request.has("report_keys")) {
    return {{"reports", reportsByKeys(player, request["report_keys"])}};
  }
  Value keys = oldPeakReportKeys(player);
  for (const Value& record : peakRecords.all(player)) {
    keys.add({{"report_key", record["report_key"]},
              {"attacker_player_id", record["attack_player_info"]["player_id"]}});
  }
  return keys;
}

ANSWER(mid::PEAK_RECORDS_LIST) { return {{"records", peakRecords.listed(player)}}; }

ANSWER(mid::PEAK_RECORDS_DETAIL) {
  const int64_t own = player["player_id"].integer();
  const Value record = peakRecords.find(player, "record_id", request["record_id"]);
  if (!record || request["player_id"].integer(own) != own) return Value::record();
  Value detail = record["kept"];
  for (size_t round = 0; round < detail["wins"].size(); ++round) {
    detail.edit("report_keys").add(keyOfRound(record, round));
  }
  return detail.set("reports", {});
}

VETERAN(peak, Features) {
  leagueOf(1).ladder.place(player, 160);
  player.edit("peak").set("defense", dealtTeams(player));
}

// A level, and the rank there or the points.
PREPARATION(peak_rank) {
  player.edit("peak").set("level", words[0].toInt());
  const PeakLeague league = ownLeague(player);
  if (league.firstPoints == 0) return league.ladder.place(player, words[1].toInt());
  player.edit(league.ladder.key).set("points", words[1].toInt());
}
PREPARATION(peak_promotion) {
  ownLeague(player).ladder.place(player, 2);
  offerPromotion(player, world.now());
}
PREPARATION(peak_used) { player.set("peak_used", words[0].toInt()); }
// The holder of that rank attacks.
PREPARATION(peak_attack) {
  attackPeakPlayer(player, world, ownLeague(player).ladder.holderOf(player, words[0].toInt()));
}

}  // namespace server
