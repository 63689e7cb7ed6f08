#include "base/names/constants.h"
#include "base/tables/hero.h"
#include "base/tables/misc.h"
#include "base/tables/refresh_cost.h"
#include "game/heroes/list/hero_slots.h"
#include "game/state/attributes/album_tables.h"
#include "game/state/hero/essence_table.h"
#include "game/state/hero/hero_slot_table.h"
#include "game/state/hero/teams/saved_teams.h"
#include "names/FormationType.h"
#include "names/mid.h"
#include "server/belongings.h"
#include "server/deeds.h"
#include "server/formation.h"
#include "server/veteran.h"

// Keeping heroes: room for them, teams, the album, and the small collections that go with them.
namespace server {
using vyn::mid;

INITIAL_VALUE("max_hero_num") { return vyn::tables::heroSlot->maxHeroSlotNum(); }
INITIAL_VALUE("essences") { return Value::record(); }

// When the game gets a new hero, existing players get room for one more, too.
static const Registered<AtNewDay> roomForNewHeroes{{[](Value& player, World&, int64_t) {
  const int64_t room = vyn::tables::heroSlot->maxHeroSlotNum();
  player.set("max_hero_num", std::max(player["max_hero_num"].integer(), room));
}}};

VETERAN(collection, Features) {
  player.set("essences", {{"50122101", 25}, {"50122102", 25}, {"50122103", 5}, {"50122104", 6}});
  const int64_t pet = player["pets"][0]["pet_id"].integer();
  player.set("save_team", "1|2|3|4|5:2|4|6")
      .set("save_team_name", "Old friends|||Night watch")
      .set("save_pet", std::to_string(pet) + "|0");
}

ANSWER(mid::EXPAND_HERO_SLOTS) {
  if (player["max_hero_num"].toInt() >= vyn::tables::heroSlot->maxHeroSlotNum()) {
    throw Refusal{notPossible};
  }
  pay(player, "crystal", vyn::heroSlotsPrice);
  earn(player, "max_hero_num", vyn::tables::misc->expandHeroSlotNum);
  return Value::record();
}

ANSWER(mid::DISMISS_HERO) {
  const Value hero = heroOf(player, request["partner_id"]);
  const Value& defence = player["formations"][std::to_string(vyn::FormationType::DEFENSE)];
  const bool isNeeded = hero["is_lock"].integer() || hero["is_rep"].integer() ||
                        isInTable(defence.items(), hero["partner_id"]);
  if (isNeeded || player["heros"].size() == 1) throw Refusal{notPossible};
  Value::List others = player["heros"].items();
  std::erase(others, hero);
  player.set("heros", others);
  const Value formations = player["formations"];
  for (const auto& [type, formation] : formations.fields()) {
    Value::List ids = formation.items();
    std::erase(ids, hero["partner_id"]);
    player.edit("formations").set(type, ids);
  }
  player.edit("dismissed_heros").add(hero["table_id"]);
  return Value::record();
}

ANSWER(mid::AWAKE_HERO) {
  Value& hero = heroOf(player, request["partner_id"]);
  const int before = hero["table_id"].toInt(), after = vyn::tables::hero->afterAwaken(before);
  const auto costs = vyn::tables::heroEssence->essences(before);
  if (after == 0 || costs.empty()) throw Refusal{notPossible};
  const Value awakened = hero.set("table_id", after);
  for (auto [id, num] : costs) pay(player.edit("essences"), std::to_string(id).c_str(), num);
  countDeed(player, {.name = deed::heroAwakened, .id = after});
  return {{"partner", awakened}};
}

ANSWER(mid::BUY_SKILL_POINT) {
  constexpr int pointsPerPurchase = 10;
  const int bought = player["buy_skill_times"].toInt() + 1;
  pay(player, "crystal", vyn::tables::refreshCost->buySkillCost(bought));
  earn(player, "skill_point", pointsPerPurchase);
  player.set("buy_skill_times", bought);
  return {{"buy_skill_times", bought}, {"skill_point", player["skill_point"]}};
}

// -- Teams and the filter

ANSWER(mid::LOAD_BATTLE_FORMATION) {
  requireOwnID(request, player);
  return {{"list", player["formations"][request["type"].text()].items()}};
}

ANSWER(mid::SET_FORMATION) {
  Value ids = Value::list();
  const Team team = checkFormation(player, {{"formation", request["partner_ids"]}});
  for (const auto& hero : team.heroes) ids.add(hero->getHeroID());
  player.edit("formations").set(std::to_string(request["type"].toInt()), ids);
  return Value::record();
}

ANSWER(mid::SAVE_TEAM) {
  const auto teams = vyn::SavedTeams::getSaveTeamIDs(request["team_str"].text());
  // A team that all have left keeps its place and isn't seen.
  auto isThere = [&](int id) {
    return std::ranges::any_of(player["heros"],
                               [id](const Value& hero) { return hero["partner_id"] == id; });
  };
  const auto count = std::ranges::count_if(
      teams, [&](const std::vector<int>& team) { return std::ranges::any_of(team, isThere); });
  if (count > vyn::SavedTeams::maxTeams(player["vip"].integer())) throw Refusal{notPossible};
  for (const std::vector<int>& team : teams) {
    if (team.size() > vyn::MAX_TEAM_MEMBER_NUM) throw Refusal{notPossible};
  }
  const Value texts{{"save_team", request["team_str"].text()},
                    {"save_team_name", request["team_name_str"].text()},
                    {"save_pet", request["pet_str"].text()}};
  for (const auto& [name, text] : texts.fields()) player.set(name, text);
  return texts;
}

ANSWER(mid::SAVA_SORT_TYPE) {
  player.set("hero_sort", request["sort_type"].integer());
  return Value::record();
}

// -- The album and the small collections

ANSWER(mid::ALBUM_SPECIAL_COLLECT_INFO) {
  Value claimed = Value::list();
  for (int set : vyn::tables::albumSpecialCollectTable->ids()) {
    claimed.add(player["album_sets"][std::to_string(set)].integer());
  }
  return {{"is_award", claimed}};
}

ANSWER(mid::LOAD_COLLECTED_HEROS) {
  std::vector<int> ids = player["dismissed_heros"].integers();
  for (const Value& hero : player["heros"]) ids.push_back(hero["table_id"].toInt());
  return {{"list", ids}};
}

ANSWER(mid::LOAD_HERO_PIECES) {
  Value pieces = Value::record();
  for (int hero : vyn::tables::hero->getOriginHeroIds()) {
    const int64_t count = itemCount(player, vyn::tables::hero->stoneID(hero));
    if (count > 0) pieces.set(std::to_string(hero), count);
  }
  return pieces;
}

ANSWER(mid::LOAD_ESSENCES) { return player["essences"]; }
ANSWER(mid::LOAD_SCROLLS) { return player.has("scrolls") ? player["scrolls"] : Value::record(); }

}  // namespace server
