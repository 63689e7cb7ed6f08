#include "base/tables/hero.h"
#include "base/tables/misc.h"
#include "engine/core/random.h"
#include "names/CampaignType.h"
#include "names/NoticeType.h"
#include "server/answers/activities/rank_gift.h"
#include "server/answers/activities/ranked.h"
#include "server/answers/arenas/fight_records.h"
#include "server/answers/events/festivals/snow/winter.h"
#include "server/answers/social/friends.h"
#include "server/belongings.h"
#include "server/fights.h"

// The snowmen's fights. The details keep the player's part as `arena_info`: points, wins, defense,
// when the last attack came (defended), whether the player still has to be told about it (news),
// and the three rivals to choose from.
namespace server {
namespace {

using vyn::Activities, vyn::ActivityHero, vyn::CampaignType, vyn::mid;
namespace snowman = vyn::snowman;

constexpr FightRecords snowFights{.key = "snow"};
constexpr int pointsForLoss = 4, pointsLostAtHome = 5;

// Works also when a fight has outlasted the event.
Value& arenaOf(World& world) {
  return detailsForFightResult(world, Activities::SnowActivity).edit("arena_info");
}

// -- Ranks. Five wins a day bring about 700 points.

Standings snowmen(const Value& player, int64_t now) {
  return inRound(Activities::SnowActivity, player, now,
                 {.best = 1300, .middle = 450, .lowestLevel = 18, .field = "points"});
}

// As the client knows it.
Value withRank(Value info, World& world) {
  return info.set("rank", snowmen(world.player, world.now()).rank(info["points"].integer()));
}

// -- Rivals

// A neighbour's snowman is as hard as one can be at his level.
Value rivalOf(int number, int level, int points) {
  const int lumps = std::min(level / 2, 40);
  const Ref<ActivityHero> hero =
      ActivityHero::fromTable(snowman::tableID, {{"level", level},
                                                 {"color", snowman::colorAt(level)},
                                                 {"promote_attrs", std::vector(5, lumps)}});
  const Value person = neighbour(number);
  constexpr int firstDressed = 15, effects = 5;
  return Value(person)
      .set("enemy_id", person["player_id"])
      .set("number", number)
      .set("win_points", points)
      .set("effect_id", level < firstDressed ? 0 : 1 + number % effects)
      .set("snowman_info", hero->toParams().set("player_id", person["player_id"]));
}

// An easier one, an equal one and a harder one.
Value drawRivals(int level) {
  constexpr std::pair<double, int> kinds[] = {{0.88, 14}, {1, 20}, {1.08, 26}};
  Value rivals = Value::list();
  const int first = engine::dice().whole(0, knownNeighbours - 1);
  for (const auto& [share, points] : kinds) {
    const int number = (first + static_cast<int>(rivals.size()) * 7) % knownNeighbours;
    const int their = std::clamp(static_cast<int>(level * share), 1, snowman::highestLevel);
    rivals.add(rivalOf(number, their, points));
  }
  return rivals;
}

const Registered<ServedActivity> arena{
    {.id = Activities::SnowActivity,
     .begin = [](const Value&, World& world) -> Value {
       return {{"arena_info",
                {{"points", 0},
                 {"wins", 0},
                 {"defense", Value::list()},
                 {"defended", world.now()},
                 {"rivals", drawRivals(1)}}}};
     },
     .tell =
         [](Value& details, const Value&, World& world) {
           details.set("arena_info", withRank(details["arena_info"], world));
         },
     .end =
         [](const Value& details, Value& player) {
           player.remove(snowFights.key);
           const int rank =
               snowmen(player, atEndOfRound).rank(details["arena_info"]["points"].integer());
           mailRankGift(player, "The snowmen have melted", *vyn::tables::snowRank, rank);
         }}};

// -- Teams

std::vector<Ref<Unit>> besideSnowman(std::vector<Ref<Hero>> heroes, const Value& side) {
  const Ref<ActivityHero> leader = snowman::of(side);
  snowman::formatNewHeros(heroes, leader->getLevel(), leader->getColor());
  std::vector<Ref<Unit>> units(heroes.begin(), heroes.end());
  units.push_back(leader);
  return units;
}

std::vector<Ref<Hero>> heroesOfRival(const Value& rival) {
  constexpr size_t max = 5;
  std::vector<Ref<Hero>> heroes;
  for (const Value& record : heroesOf(rival["number"].toInt())) {
    if (heroes.size() < max) heroes.push_back(Hero::from(record));
  }
  return heroes;
}

std::vector<Ref<Unit>> unitsOfRival(const Value& rival) {
  return besideSnowman(heroesOfRival(rival), snowman::sideOf(rival));
}

Value idsOf(const Team& team) {
  Value ids = Value::list();
  for (const Ref<Hero>& hero : team.heroes) ids.add(hero->getHeroID());
  return ids;
}

Value rivalWithID(World& world, const Value& id) {
  for (const Value& rival : arenaOf(world)["rivals"]) {
    if (rival["enemy_id"].integer() == id.integer()) return rival;
  }
  throw Refusal{notPossible};
}

void keepRecord(World& world, const Value& rival, bool isAttack, bool hasWon, const Value& report) {
  const std::string text = report.isText() ? report.text() : toJson(report);
  const Value record = duelRecord(world.player, rival, isAttack, hasWon);
  snowFights.add(world.player, Value(record).set("kept", {{"report", text}}), world.now());
}

// -- The others attack, too

std::vector<int> defenseOf(const Value& player) {
  const Value& round = keptRound(player, Activities::SnowActivity);
  return stillOwned(player, round["details"]["arena_info"]["defense"].integers());
}

void defendAgainst(World& world, const Crowd::Deed& attack) {
  const Value& details = activityDetails(world, Activities::SnowActivity);
  const int level = details["snowman_info"]["lev"].toInt();
  const Value rival = rivalOf(attack.number(0, knownNeighbours - 1), level, 0);
  const Team own = checkFormation(world.player, {{"formation", defenseOf(world.player)}});
  const Value report = simulateFight(CampaignType::SNOW, unitsOfRival(rival),
                                     besideSnowman(own.heroes, details), newSeed());
  const bool hasHeld = report["star"].toInt() == 0;
  keepRecord(world, rival, false, hasHeld, report);
  Value& info = arenaOf(world);
  const int64_t lost = hasHeld ? 0 : pointsLostAtHome;
  info.set("points", std::max<int64_t>(info["points"].integer() - lost, 0)).set("news", 1);
}

// Also overnight, but then only the last ones count.
const Registered<EachSecond> attacks{{[](Value& player, World& world) {
  constexpr int maxAtOnce = 3;
  const Crowd attackers{.seed = Activities::SnowActivity, .perHour = 0.12};
  const Value& info = keptRound(player, Activities::SnowActivity)["details"]["arena_info"];
  if (info["defense"].empty() || defenseOf(player).empty()) return;
  const std::vector<Crowd::Deed> due =
      attackers.latest(info["defended"].integer(), world.now(), maxAtOnce);
  if (due.empty() || !isActivityPlayable(world, Activities::SnowActivity)) return;
  arenaOf(world).set("defended", world.now());
  for (const Crowd::Deed& attack : due) defendAgainst(world, attack);
  world.pushNotice(vyn::NoticeType::LEVEL_CHARGE_REDMARK);
}}};

}  // namespace

void meetOthers(World& world) {
  const Value& details = detailsForGameEnd(world, Activities::SnowActivity);
  const Value rivals = drawRivals(details["snowman_info"]["lev"].toInt());
  detailsForGameEnd(world, Activities::SnowActivity).edit("arena_info").set("rivals", rivals);
}

ANSWER(mid::SNOW_ACTIVITY_MATCH_ENEMY) {
  arenaOf(world);
  meetOthers(world);
  return {{"rivals", arenaOf(world)["rivals"]}};
}

ANSWER(mid::SNOW_ACTIVITY_GET_ENEMY_INFO) {
  const Value rival = rivalWithID(world, request["enemy_id"]);
  Value heroes = Value::list();
  for (const Ref<Hero>& hero : heroesOfRival(rival)) heroes.add(hero->toParams());
  return {{"enemy_info", rival}, {"heros", heroes}};
}

ANSWER(mid::SNOW_ACTIVITY_EDIT_DEFENSE) {
  const Team team = checkFormation(player, request);
  arenaOf(world).set("defense", idsOf(team));
  return {{"arena_info", withRank(arenaOf(world), world)}};
}

ANSWER(mid::SNOW_ACTIVITY_FIGHT_RESULT) {
  const Value rival = rivalWithID(world, request["enemy_id"]);
  const BegunFight fight = fightFromResult(player, {CampaignType::SNOW, 0, request});
  const Team own = checkFormation(player, request);
  const int star = checkedStar(
      request["report"], CampaignType::SNOW,
      setupOf(CampaignType::SNOW,
              besideSnowman(own.heroes, detailsForFightResult(world, Activities::SnowActivity)),
              unitsOfRival(rival)));
  takeItem(player, vyn::tables::misc->snowmanChallengeItem, 1);
  settleFight(player, fight, star);
  const bool hasWon = star > 0;
  keepRecord(world, rival, true, hasWon, request["report"]);

  Value& info = arenaOf(world);
  const int64_t gained = hasWon ? rival["win_points"].integer() : pointsForLoss;
  info.set("points", info["points"].integer() + gained);
  info.set("wins", info["wins"].integer() + (hasWon ? 1 : 0));
  // A player who has never chosen a defence is defended by their first attacking team.
  if (defenseOf(player).empty()) info.set("defense", idsOf(own));
  if (hasWon) meetOthers(world);
  unlockEffects(world);
  const int snow = vyn::tables::hero->levelItem(snowman::tableID);
  const int coal = vyn::tables::hero->attrItem(snowman::tableID);
  const std::vector<Gift> won{{snow, 3}, {coal, 2}}, lost{{snow, 1}};
  return {{"arena_info", withRank(arenaOf(world), world)},
          {"awards", grant(player, hasWon ? won : lost)}};
}

ANSWER(mid::SNOW_ACTIVITY_RANK_LIST) {
  const int64_t own =
      activityDetails(world, Activities::SnowActivity)["arena_info"]["points"].integer();
  const Standings ranking = snowmen(world.player, world.now());
  return {{"rank_list", ranking.list(player, own)}, {"self_rank", ranking.rank(own)}};
}

ANSWER(mid::SNOW_ACTIVITY_BATTLE_RECORDS) {
  Value& info = activityDetails(world, Activities::SnowActivity).edit("arena_info");
  if (info["news"].toInt() != 0) info.set("news", 0);
  return {{"records", snowFights.listed(player)}};
}

ANSWER(mid::SNOW_ACTIVITY_GET_REPORT) {
  const Value record = snowFights.find(player, "report_key", request["report_key"]);
  if (!record) throw Refusal{notPossible};
  return {{"report", reportList(record["kept"]["report"])}};
}

}  // namespace server
