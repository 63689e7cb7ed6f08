#include <cmath>

#include "base/names/constants.h"
#include "base/tables/misc.h"
#include "base/text/text.h"
#include "base/time/calendar.h"
#include "engine/core/random.h"
#include "game/arenas/champions/champions_league.h"
#include "game/arenas/champions/league_tables.h"
#include "names/CampaignType.h"
#include "names/NoticeType.h"
#include "names/ShopType.h"
#include "names/mid.h"
#include "server/answers/arenas/fight_records.h"
#include "server/answers/arenas/ladder.h"
#include "server/answers/shops/shop.h"
#include "server/formation.h"
#include "server/mail.h"
#include "server/people.h"
#include "server/veteran.h"

// The champions league. Each group has its made-up players, and ranks follow from points. The
// player's field "champions" keeps the defence and the records, and in `season` all that is
// reset with each season. The player joins by opening the league.
namespace server {
using vyn::CampaignType, vyn::mid;

namespace {

constexpr int leagueRests = 74'901, underProtection = 74'902, outOfReach = 74'903,
              groupNotChosen = 74'904;
constexpr int firstOfLeague = 2000, peopleOfAGroup = 100;
constexpr int leagueRivals = 60, leagueSelf = 0;  // rivals have the numbers from 1 on
constexpr int64_t leagueRound = 2 * 3600;
constexpr FightRecords leagueRecords{.key = "champions"};

// -- Seasons

struct LeagueSeason {
  int number = 0;
  bool isOn = false;
};

LeagueSeason leagueSeasonAt(int64_t now) {
  const vyn::CrossArenaScheduleTable& schedule = *vyn::tables::crossArenaScheduleTable;
  const vyn::ServerCalendar day(vyn::leagueDayStart(now));
  const int today = day.year() * 10'000 + day.month() * 100 + day.day();
  int number = 0;
  while (schedule.firstDay(number + 1) <= today) ++number;
  return {number, number > 0 && today <= schedule.lastDay(number)};
}

const Value& seasonOf(const Value& player) { return player["champions"]["season"]; }
Value& editSeason(Value& player) { return player.edit("champions").edit("season"); }

// -- Ranks

Ladder leagueLadder(int group) {
  constexpr int levels[][2] = {{30, 69}, {50, 99}, {60, 100}};  // of the heroes
  const auto [lowest, highest] = levels[std::clamp(group, 1, vyn::leagueGroups) - 1];
  return {.key = "champions",
          .size = leagueRivals,
          .baseNumber = firstOfLeague + peopleOfAGroup * group,
          .lowestLevel = lowest,
          .highestLevel = highest};
}

Ladder leagueLadder(const Value& player) { return leagueLadder(seasonOf(player)["group"].toInt()); }

Value leagueRival(int group, int number) {
  constexpr int servers[] = {4, 1, 6, 2, 7, 5};
  Value rival = movedToServer(leagueLadder(group).person(number), servers[number % 6]);
  const Value guild = otherGuild(number % 23);
  rival.set("guild_id", guild["guild_id"]).set("guild_name", guild["name"]);
  const std::string min = "cross_arena_group" + std::to_string(group) + "_level";
  return rival.set("lev", std::max(rival["lev"].toInt(), vyn::tables::misc->getValue(min).toInt()));
}

const Registered<ArenaPlayers> cardsOfLeague{
    {firstOfLeague + peopleOfAGroup, vyn::leagueGroups* peopleOfAGroup, [](int person) {
       return leagueRival((person - firstOfLeague) / peopleOfAGroup, person % peopleOfAGroup);
     }}};

Value leaguePerson(const Value& player, int group, int number) {
  return number == leagueSelf ? asOthersSee(player) : leagueRival(group, number);
}

// A rival's first points also show how strong it is.
double firstLeaguePoints(int number) {
  constexpr double atFoot = 1000, perRank = 6;
  return atFoot + (number == leagueSelf ? 0 : perRank * (leagueRivals + 1 - number));
}

double leaguePoints(const Value& player, int number) {
  return seasonOf(player)["points"][std::to_string(number)].number(firstLeaguePoints(number));
}

void setLeaguePoints(Value& player, int number, double points) {
  editSeason(player).edit("points").set(std::to_string(number), points);
}

double chanceToWin(double points, double othersPoints) {
  constexpr double spread = 400;
  return 1 / (1 + std::pow(10, (othersPoints - points) / spread));
}

// As with Elo ratings, the winner takes points from the loser: the less expected the win, the more
// of the stake. Returns the change for `one`.
double moveLeaguePoints(Value& player, int one, int other, bool hasWon, double stake) {
  const double own = leaguePoints(player, one), theirs = leaguePoints(player, other);
  const double change = std::round(stake * ((hasWon ? 1 : 0) - chanceToWin(own, theirs)));
  setLeaguePoints(player, one, own + change);
  setLeaguePoints(player, other, theirs - change);
  return change;
}

// The numbers of all, the best first.
std::vector<int> leagueOrder(const Value& player) {
  std::vector<int> order;
  for (int number = leagueSelf; number <= leagueRivals; ++number) order.push_back(number);
  std::ranges::stable_sort(order, std::greater(),
                           [&player](int number) { return leaguePoints(player, number); });
  return order;
}

int leagueRank(const Value& player, int number = leagueSelf) {
  const std::vector<int> order = leagueOrder(player);
  return static_cast<int>(std::ranges::find(order, number) - order.begin()) + 1;
}

// Rivals attack one another too: each is attacked once in a round, at a time of its own.
int64_t lastAttackOn(const Value& player, int number, int64_t now) {
  const int64_t known = seasonOf(player)["attacked"][std::to_string(number)].integer();
  return number == leagueSelf ? known : std::max(known, now - (now + number * 1753) % leagueRound);
}

bool isLeagueProtected(const Value& player, int number, int64_t now) {
  return vyn::protectionLeft(lastAttackOn(player, number, now), now) > 0;
}

std::vector<int> leagueDefense(const Value& player) {
  return stillOwned(player, player["champions"]["defense"].integers());
}

std::vector<Ref<Unit>> leagueTeam(Value& player, int group, int number) {
  if (number != leagueSelf) return leagueLadder(group).team(number);
  const std::vector<int> ids = leagueDefense(player);
  if (ids.empty()) return {};
  return loadTeam(player, ids, player["champions"]["pet"]);
}

// A teamRecord() with the heroes as a list.
Value leagueTeamRecord(const std::vector<Ref<Unit>>& team) {
  Value told = teamRecord(team), heroes = Value::list();
  for (const auto& [id, hero] : told["heros"].fields()) heroes.add(hero);
  return told.set("heros", heroes);
}

// -- The box of the day's first win

bool isLeagueBoxReady(const Value& player) {
  const Value& season = seasonOf(player);
  const int64_t day = season["day"].integer();
  return season["last_win_time"].integer() > day && season["awarded_day"].integer() < day;
}

// Marks the box as taken, and returns its gift.
int openLeagueBox(Value& player) {
  Value& season = editSeason(player);
  season.set("awarded_day", season["day"]);
  return vyn::ChampionsLeague::getAwardPreviewInfo(season["last_day_group"].toInt(),
                                                   season["last_day_rank"].toInt());
}

void mailLeagueBox(Value& player) {
  if (!isLeagueBoxReady(player)) return;
  mailGift(player, "Your league box",
           "You won it with your first win of the day, and left it closed.", openLeagueBox(player));
}

// -- What time and levels change

void endLeagueSeason(Value& player) {
  constexpr size_t honoured = 10;
  mailLeagueBox(player);
  const Value season = seasonOf(player);
  std::vector<int> best = leagueOrder(player);
  best.resize(honoured);
  player.edit("champions").set("honours", {{"group", season["group"]}, {"numbers", best}});
  if (season["total_fight"].toInt() > 0) {
    const int rank = season["ori_rank"].toInt(leagueRank(player));
    const vyn::SeasonAward award = vyn::tables::championsLeagueRankAward->getItemsIdByInfo(
        season["ori_group"].toInt(season["group"].toInt()), rank);
    sendRankPrize(player, "season", rank,
                  {.title = "Your season in the league",
                   .items = giftsOf(award.ids, award.nums),
                   .money = {{"crystal", award.crystal}}});
  }
  player.edit("champions").remove("season");
}

void turnLeagueDay(Value& player, int64_t day) {
  mailLeagueBox(player);
  const bool hasFought = seasonOf(player)["total_fight"].toInt() > 0;
  const int rank = hasFought ? leagueRank(player) : 0;
  Value& season = editSeason(player);
  season.set("day", day).set("last_day_rank", rank);
  season.set("last_day_group", hasFought ? season["group"].toInt() : 0);
}

// The player begins at the foot of the new group. One who has fought may keep the award of the old
// rank instead, also after rising again in the same season.
void changeLeagueGroup(Value& player, int group) {
  const int rank = leagueRank(player);
  Value& season = editSeason(player);
  if (season["total_fight"].toInt() > 0 && !season["ori_group"]) {
    season.set("ori_group", season["group"]).set("ori_rank", rank).set("group_check", 1);
  }
  season.set("group", group).set("points", {}).set("attacked", {});
}

// The rivals' fights among themselves count when their round is over. They have dice of their own,
// so that passing time changes nobody's luck. After a long absence only the last days are played.
void settleRivalsFights(Value& player, int64_t now) {
  constexpr int64_t maxRounds = 36;
  constexpr double stake = 8;
  const int64_t running = now / leagueRound, first = seasonOf(player)["round"].integer(running);
  for (int64_t round = std::max(first, running - maxRounds); round < running; ++round) {
    engine::Dice dice;
    dice.setSeed(static_cast<uint64_t>(round));
    for (int defender = 1; defender <= leagueRivals; ++defender) {
      const int attacker = 1 + (defender + dice.whole(0, vyn::leagueReach - 1)) % leagueRivals;
      const bool hasWon =
          dice.chance(chanceToWin(firstLeaguePoints(attacker), firstLeaguePoints(defender)));
      moveLeaguePoints(player, attacker, defender, hasWon, stake);
    }
  }
  if (seasonOf(player)["round"].integer() < running) editSeason(player).set("round", running);
}

void passLeagueTime(Value& player, int64_t now) {
  if (seasonOf(player).empty()) return;
  const LeagueSeason season = leagueSeasonAt(now);
  if (!season.isOn || season.number != seasonOf(player)["number"].toInt()) {
    return endLeagueSeason(player);
  }
  const int64_t day = vyn::leagueDayStart(now);
  if (day != seasonOf(player)["day"].integer()) turnLeagueDay(player, day);
  settleRivalsFights(player, now);
  const int group = vyn::leagueGroupOf(player["lev"].toInt());
  if (group > seasonOf(player)["group"].toInt()) changeLeagueGroup(player, group);
}
const AsTimePasses leagueTime{passLeagueTime};

int requireLeagueGroup(const Value& player) {
  const int group = vyn::leagueGroupOf(player["lev"].toInt());
  if (group == 0) throw Refusal{notPossible};
  return group;
}

// Refuses between two seasons.
void joinLeague(Value& player, int64_t now) {
  const int group = requireLeagueGroup(player);
  const LeagueSeason season = leagueSeasonAt(now);
  if (!season.isOn) throw Refusal{leagueRests};
  if (!seasonOf(player).empty()) return;
  editSeason(player) = {
      {"number", season.number}, {"group", group}, {"day", vyn::leagueDayStart(now)}};
}

const Registered<ShopGate> leagueShop{
    {vyn::ShopType::CHAMPIONS, [](const Value&, int64_t now) { return leagueSeasonAt(now).isOn; }}};

// -- Fights

// Plays a fight with a rival, whoever attacks, and returns its record.
Value fightInLeague(Value& player, int number, const std::vector<Ref<Unit>>& own, bool isAttack,
                    int64_t now) {
  constexpr double stake = 32;
  const int group = seasonOf(player)["group"].toInt();
  const std::vector<Ref<Unit>> theirs = leagueLadder(group).team(number);
  const Value report = simulateFight(CampaignType::ARENA, isAttack ? own : theirs,
                                     isAttack ? theirs : own, newSeed());
  const bool hasWon = (report["star"].toInt() > 0) == isAttack;
  editSeason(player).edit("attacked").set(std::to_string(isAttack ? number : leagueSelf), now);
  leagueLadder(group).scheduleAttack(player, now);
  Value record = duelRecord(player, leaguePerson(player, group, number), isAttack, hasWon);
  record.set("change_point", moveLeaguePoints(player, leagueSelf, number, hasWon, stake));
  record.set("kept", {{"report", toJson(report)}, {"star", report["star"]}});
  return leagueRecords.add(player, record, now);
}

void attackInLeague(Value& player, World& world, int number) {
  const std::vector<Ref<Unit>> defense = leagueTeam(player, 0, leagueSelf);
  if (defense.empty()) return;
  fightInLeague(player, number, defense, false, world.now());
  world.pushNotice(vyn::NoticeType::CHAMPIONS_LEAGUE);
}

const Registered<EachSecond> leagueRivalsAttack{{[](Value& player, World& world) {
  const int64_t due = player["champions"]["attack_at"].integer();
  if (due == 0 || world.now() < due) return;
  passLeagueTime(player, world.now());
  leagueLadder(player).scheduleAttack(player, world.now());
  if (seasonOf(player)["total_fight"].toInt() == 0) return;
  if (isLeagueProtected(player, leagueSelf, world.now())) return;
  const int from = leagueRank(player) + engine::dice().whole(-4, 8);
  const int number = vyn::nth(leagueOrder(player), from);
  try {
    if (number != leagueSelf) attackInLeague(player, world, number);
  } catch (const Refusal&) {
    player.edit("champions").remove("pet");  // it has left the player
  }
}}};

int challengedInLeague(const Value& player, const Value& id, int64_t now) {
  const int number = leagueLadder(player).numberOf(id);
  if (seasonOf(player)["group_check"].toInt() == 1) throw Refusal{groupNotChosen};
  if (leagueRank(player, number) - leagueRank(player) > vyn::leagueReach) throw Refusal{outOfReach};
  if (isLeagueProtected(player, number, now)) throw Refusal{underProtection};
  return number;
}

void keepLeagueDefense(Value& player, const Value& request) {
  checkFormation(player, request);
  player.edit("champions")
      .set("defense", vyn::splitToNumber(request["formation"].text(), '|'))
      .set("pet", request["pet_id"].integer());
}

// From the best to a few behind those that the player can reach.
Value leagueRows(const Value& player, int64_t now) {
  const int group = seasonOf(player)["group"].toInt();
  const int last = leagueRank(player) + vyn::leagueReach + 5;
  Value rows = Value::list();
  for (int rank = 0; int number : leagueOrder(player)) {
    if (++rank > last) break;
    const Value person = leaguePerson(player, group, number);
    rows.add({{"player_id", person["player_id"]},
              {"player_name", person["player_name"]},
              {"point", leaguePoints(player, number)},
              {"rank", rank},
              {"last_attacked_time", lastAttackOn(player, number, now)}});
  }
  return rows;
}

void placeInLeague(Value& player, int rank, int64_t now) {
  joinLeague(player, now);
  editSeason(player)
      .set("group", requireLeagueGroup(player))
      .set("round", now / leagueRound)
      .remove("points");
  setLeaguePoints(player, leagueSelf, leaguePoints(player, rank) + 1);
}

}  // namespace

ANSWER(mid::CHAMPIONS_LEAGUE_GET_INFO) {
  constexpr int restStage = 2;
  requireLeagueGroup(player);
  const LeagueSeason current = leagueSeasonAt(world.now());
  Value reply{{"stage", current.isOn ? vyn::leagueFightStage : restStage},
              {"server_time", world.now()},
              {"defense_info",
               {{"heros", leagueDefense(player)}, {"pet", player["champions"]["pet"].integer()}}},
              {"base_info", {{"season_count", current.number}}}};
  if (!current.isOn) return reply;

  joinLeague(player, world.now());
  const Value& season = seasonOf(player);
  Value& base = reply.edit("base_info");
  for (const char* field :
       {"total_fight", "win_fight", "last_win_time", "last_day_group", "last_day_rank"}) {
    base.set(field, season[field].integer());
  }
  base.set("last_attacked_time", lastAttackOn(player, leagueSelf, world.now()));
  base.set("can_daily_award", isLeagueBoxReady(player) ? 1 : 0);
  Value standing{{"rank", leagueRank(player)}, {"point", leaguePoints(player, leagueSelf)}};
  for (const char* field : {"group", "group_check", "ori_group", "ori_rank"}) {
    standing.set(field, season[field]);
  }
  return reply.set("rank_info", standing).set("enemy_info", leagueRows(player, world.now()));
}

ANSWER(mid::CHAMPIONS_LEAGUE_GET_ENEMY) {
  joinLeague(player, world.now());
  const Ladder ladder = leagueLadder(player);
  return leagueTeamRecord(ladder.team(ladder.numberOf(request["enemy_id"])));
}

ANSWER(mid::CHAMPIONS_SET_DEFENSE_INFO) {
  joinLeague(player, world.now());
  keepLeagueDefense(player, request);
  return Value::record();
}

ANSWER(mid::CHAMPIONS_LEAGUE_FIGHT) {
  constexpr int cubesOfAWin = 2;
  joinLeague(player, world.now());
  const int number = challengedInLeague(player, request["enemy_id"], world.now());
  const std::vector<Ref<Unit>> own = loadTeam(player, request["formation"], request["pet_id"]);
  const Value record = fightInLeague(player, number, own, true, world.now());
  settleFight(player, {CampaignType::CHAMPIONS, 0, record["kept"]["star"].toInt(),
                       request["formation"], request["pet_id"]});
  // A player who has never chosen a defence is defended by the first team that attacked.
  if (leagueDefense(player).empty()) keepLeagueDefense(player, request);

  const Value enemy = leagueRival(seasonOf(player)["group"].toInt(), number);
  Value reply{{"report_key", record["report_key"]},
              {"battle_report", reportList(record["kept"]["report"])},
              {"enemy_formation", leagueTeamRecord(leagueLadder(player).team(number))
                                      .set("is_robot", false)
                                      .set("guild_id", enemy["guild_id"])
                                      .set("guild_name", enemy["guild_name"])},
              {"self_formation", leagueTeamRecord(own)["heros"]},
              {"is_win", record["win"]}};
  Value& season = editSeason(player);
  season.set("total_fight", season["total_fight"].toInt() + 1);
  if (record["win"].toInt() == 0) return reply;
  season.set("win_fight", season["win_fight"].toInt() + 1);
  // A win in the day's first second is that day's too.
  season.set("last_win_time", std::max(world.now(), season["day"].integer() + 1));
  grant(player, {{vyn::leagueCube(), cubesOfAWin}});
  return reply.set("items",
                   Value::list().add({{"item_id", vyn::leagueCube()}, {"item_num", cubesOfAWin}}));
}

ANSWER(mid::CHAMPIONS_GET_FIGHT_RECORD) {
  if (!request.has("id")) return leagueRecords.listed(player);
  const Value record = leagueRecords.find(player, "id", request["id"]);
  if (record.empty()) return Value::record();
  return {{"report", reportList(record["kept"]["report"])}};
}

ANSWER(mid::CHAMPIONS_GET_DAILY_AWARD) {
  if (!isLeagueBoxReady(player)) throw Refusal{notPossible};
  return {{"awards", grantGift(player, openLeagueBox(player))}};
}

ANSWER(mid::CHAMPIONS_SELECT_AWARD_GROUP) {
  if (seasonOf(player)["group_check"].toInt() != 1) throw Refusal{notPossible};
  Value& season = editSeason(player);
  season.remove("group_check");
  if (request["use_ori_rank"].toInt() != 1) season.set("ori_group", {}).set("ori_rank", {});
  return Value::record();
}

// The best of the last season that the player was in, or without one the strongest rivals.
ANSWER(mid::CHAMPIONS_GET_SEASON_TOP) {
  const Value honours = player["champions"]["honours"];
  const int group = honours["group"].toInt(requireLeagueGroup(player));
  std::vector<int> best{1, 2, 3, 4, 5, 6, 7, 8, 9, 10};
  vyn::update(best, honours["numbers"]);
  Value entries = Value::list();
  for (int number : best) {
    entries.add(leagueTeamRecord(leagueTeam(player, group, number))
                    .set("player_info", leaguePerson(player, group, number)));
  }
  return entries;
}

VETERAN(champions, Features) {
  Value defense = Value::list();
  for (const Value& hero : player["heros"]) {
    if (defense.size() < vyn::MAX_TEAM_MEMBER_NUM) defense.add(hero["partner_id"]);
  }
  player.edit("champions").set("defense", defense).set("pet", 1);
  grant(player, {{vyn::leagueCube(), 1250}});
  if (leagueSeasonAt(world.now()).isOn) placeInLeague(player, 45, world.now());
}

// Between two seasons, moves the clock on to the next one.
PREPARATION(league_runs) {
  if (leagueSeasonAt(world.now()).isOn) return;
  while (!leagueSeasonAt(world.now()).isOn) world.moveClock(OneDaySec);
  placeInLeague(player, 45, world.now());
}
PREPARATION(league_rank) { placeInLeague(player, words[0].toInt(), world.now()); }
// The holder of that rank attacks.
PREPARATION(league_attack) {
  attackInLeague(player, world, vyn::nth(leagueOrder(player), words[0].toInt()));
}
// A win of today.
PREPARATION(league_win) {
  editSeason(player).set("total_fight", 3).set("win_fight", 1).set("last_win_time", world.now());
}
// The player has fought in the group below, and has only just risen.
PREPARATION(league_risen) {
  Value& season = editSeason(player);
  season.set("total_fight", 1).set("group", season["group"].toInt() - 1);
}
PREPARATION(league_rest) {
  while (leagueSeasonAt(world.now()).isOn) world.moveClock(OneDaySec);
}

}  // namespace server
