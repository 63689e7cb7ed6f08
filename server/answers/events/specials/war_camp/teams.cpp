#include "base/tables/misc.h"
#include "names/Activities.h"
#include "names/mid.h"
#include "server/answers/events/specials/war_camp/war.h"
#include "server/answers/social/chat.h"
#include "server/belongings.h"
#include "server/formation.h"
#include "server/veteran.h"

// The player's camp, teams and purse in the war of suns and moons.
namespace server::war {

using vyn::Activities, vyn::mid, vyn::tables::warCampTimeline;
namespace rules = vyn::warCamp;

int campOf(const Value& details) { return details["base_info"]["group_id"].toInt(); }

Value& warOf(World& world) {
  Value& details = playableDetails(world, Activities::WarCamp);
  const int day = dayOfWar(world.player, world.now());
  if (campOf(details) == 0 || !warCampTimeline->isWarDay(day)) throw Refusal{notPossible};
  return details;
}

Value& teamOf(Value& details, int64_t team) {
  const size_t place = placeIn(details["team_infos"], "team_id", team);
  if (place == details["team_infos"].size()) throw Refusal{notPossible};
  return details.edit("team_infos").edit(place);
}

namespace {

// The player may put teams together before the war, too.
Value& campDetails(World& world) {
  Value& details = playableDetails(world, Activities::WarCamp);
  if (campOf(details) == 0) throw Refusal{notPossible};
  return details;
}

// Refuses somebody who is in another team, and a team of which nobody can fight.
void fill(World& world, Value& details, int64_t team, const Value& request) {
  checkFormation(world.player,
                 {{"formation", request["partner_ids"]}, {"pet_id", request["pet_id"]}},
                 {.max = rules::maxHeroes});
  int standing = 0;
  const auto enlist = [&](Value& member) {
    if (member["team_id"].integer() != 0) throw Refusal{notPossible};
    standing += member["health"].toInt() != rules::Fallen;
    member.set("team_id", team);
  };
  const std::vector<int> heroes = request["partner_ids"].integers();
  for (int hero : heroes) enlist(recordOf(details, "partner_infos", "partner_id", hero));
  if (standing == 0) throw Refusal{notPossible};
  const int64_t pet = request["pet_id"].integer();
  if (pet != 0) enlist(recordOf(details, "pet_infos", "pet_id", pet));
  teamOf(details, team).set("partner_ids", heroes).set("pet_id", pet);
}

void revive(Value& player, Value& hero) {
  if (hero["health"].toInt() != rules::Fallen) throw Refusal{notPossible};
  takeItem(player, vyn::tables::misc->campWarReviveItem, 1);
  hero.set("health", rules::Fresh);
}

constexpr int fellKeeper = 36950;

}  // namespace

Value changedMembers(const Value& before, const Value& now) {
  Value changed = Value::record();
  for (const char* members : {"partner_infos", "pet_infos"}) {
    Value& list = changed.edit(members) = Value::list();
    for (const Value& one : now[members]) {
      if (!isInTable(before[members], one)) list.add(one);
    }
  }
  return changed;
}

// -- The camp

ANSWER(mid::WAR_CAMP_APPLY) {
  Value& details = playableDetails(world, Activities::WarCamp);
  const int camp = request["group_id"].toInt();
  const int day = warCampTimeline->rowOf(dayOfWar(player, world.now()));
  const bool isCamp = camp == WarCampSelectType::LEFT || camp == WarCampSelectType::RIGHT;
  if (!isCamp || campOf(details) != 0 || warCampTimeline->isOpenJoin(day) != 1) {
    throw Refusal{notPossible};
  }
  details.edit("base_info").set("group_id", camp);
  return detailsNow(world, Activities::WarCamp, {"base_info"});
}

ANSWER(mid::WAR_CAMP_GET_INFOS) {
  activityDetails(world, Activities::WarCamp);
  return detailsNow(world, Activities::WarCamp,
                    {"partner_infos", "team_infos", "map_infos", "pet_infos"});
}

// -- Teams

ANSWER(mid::WAR_CAMP_NEW_TEAM) {
  Value& details = campDetails(world);
  const Value before = details;
  if (details["team_infos"].size() >= rules::maxTeams) throw Refusal{notPossible};
  int64_t team = 1;
  for (const Value& other : details["team_infos"]) {
    team = std::max(team, other["team_id"].integer() + 1);
  }
  recordOf(details, "team_infos", "team_id", team).set("map_id", rules::homeOf(campOf(details)));
  fill(world, details, team, request);
  return changedMembers(before, details).set("team_infos", Value::list({teamOf(details, team)}));
}

ANSWER(mid::WAR_CAMP_MODIFY_TEAM) {
  Value& details = campDetails(world);
  const Value before = details;
  const int64_t team = request["team_id"].integer();
  rules::dismiss(details, Value(teamOf(details, team)));
  fill(world, details, team, request);
  return changedMembers(before, details).set("team_infos", Value::list({teamOf(details, team)}));
}

ANSWER(mid::WAR_CAMP_DEL_TEAM) {
  Value& details = campDetails(world);
  const int64_t team = request["team_id"].integer();
  teamOf(details, team);
  rules::dissolve(details, team);
  return Value::record();
}

// From one city of the camp to the next.
ANSWER(mid::WAR_CAMP_MOVE_TEAM) {
  Value& details = campDetails(world);
  Value& team = teamOf(details, request["team_id"].integer());
  const int city = request["map_id"].toInt();
  const std::vector<int>& roads = vyn::tables::warCamp->link(team["map_id"].integer());
  const bool isOwn = cityOf(details["map_infos"], city)["camp"].toInt() == campOf(details);
  if (!isOwn || !isInTable(roads, city)) throw Refusal{notPossible};
  team.set("map_id", city);
  return Value::record();
}

ANSWER(mid::WAR_CAMP_REBORN_HERO) {
  Value& details = campDetails(world);
  Value& hero = recordOf(details, "partner_infos", "partner_id", request["partner_id"].integer());
  revive(player, hero);
  return {{"partner_infos", Value::list({hero})}};
}

ANSWER(mid::WAR_CAMP_REBORN_TEAM) {
  Value& details = campDetails(world);
  Value revived = Value::list();
  for (const Value& id : Value(teamOf(details, request["team_id"].integer())["partner_ids"])) {
    Value& hero = recordOf(details, "partner_infos", "partner_id", id.integer());
    if (hero["health"].toInt() != rules::Fallen) continue;
    revive(player, hero);
    revived.add(hero);
  }
  if (revived.empty()) throw Refusal{notPossible};
  return {{"partner_infos", revived}};
}

// -- Purchases

ANSWER(mid::WAR_CAMP_BUY_REVIVE_ITEM) {
  playableDetails(world, Activities::WarCamp);
  requireRoom(player, {{vyn::tables::misc->campWarReviveItem, 1}});
  pay(player, "crystal", vyn::tables::misc->getValue("camp_war_revive_price").integer());
  grant(player, {{vyn::tables::misc->campWarReviveItem, 1}});
  return Value::record();
}

// Also in the last days, when the war is over. The reply is the base record.
ANSWER(mid::WAR_CAMP_BUY_ITEM) {
  const vyn::WarCampShopTable& shop = *vyn::tables::warCampShop;
  Value& base = activityDetails(world, Activities::WarCamp).edit("base_info");
  const int row = request["id"].toInt(), camp = base["group_id"].toInt();
  const int64_t count = request["num"].toInt(), price = shop.price(row, camp) * count;
  const std::string key = std::to_string(row);
  const int64_t bought = base["bought"][key].integer() + count;
  if (!shop.has(row) || camp == 0 || count < 1 || count > 999 || bought > shop.limitNum(row)) {
    throw Refusal{notPossible};
  }
  if (base["coin"].integer() < price) throw Refusal{notEnough};
  requireRoom(player, {{shop.itemID(row), count}});
  base.set("coin", base["coin"].integer() - price).edit("bought").set(key, bought);
  grantReward(player, {shop.itemID(row), count});
  return detailsNow(world, Activities::WarCamp, {"base_info"})["base_info"];
}

// The developers' command "war_camp_boss CITY CAMP": the city falls to that camp.
ANSWER(fellKeeper) {
  requireCommands(player);
  Value& details = playableDetails(world, Activities::WarCamp);
  const int city = request["map_id"].toInt(), camp = request["group_id"].toInt();
  const bool isCamp = camp == WarCampSelectType::LEFT || camp == WarCampSelectType::RIGHT;
  if (!isCamp || vyn::tables::warCamp->openTime(city) == 0) throw Refusal{notPossible};
  takeCity(details, city, camp, player, world.now());
  return Value::record();
}

// "given war_camp 1": on the third day in that camp, with two teams; one of their heroes has
// fallen.
PREPARATION(war_camp) {
  prepare(world, "event", Value::list({Activities::WarCamp, -2}));
  Value& details = playableDetails(world, Activities::WarCamp);
  details.edit("base_info").set("group_id", words[0].toInt()).set("coin", 900).set("score", 900);
  std::vector<int> heroes;
  for (const Value& hero : player["heros"]) heroes.push_back(hero["partner_id"].toInt());
  for (int team = 0; team < 2; ++team) {
    const std::vector<int> members(heroes.begin() + 5 * team, heroes.begin() + 5 * team + 5);
    recordOf(details, "team_infos", "team_id", team + 1)
        .set("map_id", rules::homeOf(words[0].toInt()));
    fill(world, details, team + 1, {{"partner_ids", members}});
  }
  recordOf(details, "partner_infos", "partner_id", heroes[0]).set("health", rules::Fallen);
  const auto& table = *vyn::tables::warCamp;
  for (int city : table.link(rules::homeOf(words[0].toInt()))) {
    teamOf(details, 1).set("map_id", city);
  }
}

}  // namespace server::war
