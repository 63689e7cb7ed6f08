#include "base/tables/hero.h"
#include "base/tables/item.h"
#include "base/tables/misc.h"
#include "base/tables/refresh_cost.h"
#include "base/tables/vip.h"
#include "engine/core/random.h"
#include "game/modes/treasure/treasure_item.h"
#include "game/modes/treasure/treasure_tables.h"
#include "game/state/player/regenerating_resource.h"
#include "names/Activities.h"
#include "names/CampaignType.h"
#include "names/FunctionID.h"
#include "names/SystemBroadcast.h"
#include "names/TreasureAwardType.h"
#include "names/TreasureProductType.h"
#include "names/mid.h"
#include "server/answers/activities/activity_rounds.h"
#include "server/answers/modes/rivals.h"
#include "server/answers/modes/wounds.h"
#include "server/answers/social/chat.h"
#include "server/belongings.h"
#include "server/clamp_to_now.h"
#include "server/deeds.h"
#include "server/formation.h"
#include "server/people.h"

namespace server {
using vyn::mid, vyn::TreasureAwardType, vyn::TreasureProductType;

INITIAL_VALUE("treasure_sp") { return vyn::tables::misc->treasureSPLimit; }
INITIAL_VALUE("treasure_teams") { return Value::record(); }
INITIAL_VALUE("treasure_match") { return Value::record(); }
DAILY_RESET("treasure_searches") { return 0; }
DAILY_RESET("treasure_sp_bought") { return 0; }

namespace {

void recoverSearchPoints(Value& player, int64_t now) {
  clampToNow(player, "treasure_sp_time", now);
  int64_t held = player["treasure_sp"].integer(), since = player["treasure_sp_time"].integer();
  vyn::RegeneratingResource(held, since,
                            static_cast<int64_t>(vyn::tables::misc->treasureSPInterval),
                            vyn::tables::misc->treasureSPLimit, now);
  player.set("treasure_sp", held).set("treasure_sp_time", since);
}
const AsTimePasses searchPoints{recoverSearchPoints};

const Registered<ServedActivity> twiceTheTreasure{{.id = vyn::Activities::DoubleTreasureAward}};

void addSearchPoints(Value& player, const World& world, int points) {
  if (player["treasure_sp"].toInt() + points < 0) throw Refusal{notEnough};
  player.set("treasure_sp", player["treasure_sp"].toInt() + points);
  recoverSearchPoints(player, world.now());
}

Value searchPointsOf(const Value& player) {
  return {{"sp", player["treasure_sp"]},
          {"sp_last_refresh_time", player["treasure_sp_time"]},
          {"refresh_sp_times", player["treasure_sp_bought"]}};
}

int treasureTeamsOf(const Value& player) {
  if (!isInTable(openFunctions(player), vyn::FunctionID::ID_TREASURE)) return 0;
  return vyn::tables::vip->treasureTeamOpen(player["vip"].integer()) +
         (player["lev"].toInt() >= vyn::tables::misc->treasureTeam2OpenLV ? 1 : 0);
}

Value treasureTeam(const Value& player, int id) {
  const Value& team = player["treasure_teams"][std::to_string(id)];
  return team ? team : Value{{"team_id", id}, {"start_time", 0}, {"need_time", 0}};
}

// Gives loot worth this much gold, `times` times over, and returns its record.
Value grantFind(Value& player, int type, int64_t worth, int64_t times = 1) {
  constexpr int cocoa = 50001001;
  const auto amountOf = [worth](int product) {
    return std::max<int64_t>(vyn::getTreasureItem(product, worth).count, 1);
  };
  const auto money = [&](const char* name, int product) -> Value {
    earn(player, name, amountOf(product) * times);
    return {{"type", type}, {name, amountOf(product) * times}};
  };
  const auto item = [&](int id, int64_t count) -> Value {
    grant(player, {{id, count * times}});
    return {{"item_id", id}, {"item_num", count * times}};
  };
  switch (type) {
    case TreasureAwardType::Drink:
      return item(cocoa, amountOf(TreasureProductType::DRINK) / vyn::tables::item->exp(cocoa) + 1)
          .set("type", type);
    case TreasureAwardType::Stone: {
      const int pieces = vyn::tables::hero->stoneID(10001001 + engine::dice().whole(0, 11));
      const int64_t count = amountOf(TreasureProductType::STONE) / 100 + 1;
      return {{"type", type}, {"items", Value::list({item(pieces, count)})}};
    }
    case TreasureAwardType::Dust:
      return money("magic_dust", TreasureProductType::DUST);
    case TreasureAwardType::Liquid:
      return money("magic_liquid", TreasureProductType::LIQUID);
    default:
      return money("mana", TreasureProductType::MANA);
  }
}

int awardTypeOf(int product) {
  static const std::map<int, int> types{{TreasureProductType::DRINK, TreasureAwardType::Drink},
                                        {TreasureProductType::STONE, TreasureAwardType::Stone},
                                        {TreasureProductType::DUST, TreasureAwardType::Dust},
                                        {TreasureProductType::LIQUID, TreasureAwardType::Liquid}};
  return types.contains(product) ? types.at(product) : int{TreasureAwardType::Gold};
}

int64_t worthOf(const Team& team, int seconds) {
  double perHour = 0;
  for (const Ref<Hero>& hero : team.heroes) {
    const int skill = vyn::tables::hero->treasureSkill(hero->getTableID());
    perHour += (100 + 5 * hero->getLevel() + 30 * hero->getStar()) *
               (1 + vyn::tables::treasureSkill->num(skill) / 100.0);
  }
  return std::llround(perHour * seconds / 3600);
}

void logTreasure(Value& player, const char* book, const Value& entry) {
  constexpr size_t maxEntries = 20;
  Value& entries = player.edit(book).add(entry);
  if (entries.size() > maxEntries) entries.remove(size_t{0});
}

// The guards who still stand, with their wounds, against the team that the report names.
vyn::BattleSetup knownRaid(Value& player, const Value& report, const Value& guards) {
  constexpr int type = vyn::CampaignType::TREASURE;
  const Value named = teamInReport(report, type);
  std::vector<Ref<Unit>> standing;
  for (const auto& [id, guard] : guards.fields()) {
    if (vyn::hasFallen(guards, Value(id).integer())) continue;
    standing.push_back(
        Hero::fromTable(guard["table_id"].toInt(), Value(guard).set("partner_id", id)));
  }
  const std::vector<Ref<Unit>> team = loadTeam(player, named["formation"], named["pet_id"]);
  vyn::BattleSetup raid = setupOf(type, team, standing);
  for (vyn::FighterRecord& guard : raid.waves[0]) {
    const Value& wounds = guards[std::to_string(guard.heroID)];
    if (wounds["health"].toInt() == 1) guard.hp = wounds["hp"].maybeNumber();
  }
  return raid;
}

}  // namespace

ANSWER(mid::TREASURE_LOAD_INFO) {
  Value teams = Value::list();
  for (int id = 1; id <= treasureTeamsOf(player); ++id) teams.add(treasureTeam(player, id));
  return {{"teams_info", teams},
          {"sp_info",
           {{"sp", player["treasure_sp"]}, {"sp_last_refresh_time", player["treasure_sp_time"]}}},
          {"match_info", player["treasure_match"]},
          {"match_times", player["treasure_searches"]}};
}

ANSWER(mid::TREASURE_LOAD_SP_INFO) { return searchPointsOf(player); }

ANSWER(mid::TREASURE_BUY_SP) {
  const int bought = player["treasure_sp_bought"].toInt();
  if (bought >= vyn::tables::vip->treasureNumSP(player["vip"].integer()))
    throw Refusal{notPossible};
  pay(player, "crystal", vyn::tables::refreshCost->treasureBuySP(bought + 1));
  addSearchPoints(player, world, vyn::tables::misc->treasureBuySPNum);
  return searchPointsOf(player.set("treasure_sp_bought", bought + 1));
}

ANSWER(mid::TREASURE_SET_PARTNER) {
  const vyn::TreasureLocationTable& places = *vyn::tables::treasureLocation;
  const int id = request["team_id"].toInt(), place = request["location"].toInt();
  const int type = request["treasure_type"].toInt();
  if (id < 1 || id > treasureTeamsOf(player) || treasureTeam(player, id)["start_time"] != 0 ||
      !isInTable(places.treasureType(place), type) ||
      player["lev"].toInt() < vyn::tables::treasureType->req(type) ||
      request["sp_num"] != places.baseIce(place)) {
    throw Refusal{notPossible};
  }
  const Team team =
      checkFormation(player, request, {.max = static_cast<size_t>(places.maxMember(place))});
  const std::vector<int> partners = heroIDsOf(request["formation"]);
  for (const auto& [key, other] : player["treasure_teams"].fields()) {
    const std::vector<int> out = other["partners"].integers();
    if (other["start_time"] != 0 && std::ranges::find_first_of(out, partners) != out.end()) {
      throw Refusal{notPossible};
    }
  }
  addSearchPoints(player, world, -places.baseIce(place));
  countDeed(player, {"treasure_sent"});
  return player.edit("treasure_teams").edit(std::to_string(id)) = {
             {"team_id", id},
             {"start_time", world.now()},
             {"need_time", places.baseTime(place)},
             {"partners", partners},
             {"location", place},
             {"treasure_type", type},
             {"worth", worthOf(team, places.baseTime(place))}};
}

ANSWER(mid::TREASURE_FINISH_ONE_TEAM) {
  const int id = request["team_id"].toInt();
  Value team = treasureTeam(player, id);
  const int64_t start = team["start_time"].integer();
  if (start == 0 || start + team["need_time"].integer() > world.now()) throw Refusal{notPossible};
  const int product = vyn::tables::treasureType->productType(team["treasure_type"].toInt());
  const int64_t times = isActivityOpen(world, vyn::Activities::DoubleTreasureAward) ? 2 : 1;
  Value reply{{"award", grantFind(player, awardTypeOf(product), team["worth"].integer(), times)}};
  if (engine::dice().whole(1, 4) == 1) {
    constexpr int luckyCrystals = 10;
    earn(player, "crystal", luckyCrystals);
    reply.set("crystal_num", luckyCrystals);
    tellRegion(world, vyn::SystemBroadcast::TREASURE_DIAMOND, {{"crystal_award", luckyCrystals}});
  }
  logTreasure(player, "treasure_diary", Value(reply).set("time", world.now()).set("team_id", id));
  player.edit("treasure_teams").set(std::to_string(id), team.set("start_time", 0));
  return reply.set("team_info", team);
}

ANSWER(mid::TREASURE_LOG) { return {{"logs", player["treasure_diary"].items()}}; }

ANSWER(mid::TREASURE_LOAD_MATCH_INFO) {
  const vyn::TreasureTable& kinds = *vyn::tables::treasure;
  const int open = kinds.openTypeNum(player["lev"].toInt());
  const int searches = player["treasure_searches"].toInt() + 1;
  if (treasureTeamsOf(player) == 0 || open == 0) throw Refusal{notPossible};
  pay(player, "mana", vyn::tables::refreshCost->treasureMatchMana(searches));
  Value match = neighbourOfLevel(teamLevelOf(player), engine::dice().whole(1, 60));
  match.set("award_type", vyn::nth(kinds.ids(), engine::dice().whole(1, open)));
  match.set("herosStatus", Value::record()).set("enymyStatus", rivalHeroes(teamLevelOf(player)));
  player.set("treasure_searches", searches).set("treasure_match", match);
  return {{"match_info", match}, {"match_times", searches}};
}

// The guards keep their wounds until they are beaten.
ANSWER(mid::TREASURE_SAVE_BATTLE_RESULT) {
  Value match = player["treasure_match"];
  if (match.empty()) throw Refusal{notPossible};
  addSearchPoints(player, world, -vyn::tables::misc->treasureRootCost);
  constexpr int type = vyn::CampaignType::TREASURE;
  const Value& report = request["report"];
  const int star = checkedStar(report, type, knownRaid(player, report, match["enymyStatus"]));
  const Value team = teamInReport(report, type);
  Value reply = settleFight(player, {type, 0, star, team["formation"], team["pet_id"]});
  logTreasure(player, "treasure_raids",
              {{"time", world.now()}, {"player_name", match["player_name"]}, {"win", star > 0}});
  player.set("treasure_report", request["report"]);
  if (star > 0) {
    reply.set("award",
              grantFind(player, match["award_type"].toInt(), 150 * match["lev"].integer()));
    match = Value::record();
  } else {
    vyn::updateWounds(match.edit("herosStatus"), request["hero_status"]);
    takeWounds(match.edit("enymyStatus"), request["enemy_status"], rivalIDs);
  }
  player.set("treasure_match", match);
  return reply.set("sp", player["treasure_sp"]);
}

ANSWER(mid::TREASURE_GET_BATTLE_RECORD) { return {{"records", player["treasure_raids"].items()}}; }
ANSWER(mid::TREASURE_GET_BATTLE_REPORT) { return {{"report", player["treasure_report"]}}; }

}  // namespace server
