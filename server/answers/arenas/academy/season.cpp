#include "base/data/lists.h"
#include "base/text/format.h"
#include "names/mid.h"
#include "server/answers/arenas/academy/war.h"
#include "server/answers/arenas/fight_records.h"
#include "server/deeds.h"
#include "server/mail.h"
#include "server/people.h"
#include "server/veteran.h"

// A season begins when the player signs up: soon the map is full, and then its rounds follow the
// clock. The next season can be joined on the day after the last round.
namespace server::academy {
using vyn::AcademyPhase, vyn::AcademyStage, vyn::mid;

INITIAL_VALUE("academy") { return {{"season", 0}}; }

namespace {

// Players read these in ACADEMY_ARENA_RULE_TEXT.
constexpr int64_t signUpSeconds = 120, musterSeconds = 60, orderSeconds = 540, roundSeconds = 600;
constexpr int lastRound = 24;
constexpr struct {
  int coins, crystals;
} prizes[] = {{1500, 300}, {1100, 200}, {800, 150}, {600, 100}, {400, 50}};

constexpr size_t keptClashes = 30, replayableClashes = 6;

Seat& seatOfBase(War& war, int64_t base) {
  return *std::ranges::find(war.seats, base, &Seat::base);
}

// -- Time

int64_t endOfRound(const Value& player, int round) {
  return player["academy"]["begins"].integer() + round * roundSeconds;
}

int64_t endOfOrders(const Value& player, int round) {
  return endOfRound(player, round - 1) + orderSeconds;
}

AcademyStage stageAt(const Value& player, int64_t now) {
  const int64_t begins = endOfRound(player, 0);
  if (!player["academy"].has("begins") || now < begins - musterSeconds) return AcademyStage::SignUp;
  if (now < begins) return AcademyStage::EndSignUp;
  return now < endOfRound(player, lastRound) ? AcademyStage::Battle : AcademyStage::End;
}

void keepWar(Value& player, const War& war) {
  const Value saved = war.saved();
  player.edit("academy").set("war", saved);
}

void leaveSeason(Value& player) { player.edit("academy").set("war", {}).set("begins", {}); }

void keepClash(Value& player, const Seat& own, const Clash& clash, int64_t time) {
  const bool attacked = clash.attacker == &own;
  if (!attacked && clash.defender != &own) return;
  const int id = player["academy"]["last_record"].toInt() + 1;
  Value fights = Value::list();
  for (Value fight : clash.fights) {
    fights.add(fight.set("record_id", id));
    if (attacked) countFights(player, 0, 0, 1, fight["is_win"].toInt());
  }
  Value records =
      Value::list().add({{"told",
                          {{"record_id", id},
                           {"is_win", clash.isTaken ? 1 : 0},
                           {"time", time},
                           {"map_id", clash.land}}},
                         {"rival", (attacked ? clash.defender : clash.attacker)->person},
                         {"attacked", attacked},
                         {"fights", fights},
                         {"reports", clash.reports}});
  size_t replayable = !clash.reports.empty();
  for (Value older : player["academy"]["records"]) {
    if (!older["reports"].empty() && ++replayable > replayableClashes) older.remove("reports");
    if (records.size() < keptClashes) records.add(older);
  }
  player.edit("academy").set("last_record", id).set("records", records);
}

void sendPrize(Value& player, int place) {
  const auto& prize = prizes[std::min<size_t>(place, std::size(prizes)) - 1];
  sendMail(player, {.title = "Your academy arena prize",
                    .content = vyn::format("You finished the season ranked %d of %d.", place,
                                           std::size(prizes)),
                    .money = {{"god_war_coin", prize.coins}, {"crystal", prize.crystals}}});
}

void playRoundsUntil(Value& player, int64_t now) {
  if (!player["academy"].has("war")) {
    std::vector<int> bases = vyn::tables::academyArenaMap->ids();
    std::erase_if(bases, [](int land) { return vyn::tables::academyArenaMap->manor(land) == 0; });
    const int season = player["academy"]["season"].toInt();
    keepWar(player, War::begin(player, vyn::inTurn(bases, season), season));
  }
  const auto isDue = [&](int round) {
    return round <= lastRound && now >= endOfRound(player, round);
  };
  if (!isDue(player["academy"]["war"]["round"].toInt())) return;
  War war(player, player["academy"]["war"]);
  while (isDue(war.round)) {
    const int64_t time = endOfRound(player, war.round);
    for (size_t seat = 1; seat < war.seats.size(); ++seat) planRound(war, war.seats[seat]);
    for (const Clash& clash : war.playRound()) keepClash(player, war.own(), clash, time);
    if (war.round > lastRound) sendPrize(player, war.placeOf(war.own()));
    keepWar(player, war);
  }
}

const AsTimePasses seasonGoesOn{[](Value& player, int64_t now) {
  if (stageAt(player, now) < AcademyStage::Battle) return;
  playRoundsUntil(player, now);
  if (dayOf(now) > dayOf(endOfRound(player, lastRound))) leaveSeason(player);
}};

// Returns the season's stage. Refuses a player who may not come in.
AcademyStage enter(Value& player, int64_t now) {
  if (!isInTable(openFunctions(player), vyn::academyFunction)) throw Refusal{notPossible};
  // The veteran's war waits for the first visit, or it would be over before anybody had seen it.
  if (player["academy"].has("war") && !player["academy"].has("begins")) {
    const int played = player["academy"]["war"]["round"].toInt() - 1;
    player.edit("academy").set("begins", now - played * roundSeconds);
  }
  return stageAt(player, now);
}

War currentWar(Value& player, int64_t now) {
  if (enter(player, now) < AcademyStage::Battle) throw Refusal{noBattle};
  return {player, player["academy"]["war"]};
}

// For requests that change the war.
War runningWar(Value& player, int64_t now) {
  if (enter(player, now) != AcademyStage::Battle) throw Refusal{noBattle};
  return {player, player["academy"]["war"]};
}

// -- What the client is sent

Value pointsOf(War& war) {
  const Seat& own = war.own();
  return {{"base_map_id", own.base},
          {"action_point", own.actionPoints},
          {"summon_point", own.summonPoints},
          {"agility_point", war.agilityOf(own)},
          {"sx_num", own.agilityTaken()}};
}

// The teams on one land, or all for land 0.
Value teamsOf(War& war, int land = 0) {
  Value teams = Value::list();
  for (const Team& team : war.own().teams) {
    if (land != 0 && team.land != land) continue;
    int64_t force = 0;
    for (int id : team.heroes) force += war.hero(war.own(), id)->getZhandouli();
    teams.add({{"team_id", team.id},
               {"table_ids", team.heroes},
               {"total_force", force},
               {"map_id", team.land}});
  }
  return {{"teams_info", teams}};
}

Value battleMapOf(const Value& player, int64_t now) {
  War war(player, player["academy"]["war"]);
  const Seat& own = war.own();
  const int round = std::min(war.round, lastRound);
  const bool takesOrders = now < endOfOrders(player, round);
  Value map{{"player_info", pointsOf(war)},
            {"base_info",
             {{"round", round},
              {"phase", takesOrders ? AcademyPhase::Order : AcademyPhase::Ready},
              {"phase_end_time", (takesOrders ? endOfOrders : endOfRound)(player, round)}}},
            {"cmd_list", AcademyCommand::toList(own.commands)},
            {"visited_place", std::vector(own.visited.begin(), own.visited.end())}};
  for (const auto& [id, land] : war.lands()) {
    map.edit("map_info")
        .set(std::to_string(id), {{"owner", land.owner == 0 ? 0 : seatOfBase(war, land.owner).id()},
                                  {"start_production", land.produces ? 1 : 0},
                                  {"land_id", land.kind},
                                  {"teams", own.teamsOn(id)}});
  }
  for (const Seat& seat : war.seats) {
    map.edit("player_infos")
        .set(std::to_string(seat.id()), Value(seat.person).set("base_map_id", seat.base));
  }
  return map;
}

Value clashOf(const Value& player, const Value& request) {
  for (const Value& record : player["academy"]["records"]) {
    if (record["told"]["record_id"].integer() == request["record_id"].integer()) return record;
  }
  return {};
}

// -- The veteran's season

void station(War& war, Seat& seat, int land, const std::vector<int>& heroes) {
  for (int id : heroes) seat.recruits[id] = {};
  seat.teams.push_back({++seat.lastTeamID, land, heroes});
  war.occupy(seat, land);
}

}  // namespace

ANSWER(mid::ACADEMY_GET_INFO) {
  const AcademyStage stage = enter(player, world.now());
  Value reply{{"god_war_info", {{"stage", stage}}},
              {"player_info", {{"is_signed", player["academy"].has("begins") ? 1 : 0}}}};
  if (stage >= AcademyStage::Battle) reply.set("battle_map_info", battleMapOf(player, world.now()));
  return reply;
}

ANSWER(mid::ACADEMY_SIGN_UP) {
  if (enter(player, world.now()) != AcademyStage::SignUp) throw Refusal{signUpClosed};
  if (player["academy"].has("begins")) return Value::record();
  Value& academy = player.edit("academy");
  academy.set("season", academy["season"].toInt() + 1)
      .set("begins", world.now() + signUpSeconds + musterSeconds);
  return Value::record();
}

ANSWER(mid::ACADEMY_RECRUIT_LIST) {
  War war = currentWar(player, world.now());
  Value recruits = Value::record();
  for (const auto& [id, recruit] : war.own().recruits) {
    recruits.set(std::to_string(id),
                 {{"health", recruit.totalHp > 0 ? 1 : 0},
                  {"hp", std::llround(recruit.life * static_cast<double>(recruit.totalHp))},
                  {"total_hp", recruit.totalHp}});
  }
  return {{"recruit_partners", recruits}};
}

ANSWER(mid::ACADEMY_RECRUIT) {
  War war = runningWar(player, world.now());
  war.recruit(war.own(), request["table_id"].toInt());
  keepWar(player, war);
  return {{"player_info", pointsOf(war)}};
}

ANSWER(mid::ACADEMY_TEAM_LIST) {
  War war = currentWar(player, world.now());
  return teamsOf(war, request["map_id"].toInt());
}

ANSWER(mid::ACADEMY_SAVE_TEAM) {
  War war = runningWar(player, world.now());
  if (request["map_id"].toInt() != war.own().base) throw Refusal{notPossible};
  std::vector<Team> changed;
  for (const Value& team : request["teams"]) {
    changed.push_back({.id = team["team_id"].toInt(), .heroes = team["table_ids"].integers()});
  }
  War::saveTeams(war.own(), changed);
  keepWar(player, war);
  return teamsOf(war);
}

ANSWER(mid::ACADEMY_MOVE_COMMAND) {
  War war = runningWar(player, world.now());
  if (world.now() >= endOfOrders(player, war.round)) throw Refusal{ordersClosed};
  for (const AcademyCommand& command : AcademyCommand::listFrom(request["cmds"])) {
    war.order(war.own(), command);
  }
  keepWar(player, war);
  return {{"cmd_list", AcademyCommand::toList(war.own().commands)}, {"player_info", pointsOf(war)}};
}

ANSWER(mid::ACADEMY_RECORD_LIST) {
  enter(player, world.now());
  Value records = Value::list();
  Value people = Value().set(player["player_id"].text(), asOthersSee(player));
  for (const Value& record : player["academy"]["records"]) {
    const Value &self = player["player_id"], &rival = record["rival"]["player_id"];
    records.add(Value(record["told"])
                    .set("A_player_id", record["attacked"] ? self : rival)
                    .set("B_player_id", record["attacked"] ? rival : self));
    people.set(rival.text(), record["rival"]);
  }
  return {{"record_list", records}, {"player_infos", people}};
}

ANSWER(mid::ACADEMY_RECORD_DETAIL) {
  const Value clash = clashOf(player, request);
  if (!clash) throw Refusal{notPossible};
  return {{"sub_record_list", clash["fights"]}};
}

ANSWER(mid::ACADEMY_RECORD) {
  const Value report = clashOf(player, request)["reports"][request["sub_record_id"].toInt() - 1];
  return report ? reportList(report) : Value::list();
}

// In round 4, in the south-west, with a team at home and one at the front. Beyond it a rival keeps
// a single guard on one land, and a whole team on another.
VETERAN(academy, Features) {
  War war = War::begin(player, 51, 1);
  war.round = 4;
  Seat& own = war.own();
  for (int land : {41, 52}) war.occupy(own, land);
  station(war, own, 42, {10001002, 10001009, 10001001, 10001005, 10001006});
  station(war, own, 51, {10001007});
  own.actionPoints = own.summonPoints = 12;

  const std::vector<int> five{10001012, 10001003, 10001010, 10001008, 10001013};
  const std::map<int, std::vector<int>> taken{
      {11, {21, 22, 32}}, {14, {13, 23, 24}}, {17, {26, 16, 25}}, {57, {46, 45, 44, 43}}};
  for (const auto& [base, lands] : taken) {
    Seat& rival = seatOfBase(war, base);
    for (int land : lands) war.occupy(rival, land);
    station(war, rival, lands.back(), five);
    rival.summonPoints = 8;
  }
  station(war, seatOfBase(war, 57), 53, {10001004});
  player.set("academy", {{"season", 1}, {"war", war.saved()}});
}

PREPARATION(academy_sign_up) { leaveSeason(player); }

// The team at the front has stormed that land in the round that has just ended. The others have
// kept still.
PREPARATION(academy_clash) {
  War war = runningWar(player, world.now());
  const Team& team = war.own().teams.front();
  war.order(war.own(), {team.land, words[0].toInt(), {team.id}});
  for (const Clash& clash : war.playRound()) keepClash(player, war.own(), clash, world.now() - 1);
  player.edit("academy").set("begins", endOfRound(player, -1));
  keepWar(player, war);
}

}  // namespace server::academy
