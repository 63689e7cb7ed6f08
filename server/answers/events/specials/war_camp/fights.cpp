#include <cmath>

#include "base/tables/misc.h"
#include "game/battle/rules/report.h"
#include "game/battle/rules/stars.h"
#include "game/state/hero/standards/arena_standard.h"
#include "names/Activities.h"
#include "names/BattleType.h"
#include "names/CampaignType.h"
#include "names/TeamType.h"
#include "names/mid.h"
#include "server/answers/arenas/ladder.h"
#include "server/answers/events/specials/war_camp/war.h"
#include "server/answers/modes/wounds.h"
#include "server/crowd.h"
#include "server/deeds.h"
#include "server/fights.h"

// Fights for the cities of both camps: against their keepers, and against the troops in them.
namespace server::war {
namespace {

using vyn::CampaignType, vyn::mid, vyn::TeamType, vyn::tables::misc;
namespace rules = vyn::warCamp;

constexpr Ladder troops{.key = "war_camp", .size = soldiers, .baseNumber = 5000, .lowestLevel = 30};
const Registered<ArenaPlayers> cardsOfSoldiers{
    {troops.baseNumber + 1, soldiers, [](int among) { return troops.personOfAll(among); }}};

void equalize(const std::vector<Ref<vyn::Unit>>& troop) {
  for (const Ref<vyn::Unit>& unit : troop) {
    if (const Ref<vyn::Hero> hero = unit.as<vyn::Hero>()) vyn::formatRegionArenaHeros({hero});
    if (const Ref<vyn::Pet> pet = unit.as<vyn::Pet>()) vyn::formatRegionArenaPets({pet});
  }
}

// Two troops a day stand in each city.
constexpr int troopsInCity = 2;
int troopIn(const Value& player, int city, int place, int64_t now) {
  const uint64_t chance =
      mixed(static_cast<uint64_t>(dayOf(now) * 16 + city), static_cast<uint64_t>(place));
  // The first is one for beginners.
  const int last = place == 1 ? soldiers : soldiers * 2 / 3;
  return last - static_cast<int>((chance + firstDay(player)) % (soldiers / 3));
}

// The city, if the team can attack it from where it stands.
const Value& targetOf(World& world, const Value& details, const Value& team, int city) {
  const int day = dayOfWar(world.player, world.now());
  const Value& map = details["map_infos"];
  const std::vector<int>& roads = vyn::tables::warCamp->link(team["map_id"].integer());
  if (!isInTable(roads, city) || !rules::canAttack(map, city, campOf(details), day, world.now())) {
    throw Refusal{notPossible};
  }
  return cityOf(map, city);
}

// `target` is the city as it was before. The team that has fought may be gone now.
Value finish(World& world, Value& details, int64_t team, const vyn::Battle& battle, Value record,
             const Value& target, const Value& result) {
  const bool hasWon = record["is_win"].toInt() > 0;
  const int city = target["map_id"].toInt();
  const int type = record["rival"] ? CampaignType::WAR_CAMP_ENEMY : CampaignType::WAR_CAMP;
  Value& base = details.edit("base_info");
  base.set("fight_times", base["fight_times"].integer() + 1);
  if (hasWon) base.set("wins", base["wins"].integer() + 1);
  const Value report = vyn::writeReport(battle);
  const Value kept{{"report", report}, {"city", target}, {"result", result}};
  records.add(world.player, record.set("is_attack", 1).set("map_id", city).set("kept", kept),
              world.now());
  countFights(world.player, type, city, 1, hasWon);
  const Value changed = changedMembers(warOf(world), details);
  warOf(world) = details;
  const size_t place = placeIn(details["team_infos"], "team_id", team);
  return detailsNow(world, vyn::Activities::WarCamp, {"base_info"})
      .set("report", report)
      .set("city", target)
      .set("result", result)
      .set("partner_infos", changed["partner_infos"])
      .set("map_info", cityOf(details["map_infos"], city))
      .set("team_info", place < details["team_infos"].size() ? details["team_infos"][place]
                                                             : Value{{"team_id", team}});
}

}  // namespace

Value soldier(int number) { return troops.person(number); }

std::vector<Ref<vyn::Unit>> troopOf(int number) {
  std::vector<Ref<vyn::Unit>> troop = troops.team(number);
  equalize(troop);
  return troop;
}

Fighters fightersOf(const std::vector<Ref<vyn::Unit>>& troop, const Value& details, int camp) {
  Fighters fighters;
  for (const Ref<vyn::Unit>& unit : troop) {
    fighters.push_back(vyn::recordOf(*unit));
    if (!unit->isPet()) fighters.back().buffs = rules::buffsOf(details["map_infos"], camp);
  }
  return fighters;
}

std::vector<int> ableFighters(const Value& player, Value& details, const Value& team) {
  std::vector<int> heroes = stillOwned(player, team["partner_ids"].integers());
  std::erase_if(heroes, [&details](int hero) {
    const Value& wounds = recordOf(details, "partner_infos", "partner_id", hero);
    return wounds["health"].toInt() == rules::Fallen;
  });
  return heroes;
}

vyn::Battle simulateFight(Value& player, Value& details, int64_t number, int campaignType,
                          const Fighters& enemies) {
  const Value team = teamOf(details, number);
  const std::vector<int> standing = ableFighters(player, details, team);
  if (standing.empty()) throw Refusal{notPossible};
  const std::vector<Ref<vyn::Unit>> units = loadTeam(player, standing, team["pet_id"]);
  equalize(units);

  vyn::BattleSetup setup;
  setup.rules = vyn::BattleRules::of(campaignType, vyn::BattleType::CreateReport);
  setup.seed = newSeed();
  setup.teamA = fightersOf(units, details, campOf(details));
  const auto isPet = [](const vyn::FighterRecord& record) {
    return record.summonType == vyn::summonMonsterType::Pet;
  };
  for (vyn::FighterRecord& fighter : setup.teamA) {
    if (isPet(fighter)) continue;
    const Value& wounds = recordOf(details, "partner_infos", "partner_id", fighter.heroID);
    if (wounds["health"].toInt() == rules::Hurt) restoreWounds(fighter, wounds);
  }
  setup.waves.resize(1);
  for (const vyn::FighterRecord& enemy : enemies) {
    (isPet(enemy) ? setup.petsB : setup.waves[0]).push_back(enemy);
  }
  vyn::Battle battle = vyn::simulateBattle(std::move(setup));

  bool isAnyLeft = false;
  for (const vyn::Fighter* fighter : battle.team(TeamType::A)) {
    if (!fighter->isHero()) continue;
    Value& wounds = recordOf(details, "partner_infos", "partner_id", fighter->record().heroID);
    noteWounds(wounds, *fighter);
    wounds.set("max_hp", std::ceil(fighter->getHpLimit()))
        .set("health", wounds["hp"].number() > 0 ? rules::Hurt : rules::Fallen);
    isAnyLeft = isAnyLeft || wounds["health"].toInt() == rules::Hurt;
  }
  if (!isAnyLeft) rules::dissolve(details, number);
  return battle;
}

int64_t felled(const vyn::Battle& battle) {
  return std::ranges::count_if(battle.team(TeamType::B), [](const vyn::Fighter* fighter) {
    return fighter->isHero() && fighter->getHp() < 1;
  });
}

bool isWon(const vyn::Battle& battle) { return vyn::getBattleStar(battle) > 0; }

Value reward(Value& details, int64_t damage, double honour) {
  const int64_t score = std::llround(honour);
  Value& base = details.edit("base_info");
  base.set("score", base["score"].integer() + score)
      .set("coin", base["coin"].integer() + score)
      .set("damage", base["damage"].integer() + damage);
  return {{"damage", damage}, {"score", score}};
}

ANSWER(mid::WAR_CAMP_FIGHT_BOSS) {
  Value details = warOf(world);
  const int city = request["map_id"].toInt();
  const int64_t team = request["team_id"].integer();
  const Value target = targetOf(world, details, teamOf(details, team), city);
  const auto& keepers = *vyn::tables::warCampCampaign;
  const int keeper = keepers.monsterId(vyn::tables::warCamp->bossId(city));
  const int holder = target["camp"].toInt();

  vyn::FighterRecord boss = vyn::monsterRecord(keeper);
  boss.attributes[vyn::AttributeType::HP] = target["max_hp"].number();
  boss.hp = target["hp"].number();
  const int guard = misc->getValue(holder == WarCampSelectType::LEFT ? "camp_war_left_guard"
                                                                     : "camp_war_right_guard")
                        .toInt();
  const vyn::Battle battle =
      simulateFight(player, details, team, CampaignType::WAR_CAMP,
                    {vyn::monsterRecord(guard), boss, vyn::monsterRecord(guard)});
  double left = 0;
  for (const vyn::Fighter* fighter : battle.team(TeamType::B)) {
    if (fighter->record().tableID == keeper) left = std::max(std::ceil(fighter->getHp()), 0.0);
  }
  const int64_t damage = std::llround(std::max(target["hp"].number() - left, 0.0));
  const bool isTaken = left < 1;
  const double percent = 100 * static_cast<double>(damage) / target["max_hp"].number();
  Value result = reward(details, damage, std::ceil(percent * misc->campWarBossHonorParam));
  if (isTaken) {
    takeCity(details, city, campOf(details), player, world.now());
    for (const Value& own : Value(details["team_infos"])) {
      if (own["team_id"].integer() == team) teamOf(details, team).set("map_id", city);
    }
  } else {
    recordOf(details, "map_infos", "map_id", city).set("hp", left);
  }
  return finish(world, details, team, battle, {{"is_win", isTaken}}, target,
                result.set("is_taken", isTaken));
}

// {teams: [{enemy_id, who leads it, its heroes, is_beaten}]}
ANSWER(mid::WAR_CAMP_MAP_TEAMS) {
  const Value& details = activityDetails(world, vyn::Activities::WarCamp);
  const int city = request["map_id"].toInt();
  if (!cityOf(details["map_infos"], city)) throw Refusal{notPossible};
  Value teams = Value::list();
  for (int place = 1; place <= troopsInCity; ++place) {
    const int number = troopIn(player, city, place, world.now());
    Value heroes = Value::list();
    for (const Ref<vyn::Unit>& unit : troopOf(number)) {
      if (!unit->isPet()) heroes.add({{"table_id", unit->getTableID()}, {"star", unit->getStar()}});
    }
    const Value& beaten = details["beaten"][std::to_string(city)];
    teams.add(soldier(number)
                  .set("enemy_id", place)
                  .set("heroes", heroes)
                  .set("is_beaten", beaten[std::to_string(place)].toInt() > 0));
  }
  return {{"teams", teams}};
}

ANSWER(mid::WAR_CAMP_FIGHT_ENEMY) {
  Value details = warOf(world);
  const int city = request["map_id"].toInt(), place = request["enemy_id"].toInt();
  const int64_t team = request["team_id"].integer();
  const Value target = targetOf(world, details, teamOf(details, team), city);
  const std::string key = std::to_string(city), troop = std::to_string(place);
  if (place < 1 || place > troopsInCity || details["beaten"][key][troop].toInt() > 0) {
    throw Refusal{notPossible};
  }
  const int number = troopIn(player, city, place, world.now());
  const vyn::Battle battle =
      simulateFight(player, details, team, CampaignType::WAR_CAMP_ENEMY,
                    fightersOf(troopOf(number), details, target["camp"].toInt()));
  const Value result =
      reward(details, 0, static_cast<double>(felled(battle)) * misc->campWarHeroHonor);
  if (isWon(battle)) details.edit("beaten").edit(key).set(troop, 1);
  return finish(world, details, team, battle,
                {{"is_win", isWon(battle)}, {"rival", soldier(number)}}, target, result);
}

ANSWER(mid::WAR_CAMP_FIGHT_RECORDS) { return {{"records", records.listed(player)}}; }

ANSWER(mid::WAR_CAMP_FIGHT_REPORT) {
  const Value record = records.find(player, "id", request["id"]);
  if (!record) throw Refusal{notPossible};
  return record["kept"];
}

}  // namespace server::war
