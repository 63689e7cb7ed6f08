#include <cmath>

#include "base/tables/misc.h"
#include "base/text/text.h"
#include "engine/core/random.h"
#include "game/battle/rules/battle_table.h"
#include "game/battle/rules/report.h"
#include "game/battle/rules/stars.h"
#include "game/events/anniversaries/second/friends_road.h"
#include "names/Activities.h"
#include "names/CampaignType.h"
#include "names/TeamType.h"
#include "names/mid.h"
#include "server/answers/activities/activity_rounds.h"
#include "server/answers/modes/wounds.h"
#include "server/answers/social/chat.h"
#include "server/answers/social/friends.h"
#include "server/deeds.h"
#include "server/fights.h"
#include "server/mail.h"
#include "server/standings.h"
#include "server/veteran.h"

// The road of the old friends. The details keep who was invited and who wants something first, with
// the life that they have left, and the same for enemies who were fought but not beaten.
namespace server {
namespace {

using vyn::Activities, vyn::mid, vyn::CampaignType, vyn::TeamType, vyn::friendsRoad::hasFallen;
namespace friendsRoad = vyn::friendsRoad;

constexpr int guestsAtOnce = 4;

const vyn::TwoYearsCampaignTable& stages() { return *vyn::tables::twoYearsCampaign; }

Value& roadOf(World& world) { return playableDetails(world, Activities::TwoYears); }

// -- The friends

Value unhurt(const char* field, int id) {
  Value record{{field, id}, {"mp", 0}, {"is_reborn", 0}};
  return record.set("hp", friendsRoad::fullHp(record));
}

Value freshFriend(int tableID) { return unhurt("table_id", tableID); }

// Somebody who isn't on the road yet; 0 when all are.
int somebodyNew(const Value& details) {
  std::vector<int> free = friendsRoad::everybody();
  for (const char* list : {"invited_list", "uninvited_list"}) {
    for (const Value& known : details[list]) std::erase(free, known["table_id"].toInt());
  }
  return free.empty() ? 0 : free[engine::dice().whole(0, static_cast<int>(free.size()) - 1)];
}

// There is always a full team of invited friends, and some guests who want something first.
void fillUp(Value& details) {
  while (details["invited_list"].size() < friendsRoad::maxTeamSize) {
    const int id = somebodyNew(details);
    if (id == 0) break;
    details.edit("invited_list").add(freshFriend(id));
  }
  const auto& missions = vyn::tables::twoYearsMission->ids();
  while (details["uninvited_list"].size() < guestsAtOnce) {
    const int id = somebodyNew(details);
    if (id == 0) break;
    const int mission = missions[engine::dice().whole(0, static_cast<int>(missions.size()) - 1)];
    details.edit("uninvited_list").add({{"table_id", id}, {"mission_info", {{"id", mission}}}});
  }
}

void eachOf(Value& list, const std::function<void(Value& record)>& deed) {
  for (size_t i = 0; i < list.size(); ++i) deed(list.edit(i));
}

// A night's rest.
void heal(Value& details, const Value&, World&) {
  eachOf(details.edit("invited_list"), [](Value& one) {
    if (!hasFallen(one)) one.set("hp", friendsRoad::fullHp(one));
  });
  details.set("given", Value::record());
}

// The client asks for those of a stage before it fights there.
void hideEnemies(Value& details, const Value&, World&) { details.remove("enemies"); }

Value heroLists(const Value& details) {
  return {{"invited_list", details["invited_list"]}, {"uninvited_list", details["uninvited_list"]}};
}

// -- The rank

Standings travellers(const Value& player, double passed = 1) {
  return {.seed = keptRound(player, Activities::TwoYears)["first_day"].integer(),
          .best = 2'900,
          .middle = 1'400,
          .grown = passed,
          .unit = 100,
          .lowestLevel = 7};
}

void payTravellers(const Value& details, Value& player) {
  const int rank = travellers(player).rank(details["base_info"]["score"].integer());
  if (rank == 0 || rank > 100) return;
  sendRankPrize(
      player, "event", rank,
      {.title = "The end of the road",
       .money = {{"crystal", rank <= 10 ? 20 : 10}, {"mana", rank <= 10 ? 20'000 : 10'000}}});
}

const Registered<ServedActivity> oldFriends{{.id = Activities::TwoYears,
                                             .begin = [](const Value&, World&) -> Value {
                                               Value details{{"base_info",
                                                              {{"open_id", friendsRoad::firstStage},
                                                               {"stars", 0},
                                                               {"score", 0},
                                                               {"refresh_time", 0}}},
                                                             {"campaign_list", Value::record()},
                                                             {"invited_list", Value::list()},
                                                             {"uninvited_list", Value::list()},
                                                             {"enemies", Value::record()},
                                                             {"given", Value::record()}};
                                               fillUp(details);
                                               return details;
                                             },
                                             .newDay = heal,
                                             .tell = hideEnemies,
                                             .end = payTravellers}};

// -- Fights

Value enemiesAt(const Value& details, int stage) {
  const Value& kept = details["enemies"][std::to_string(stage)];
  // Where both sides have fallen, nobody has won.
  if (!std::ranges::all_of(kept, hasFallen)) return kept;
  Value fresh = Value::list();
  for (int monster : vyn::tables::battle->fight1(stages().fightId(stage))) {
    fresh.add(unhurt("monster_id", monster));
  }
  return fresh;
}

int starsAt(const Value& details, int stage) {
  return details["campaign_list"][std::to_string(stage)]["star"].toInt();
}

void requireReached(const Value& details, int stage) {
  const bool isReached = stages().has(stage) && stage <= details["base_info"]["open_id"].toInt();
  if (!isReached || starsAt(details, stage) == 3) throw Refusal{notPossible};
}

// Fights it out and writes the wounds of both sides down.
vyn::Battle fightOnRoad(Value& friends, Value& enemies, const std::vector<int>& team) {
  std::vector<Ref<Unit>> sideA, sideB;
  for (int id : team) sideA.push_back(friendsRoad::friendOf(id));
  std::ranges::stable_sort(sideA, {}, [](const Ref<Unit>& hero) { return hero->getDistance(); });
  for (const Value& enemy : enemies) {
    if (!hasFallen(enemy)) sideB.push_back(Hero::fromTable(enemy["monster_id"].toInt()));
  }
  vyn::BattleSetup setup = setupOf(CampaignType::TWO_YEARS, sideA, sideB);
  setup.seed = newSeed();
  const auto recordOf = [](Value& list, const char* field, int id) -> Value& {
    return list.edit(placeIn(list, field, id));
  };
  for (vyn::FighterRecord& fighter : setup.teamA) {
    restoreWounds(fighter, recordOf(friends, "table_id", fighter.tableID));
  }
  for (vyn::FighterRecord& fighter : setup.waves[0]) {
    restoreWounds(fighter, recordOf(enemies, "monster_id", fighter.tableID));
  }
  vyn::Battle battle = vyn::simulateBattle(std::move(setup));
  for (const vyn::Fighter* fighter : battle.team(TeamType::A)) {
    if (fighter->isHero())
      noteWounds(recordOf(friends, "table_id", fighter->record().tableID), *fighter);
  }
  for (const vyn::Fighter* fighter : battle.team(TeamType::B)) {
    if (fighter->isHero())
      noteWounds(recordOf(enemies, "monster_id", fighter->record().tableID), *fighter);
  }
  return battle;
}

std::vector<int> teamOf(const Value& details, const Value& formation) {
  const std::vector<int> team = vyn::splitToNumber(formation.text(), '|');
  if (team.empty() || team.size() > friendsRoad::maxTeamSize) throw Refusal{notPossible};
  for (int id : team) {
    const Value& friends = details["invited_list"];
    const Value& record = friends[placeIn(friends, "table_id", id)];
    if (!record || hasFallen(record) || std::ranges::count(team, id) > 1)
      throw Refusal{notPossible};
  }
  return team;
}

// Better stars than before count, and the gift comes with the first win.
Value winStage(World& world, Value& details, int stage, int star) {
  const int before = starsAt(details, stage), gained = std::max(star - before, 0);
  details.edit("campaign_list").set(std::to_string(stage), {{"star", std::max(star, before)}});
  details.edit("enemies").remove(std::to_string(stage));
  Value& base = details.edit("base_info");
  const int next = vyn::nth(stages().nextCampaignId(stage), 1);
  if (before == 0 && next != 0) base.set("open_id", next);
  base.set("stars", base["stars"].integer() + gained);
  base.set("score", base["score"].integer() + 100 * gained);
  return before == 0 ? grantGift(world.player, stages().gift(stage)) : Value::list();
}

// Wins the next `count` stages.
void winStages(World& world, int count, int star) {
  Value details = roadOf(world);
  for (int stage : stages().ids()) {
    if (starsAt(details, stage) == 0 && count-- > 0) winStage(world, details, stage, star);
  }
  roadOf(world) = details;
}

enum { addFriend = 36942, sweepRoad };

}  // namespace

ANSWER(mid::GET_ANNI_FIGHT_HERO_LIST) {
  return {{"uninvited_list", activityDetails(world, Activities::TwoYears)["uninvited_list"]}};
}

ANSWER(mid::GET_FIGHT_MONSTER_DETAILS) {
  const int stage = request["campaign_id"].toInt();
  requireReached(roadOf(world), stage);
  return {{"monster_infos", enemiesAt(roadOf(world), stage)}};
}

ANSWER(mid::ANNI_START_FIGHT) {
  Value details = roadOf(world);
  const int stage = request["campaign_id"].toInt();
  requireReached(details, stage);
  const std::vector<int> team = teamOf(details, request["formation"]);
  Value friends = details["invited_list"], enemies = enemiesAt(details, stage);
  const vyn::Battle battle = fightOnRoad(friends, enemies, team);
  const int star = vyn::getBattleStar(battle);
  details.set("invited_list", friends);
  details.edit("enemies").set(std::to_string(stage), enemies);
  Value awards = star > 0 ? winStage(world, details, stage, star) : Value::list();
  // Even a lost fight brings a souvenir.
  const auto& souvenirs = vyn::tables::misc->twoYearspresentItem;
  const int found = souvenirs[engine::dice().whole(0, static_cast<int>(souvenirs.size()) - 1)];
  awards.add(grantReward(player, {found, 1}));
  roadOf(world) = details;
  countFights(player, CampaignType::TWO_YEARS, stage, 1, star > 0);
  return {{"report", vyn::writeReport(battle)}, {"star", star}, {"twoYearsAwards", awards}};
}

// For a guest, who then comes along, or for a friend, who gives another souvenir in return.
ANSWER(mid::GIVE_ANNI_MISSION_ITEM) {
  Value details = roadOf(world);
  const int item = request["item_id"].toInt(), count = request["item_num"].toInt();
  if (request.has("player_id")) {
    requireFriend(player, request["player_id"]);
    const auto& souvenirs = vyn::tables::misc->twoYearspresentItem;
    const auto place = std::ranges::find(souvenirs, item) - souvenirs.begin();
    const std::string whom = request["player_id"].text();
    const int given = details["given"][whom].toInt();
    if (place == std::ssize(souvenirs) || count != 1 ||
        given >= vyn::tables::misc->twoYearsPresentLimitNum) {
      throw Refusal{notPossible};
    }
    takeItem(player, item, 1);
    details.edit("given").set(whom, given + 1);
    roadOf(world) = details;
    const auto step = engine::dice().whole(1, static_cast<int>(souvenirs.size()) - 1);
    const int other = souvenirs[static_cast<size_t>(place + step) % souvenirs.size()];
    return {{"awards", Value::list({grantReward(player, {other, 1})})}};
  }
  const size_t place = placeIn(details["uninvited_list"], "table_id", request["table_id"]);
  const Value guest = details["uninvited_list"][place];
  const vyn::TwoYearsMissionTable& missions = *vyn::tables::twoYearsMission;
  const int mission = guest["mission_info"]["id"].toInt();
  if (!guest || missions.item(mission) != item || missions.num(mission) != count) {
    throw Refusal{notPossible};
  }
  takeItem(player, item, count);
  details.edit("uninvited_list").remove(place);
  details.edit("invited_list").add(freshFriend(guest["table_id"].toInt()));
  roadOf(world) = details;
  return {{"hero_list", heroLists(details)}};
}

ANSWER(mid::GIVE_FRIEND_LIMIT) {
  return {{"given", activityDetails(world, Activities::TwoYears)["given"]}};
}

// The fallen go home, and others come for them. Once a day it costs nothing.
ANSWER(mid::ANNI_REFRESH_HEROES) {
  Value details = roadOf(world);
  const int64_t free = details["base_info"]["refresh_time"].integer();
  if (free > world.now()) {
    pay(player, "crystal", vyn::tables::misc->twoYearsRefreshCost);
  } else {
    const double hours = vyn::tables::misc->twoYearsRefreshTime;
    details.edit("base_info").set("refresh_time", world.now() + std::llround(hours * 3600));
  }
  Value standing = Value::list();
  for (const Value& one : details["invited_list"]) {
    if (!hasFallen(one)) standing.add(one);
  }
  details.set("invited_list", standing).set("uninvited_list", Value::list());
  fillUp(details);
  roadOf(world) = details;
  return {{"base_info", details["base_info"]}, {"hero_list", heroLists(details)}};
}

ANSWER(mid::GET_ANNI_FIGHT_STAR_AWARD) {
  const Value awards = claimStep(world, Activities::TwoYears, request["lv"].toInt());
  return {{"awards", awards},
          {"base_info", activityDetails(world, Activities::TwoYears)["base_info"]}};
}

ANSWER(mid::GET_ANNI_FIGHT_RANK_LIST) {
  const int64_t own = activityDetails(world, Activities::TwoYears)["base_info"]["score"].integer();
  const Value record = activityRecord(world, Activities::TwoYears);
  const Standings standings = travellers(
      player,
      elapsedFraction(record["start_time"].integer(), record["end_time"].integer(), world.now()));
  return {{"rank_list", standings.list(player, own)},
          {"own", {{"rank", standings.rank(own)}, {"score", own}}}};
}

// The developers' command "two_years_partner HERO": without a hero somebody new comes along.
ANSWER(addFriend) {
  requireCommands(player);
  Value& details = roadOf(world);
  const int id = request.has("table_id") ? request["table_id"].toInt() : somebodyNew(details);
  const Value& friends = details["invited_list"];
  const bool isHere = placeIn(friends, "table_id", id) < friends.size();
  if (isHere || !isInTable(friendsRoad::everybody(), id)) throw Refusal{notPossible};
  Value& guests = details.edit("uninvited_list");
  guests.remove(placeIn(guests, "table_id", id));
  details.edit("invited_list").add(freshFriend(id));
  return Value::record();
}

// The developers' command "two_years_sweep STAGES": all that are left without a number.
ANSWER(sweepRoad) {
  requireCommands(player);
  const Value& count = request["campaign_num"];
  winStages(world, count ? count.toInt() : static_cast<int>(stages().ids().size()), 3);
  return Value::record();
}

// "given friends_road 4": this many stages were won, and one friend has fallen there. A second
// number says with how many stars.
PREPARATION(friends_road) {
  winStages(world, words[0].toInt(), words[1].toInt(2));
  roadOf(world).edit("invited_list").edit(size_t{0}).set("hp", 0);
}

}  // namespace server
