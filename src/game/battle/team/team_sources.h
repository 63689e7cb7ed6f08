#pragma once

#include <optional>

#include "base/registered.h"
#include "base/requests/ask.h"
#include "game/state/hero/hero.h"
#include "game/state/hero/pet.h"

// Who can join a team besides the player's own heroes and pets, and what team selection has to know
// of the features above it.
namespace vyn {

// Heroes and pets that guild mates lend, from the server's records. Their notes have player_name,
// player_id, rent_need_mana, can_rent and have_rent. The heroes are the param `allTeamHeros`.
std::vector<Ref<Hero>> rentableHeros(const Value& records);
std::vector<Ref<Pet>> rentablePets(const Value& records);
bool isRented(const Unit& unit);
// A yes or no of a unit's notes, which servers also send as 1 and 0.
bool hasFlag(const Unit& unit, std::string_view flag);

// Registered by the guild.
struct PetLender {
  void (*loadAllTeamPets)(Done done);
  Value (*getAllTeamPets)();
};

// Registered by the missions: the awakenings that are under way.
struct AwakeningFight {
  int id = 0, stage = 0;
  int campaignID = 0;      // to which it sends the player
  int beforeAwakenID = 0;  // the hero or the pet
  int goalType = 0;        // of AwakeStage3MissionType
  int64_t challengeNums = 0;
  bool isPet = false;
};
struct AwakeningFightSource {
  std::optional<AwakeningFight> (*running)();
};

// The cross-server arena's awards {table_id, is_summon, add_star, is_awake} change the heroes, so
// give it copies. A hero that the team lacks is summoned, unless `onlyMembers`.
void initRegionHeros(std::vector<Ref<Hero>>& team, const Value& awards, bool onlyMembers);
// The hero of that table id, also when it has awoken since; empty without one.
Ref<Hero> checkHeroExit(const std::vector<Ref<Hero>>& team, int tableID);

// The heroes or pets in a list of params.
template <class T>
std::vector<Ref<T>> unitsOf(const Value& list) {
  std::vector<Ref<T>> units;
  for (const Value& entry : list) {
    if (Ref<T> unit = entry.as<T>()) units.push_back(unit);
  }
  return units;
}

}  // namespace vyn
