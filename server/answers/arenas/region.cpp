#include "server/answers/arenas/region.h"

#include <set>

#include "base/names/constants.h"
#include "base/tables/misc.h"
#include "base/text/text.h"
#include "engine/core/random.h"
#include "game/arenas/region/region_prizes.h"
#include "game/battle/team/team_sources.h"
#include "names/CampaignType.h"
#include "names/FunctionID.h"
#include "names/PlayerCardButtonStyle.h"
#include "names/mid.h"
#include "server/answers/arenas/fight_records.h"
#include "server/answers/social/chat.h"
#include "server/answers/social/player_card.h"
#include "server/deeds.h"
#include "server/fights.h"
#include "server/mail.h"
#include "server/veteran.h"

// The ranked fights. An opponent who was found stays until the fight is over, and only then does it
// count as one of the day's.
namespace server::region {
using vyn::CampaignType, vyn::mid, vyn::RegionExchangeTable, vyn::RegionMissionTable;
namespace tables = vyn::tables;

DAILY_RESET("region_fights") { return 0; }

namespace {

constexpr FightRecords rankedRecords{.key = "region_records"};
constexpr int shownRanks = 50;

const Value& seasonOf(const Value& player) { return player["region_arena"]; }
int ownPoints(const Value& player) { return seasonOf(player)["point"].toInt(); }

void raise(Value& record, std::string_view field, int by = 1) {
  record.set(field, std::max(record[field].toInt() + by, 0));
}

// -- Prizes

int levelOf(const Value& player) {
  return tables::regionArenaLevel->getPlayerArenaLevel(seasonOf(player)["star"].toInt());
}

void mailDailyPrize(Value& player) {
  Mail mail{.title = "Your region arena prize", .content = "For your last day of ranked fights."};
  for (const vyn::Reward& part : vyn::dailyPrizeOfLevel(levelOf(player))) {
    mail.add({part.id, part.count});
  }
  sendMail(player, mail);
}

void mailSeasonPrize(Value& player) {
  const int rank = RivalRanking::atEnd().rankOf(ownPoints(player));
  const int band = tables::regionArenaNewAward->bands.getID(rank);
  Mail mail{.title = "The region arena's season is over"};
  for (const vyn::Reward& part : vyn::seasonPrizeOfBand(band, levelOf(player))) {
    mail.add({part.id, part.count});
  }
  sendRankPrize(player, "season", rank, mail);
  const Value result{{"rank", rank}, {"time", seasonOf(player)["end"]}};
  player.edit("region_seasons").add(result);
}

// -- Missions

// With dice seeded by the day, so that looking at the missions changes nobody's luck.
int drawMission(const Value& taken, int64_t day) {
  const vyn::RegionMissionTable& table = *tables::regionMission;
  std::vector<double> weights;
  for (int id : table.ids()) {
    const bool isTaken = isInTable(taken.integers(), id);
    weights.push_back(isTaken ? 0 : table.weight(id));
  }
  engine::Dice dice;
  dice.setSeed(static_cast<uint64_t>(day) * 16 + taken.size());
  return table.ids()[dice.weighted(weights)];
}

void addMission(Value& today, int64_t day) {
  const int id = drawMission(today["drawn"], day);
  today.edit("drawn").add(id);
  today.edit("open").add({{"mission_id", id}, {"count", 0}});
}

Value& missionsOf(Value& player, int64_t now) {
  constexpr int aDay = 3;
  Value& today = player.edit("region_missions");
  if (today["day"].integer() == dayOf(now)) return today;
  today = {{"day", dayOf(now)}};
  for (int i = 0; i < aDay; ++i) addMission(today, dayOf(now));
  return today;
}

// Removes a mission, and returns its progress. Refuses one that isn't open.
int takeMission(Value& today, int id) {
  for (size_t place = 0; place < today["open"].size(); ++place) {
    const Value mission = today["open"][place];
    if (mission["mission_id"].toInt() != id) continue;
    today.edit("open").remove(place);
    return mission["count"].toInt();
  }
  throw Refusal{notPossible};
}

void breakRunOfWins(Value& player, int64_t now) {
  Value& open = missionsOf(player, now).edit("open");
  for (size_t place = 0; place < open.size(); ++place) {
    const int id = open[place]["mission_id"].toInt();
    if (tables::regionMission->taskReq(id) == RegionMissionTable::WinsInARow &&
        open[place]["count"].toInt() < tables::regionMission->taskNum(id)) {
      open.edit(place).set("count", 0);
    }
  }
}

Value infoOf(Value& player, World& world) {
  turnSeason(player, world);
  const vyn::RegionSeason season(world.now());
  const Value today = missionsOf(player, world.now());
  Value info{{"is_close", season.isArenaClosed() ? 1 : 0},
             {"count", season.number()},
             {"day_count", season.day()},
             {"index", 1},
             {"total", rivals + 1},
             {"my_rank", RivalRanking(world.now()).rankOf(ownPoints(player))},
             {"daily_fight", player["region_fights"]},
             {"missions", today["open"]},
             {"mission_time", today["next_change"].integer()},
             {"defence_formation", player["region_defence"]["formation"].integers()},
             {"pet_id", player["region_defence"]["pet_id"].integer()},
             {"awards", seasonOf(player)["awards"].items()}};
  for (const char* field : {"point", "star", "win_times", "total_fight", "keep_win_times",
                            "exchange_times_1", "exchange_times_2", "exchange_times_3"}) {
    info.set(field, seasonOf(player)[field].toInt());
  }
  return info;
}

// -- Teams

std::vector<Ref<Hero>> rosterOf(Value& player) {
  std::vector<Ref<Hero>> own;
  for (const Value& record : Value(player["heros"])) {
    own.push_back(loadHero(player, record["partner_id"]));
  }
  return vyn::regionRoster(own, seasonOf(player)["awards"]);
}

std::vector<int> idsOfFormation(const Value& formation) {
  return formation.isList() ? formation.integers() : vyn::splitToNumber(formation.text(), '|');
}

// The team of {formation, pet_id}. Refuses one that the player can't field.
std::vector<Ref<Unit>> ownTeam(Value& player, const Value& chosen) {
  const std::vector<int> ids = idsOfFormation(chosen["formation"]);
  const std::vector<Ref<Hero>> heroes = vyn::pickByIDs(rosterOf(player), ids);
  std::set<int> kinds;
  for (const Ref<Hero>& hero : heroes) kinds.insert(hero->getFirstTableID());
  if (ids.empty() || ids.size() > vyn::MAX_TEAM_MEMBER_NUM || kinds.size() != ids.size()) {
    throw Refusal{notPossible};
  }
  std::vector<Ref<Unit>> team(heroes.begin(), heroes.end());
  if (chosen["pet_id"].integer() <= 0) return team;
  const Ref<Pet> pet = loadPet(player, chosen["pet_id"]);
  if (pet->isBorn() != 1) throw Refusal{notPossible};
  team.push_back(vyn::regionPet(*pet));
  return team;
}

std::vector<Ref<Unit>> teamOfRival(int number) {
  const std::vector<Ref<Hero>> heroes = vyn::regionHeroesOf(rivalHeroes(number));
  std::vector<Ref<Unit>> team(heroes.begin(), heroes.end());
  team.push_back(vyn::regionPetOf(rivalPet(number)));
  return team;
}

Value fightRanked(const std::vector<Ref<Unit>>& attack, const std::vector<Ref<Unit>>& defence) {
  return simulateFight(CampaignType::REGION_ARENA, attack, defence, newSeed());
}

// -- What a fight changes

void keepRankedRecord(Value& player, int number, bool isAttack, bool hasWon, int points,
                      const Value& report, int64_t now) {
  raise(player.edit("region_arena"), "point", points);
  rankedRecords.add(player,
                    duelRecord(player, rival(number), isAttack, hasWon)
                        .set("point", points)
                        .set("kept", toJson(report)),
                    now);
}

// Beating a better rival brings more points, and losing to one costs fewer.
int pointsAtStake(const Value& player, int number, bool hasWon, int64_t now) {
  const int lead = std::clamp((RivalRanking(now).pointsOf(number) - ownPoints(player)) / 5, -8, 8);
  return hasWon ? 20 + lead : -12 + lead / 2;
}

void countHeroes(Value& season, const std::vector<Ref<Unit>>& team, bool hasWon) {
  for (const Ref<Unit>& unit : team) {
    if (unit->isPet()) continue;
    Value& used = season.edit("heros").edit(std::to_string(unit->getFirstTableID()));
    used.set("table_id", unit->getTableID()).set("star", unit->getStar());
    raise(used, "region_arena_times");
    raise(used, "win_times", hasWon);
  }
}

Value settleRanked(Value& player, World& world, int number, const std::vector<Ref<Unit>>& team,
                   const Value& report) {
  constexpr int runForTwoStars = 3;
  const bool hasWon = report["star"].toInt() > 0;
  keepRankedRecord(player, number, true, hasWon, pointsAtStake(player, number, hasWon, world.now()),
                   report, world.now());
  raise(player, "region_fights");
  Value& season = player.edit("region_arena");
  const int run = hasWon ? season["keep_win_times"].toInt() + 1 : 0;
  season.set("keep_win_times", run).remove("rival");
  raise(season, "star", !hasWon ? -1 : run >= runForTwoStars ? 2 : 1);
  raise(season, "total_fight");
  raise(season, "win_times", hasWon);
  countHeroes(season, team, hasWon);

  countFights(player, CampaignType::REGION_ARENA, 0, 1, hasWon);
  countForMissions(player, world.now(), RegionMissionTable::Fights);
  if (hasWon) {
    countForMissions(player, world.now(), RegionMissionTable::Wins);
    countForMissions(player, world.now(), RegionMissionTable::WinsInARow);
  } else {
    breakRunOfWins(player, world.now());
  }
  return {{"arena_info", infoOf(player, world)}};
}

// Refuses unless this rival was found for the player.
int foundRival(const Value& player, const Value& enemyID) {
  const int number = numberOf(enemyID);
  if (number != seasonOf(player)["rival"].toInt()) throw Refusal{matchIsOver};
  return number;
}

// A defence moves half the points of an attack, and no stars.
void attackDefence(Value& player, int64_t now) {
  const int number = RivalRanking(now).drawRival(ownPoints(player));
  const Value report =
      fightRanked(teamOfRival(number), ownTeam(player, Value(player["region_defence"])));
  const bool hasHeld = report["star"].toInt() == 0;
  keepRankedRecord(player, number, false, hasHeld, pointsAtStake(player, number, hasHeld, now) / 2,
                   report, now);
}

const Registered<AtNewDay> afterADayOfFights{{[](Value& player, World& world, int64_t) {
  if (player["region_fights"].toInt() == 0) return;
  mailDailyPrize(player);
  const vyn::RegionSeason season(world.now());
  if (season.isArenaClosed() || season.number() != seasonOf(player)["season"].toInt()) return;
  try {
    attackDefence(player, world.now());
  } catch (const Refusal&) {
    // Nobody attacks a player who has no whole defence.
  }
}}};

// -- Boosts

// The heroes whom a boost of this type can serve, by their table ids before awakening.
std::vector<int> candidatesFor(Value& player, int type) {
  const std::vector<Ref<Hero>> roster = rosterOf(player);
  std::vector<int> ids;
  if (type == RegionExchangeTable::Summon) {
    for (int number = 1; number <= rivals; ++number) {
      const int id = rivalHeroes(number)[0]["table_id"].toInt();
      if (!vyn::checkHeroExit(roster, id) && !isInTable(ids, id)) ids.push_back(id);
    }
    return ids;
  }
  for (const Ref<Hero>& hero : roster) {
    const bool fits = type == RegionExchangeTable::AddStar
                          ? hero->getStar() < vyn::MAX_STAR_LEVEL
                          : !hero->isAwaken() && hero->afterAwakenID() > 0;
    if (fits && !hero->isSuper()) ids.push_back(hero->getFirstTableID());
  }
  return ids;
}

Value& boostOf(Value& season, int tableID) {
  Value& awards = season.edit("awards");
  size_t place = 0;
  while (place < awards.size() && awards[place]["table_id"].toInt() != tableID) ++place;
  if (place == awards.size()) {
    awards.add({{"table_id", tableID}, {"is_summon", 0}, {"add_star", 0}, {"is_awake", 0}});
  }
  return awards.edit(place);
}

const Registered<OwnCardPage> seasonsOnCard{
    {vyn::PlayerCardButtonStyle::HISTORY, [](const Value& player, Value& reply) {
       reply.set("region_arena_performance", player["region_seasons"]);
     }}};
const Registered<OwnCardPage> rankedFightsOnCard{
    {vyn::PlayerCardButtonStyle::BATTLE_RECORD, [](const Value& player, Value& reply) {
       for (const Value& record : rankedRecords.all(player)) {
         const char* enemy = record["is_attack"].toInt() == 1 ? "defend_name" : "attack_name";
         reply.edit("region_arena_records")
             .edit("records")
             .add({{"enemy_name", record[enemy]},
                   {"is_win", record["win"]},
                   {"time", record["time"]}});
       }
     }}};

}  // namespace

void turnSeason(Value& player, World& world) {
  const vyn::RegionSeason season(world.now());
  if (seasonOf(player)["season"].toInt() == season.number()) return;
  if (seasonOf(player).has("season")) {
    endPlayoffs(player, world, vyn::RegionSeason(seasonOf(player)["end"].integer() - 1));
    endCasualSeason(player);
    if (seasonOf(player)["total_fight"].toInt() > 0) mailSeasonPrize(player);
  }
  const Value ahead = seasonOf(player)["ahead"];
  player.set("region_arena", {{"season", season.number()},
                              {"end", season.timeOf(vyn::PlayoffStage::Over)},
                              {"point", firstPoints + ahead["point"].toInt()},
                              {"star", ahead["star"].toInt()}});
}

void requireOpenArena(Value& player, World& world) {
  if (!isInTable(openFunctions(player), vyn::FunctionID::ID_ARENA) ||
      player["lev"].toInt() < vyn::regionArenaLevel()) {
    throw Refusal{notPossible};
  }
  turnSeason(player, world);
  if (vyn::RegionSeason(world.now()).isArenaClosed()) throw Refusal{isClosed};
}

void countForMissions(Value& player, int64_t now, int request) {
  Value& open = missionsOf(player, now).edit("open");
  for (size_t place = 0; place < open.size(); ++place) {
    const int id = open[place]["mission_id"].toInt();
    if (tables::regionMission->taskReq(id) == request) raise(open.edit(place), "count");
  }
}

ANSWER(mid::REGION_GET_ARENA_INFO) { return infoOf(player, world); }
ANSWER(mid::GET_REARENA_INFO) { return infoOf(player, world); }

ANSWER(mid::REARENA_LOAD_RANKS) {
  turnSeason(player, world);
  const RivalRanking standing(world.now());
  return {
      {"rank_list", standing.ranking(player, ownPoints(player), shownRanks)},
      {"my_rank", {{"rank", standing.rankOf(ownPoints(player))}, {"point", ownPoints(player)}}}};
}

ANSWER(mid::REARENA_MODIFY_DEFENCE) {
  requireOpenArena(player, world);
  ownTeam(player, request);
  const Value formation = idsOfFormation(request["formation"]), pet = request["pet_id"].integer();
  player.set("region_defence", {{"formation", formation}, {"pet_id", pet}});
  return {{"defence_formation", formation}, {"pet_id", pet}};
}

ANSWER(mid::REARENA_MATCH_ENEMY) {
  requireOpenArena(player, world);
  const bool isPractice = request["is_practice"].number() != 0;
  if (!isPractice && player["region_fights"].toInt() >= tables::misc->regionTimesLeft) {
    throw Refusal{noFightsLeft};
  }
  const RivalRanking standing(world.now());
  const int drawn = standing.drawRival(ownPoints(player));
  Value& season = player.edit("region_arena");
  const int number = isPractice ? drawn : season["rival"].toInt(drawn);
  season.set("is_practice", isPractice);
  if (!isPractice) season.set("rival", number);
  return {{"enemy_info", standing.rivalWithPoints(number)},
          {"heros", rivalHeroes(number)},
          {"pet_info", rivalPet(number)}};
}

// The device plays a practice itself.
ANSWER(mid::REARENA_START_FIGHT) {
  requireOpenArena(player, world);
  const Value& season = seasonOf(player);
  if (!season["is_practice"] && !season.has("rival")) throw Refusal{matchIsOver};
  return {{"is_back_battle", season["is_practice"] || player["region_fights_on_device"] ? 0 : 1}};
}

ANSWER(mid::REARENA_FIGHT) {
  requireOpenArena(player, world);
  const bool isPractice = request["is_practice"].number() != 0;
  const Value& enemyID = request["enemy_id"];
  const int number = isPractice ? numberOf(enemyID) : foundRival(player, enemyID);
  const std::vector<Ref<Unit>> team = ownTeam(player, request);
  const Value report = fightRanked(team, teamOfRival(number));
  Value reply = isPractice ? Value() : settleRanked(player, world, number, team, report);
  return reply.set("battle_report", toJson(report));
}

ANSWER(mid::REARENA_END_FIGHT) {
  requireOpenArena(player, world);
  const int number = foundRival(player, request["enemy_id"]);
  const Value report =
      engine::parseJson(request["battle_result"]["battle_report"].view()).value_or(Value());
  constexpr int type = CampaignType::REGION_ARENA;
  const std::vector<Ref<Unit>> team = ownTeam(player, teamInReport(report, type));
  checkedStar(report, type, setupOf(type, team, teamOfRival(number)));
  return settleRanked(player, world, number, team, report);
}

ANSWER(mid::REARENA_FIGHT_RECORDS) { return {{"records", rankedRecords.listed(player)}}; }

ANSWER(mid::REARENA_FIGHT_REPORT) {
  const Value record = rankedRecords.find(player, "report_key", request["report_key"]);
  if (record.empty()) return Value::record();
  return {{"report", reportList(record["kept"])}};
}

ANSWER(mid::GET_REARENA_PARTNERS) {
  turnSeason(player, world);
  Value heroes = Value::list();
  const int64_t ownID = player["player_id"].integer();
  if (request["player_id"].integer(ownID) == ownID) {
    for (const auto& [id, used] : seasonOf(player)["heros"].fields()) heroes.add(used);
    return {{"partner_info", heroes}, {"arena_info", infoOf(player, world)}};
  }
  const int number = numberOf(request["player_id"]);
  const Value other = RivalRanking(world.now()).rivalWithPoints(number);
  for (Value hero : rivalHeroes(number)) {
    heroes.add(
        hero.set("region_arena_times", other["total_fight"]).set("win_times", other["win_times"]));
  }
  return {{"partner_info", heroes}, {"arena_info", other}};
}

ANSWER(mid::GET_MISSION_AWARD) {
  const int id = request["mission_id"].toInt();
  if (takeMission(missionsOf(player, world.now()), id) < tables::regionMission->taskNum(id)) {
    throw Refusal{notPossible};
  }
  earn(player, "king_coin", tables::regionMission->kingCoin(id));
  return Value::record();
}

// Once a day, a mission can be swapped for another.
ANSWER(mid::GIVE_UP_REGION_MISSION) {
  Value& today = missionsOf(player, world.now());
  if (today.has("next_change")) throw Refusal{notPossible};
  takeMission(today, request["mission_id"].toInt());
  addMission(today, dayOf(world.now()));
  today.set("next_change", startOfDay(dayOf(world.now()) + 1));
  return Value::record();
}

ANSWER(mid::GET_EXCHANGE_AWARD) {
  requireOpenArena(player, world);
  const int type = request["exchange_type"].toInt();
  const std::string counter = "exchange_times_" + std::to_string(type);
  const auto cost = tables::regionExchange->nextCost(type, seasonOf(player)[counter].toInt());
  if (!cost) throw Refusal{notPossible};
  const std::vector<int> drawn = engine::dice().draw(candidatesFor(player, type), 1);
  if (drawn.empty()) throw Refusal{nobodyToBoost};
  pay(player, "king_coin", *cost);
  Value& season = player.edit("region_arena");
  raise(season, counter);
  constexpr const char* fields[] = {"is_summon", "add_star", "is_awake"};
  Value& boost = boostOf(season, drawn[0]);
  raise(boost, fields[type - 1]);
  return {{"award", boost}};
}

// The developers' command "region_arena STAR POINT".
ANSWER(36921) {
  requireCommands(player);
  turnSeason(player, world);
  for (const char* field : {"star", "point"}) {
    player.edit("region_arena").set(field, std::max(request[field].toInt(), 0));
  }
  return Value::record();
}

static void enterSeason(Value& player, World& world) {
  turnSeason(player, world);
  player.edit("region_arena").set("star", 10).set("point", 1300);
}

VETERAN(region_arena, Features) {
  enterSeason(player, world);
  Value formation = Value::list();
  for (const Value& hero : player["heros"]) {
    if (formation.size() < vyn::MAX_TEAM_MEMBER_NUM) formation.add(hero["partner_id"]);
  }
  player.set("region_defence", {{"formation", formation}, {"pet_id", player["pets"][0]["pet_id"]}});
}

// Moves on to the next season if the ranked fights end within two days.
PREPARATION(region_runs) {
  const auto endsSoon = [&] {
    const vyn::RegionSeason season(world.now() + 2 * OneDaySec);
    return season.isArenaClosed() || season.number() != vyn::RegionSeason(world.now()).number();
  };
  if (!endsSoon()) return;
  while (endsSoon()) world.moveClock(OneDaySec);
  player.remove("region_arena");
  enterSeason(player, world);
}
PREPARATION(region_points) { player.edit("region_arena").set("point", words[0]); }
// "given region_fought 3": three ranked fights with the defence.
PREPARATION(region_fought) {
  for (int i = 0; i < words[0].toInt(); ++i) {
    const int number = RivalRanking(world.now()).drawRival(ownPoints(player));
    const std::vector<Ref<Unit>> team = ownTeam(player, Value(player["region_defence"]));
    settleRanked(player, world, number, team, fightRanked(team, teamOfRival(number)));
  }
}
// "given region_mission 1 1": the day's only mission, and how far it has come.
PREPARATION(region_mission) {
  const Value mission{{"mission_id", words[0].toInt()}, {"count", words[1].toInt()}};
  missionsOf(player, world.now()).set("open", Value::list().add(mission));
}

}  // namespace server::region
