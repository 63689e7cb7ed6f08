#pragma once

#include "game/state/hero/hero.h"
#include "game/state/hero/pet.h"

// Other players' teams, made of the server's records. The records stay as they are.
namespace vyn {

struct OpponentRule {
  bool isRobot = false;  // its heroes have their table ids as partner_id
  int bookShelfLev = 0;
  bool keepsBookShelf = false;  // each hero has that of its own record instead
  int conquerLev = 0;
};

// `key` is where the team's record lists the hero: a robot's hero has that as its id.
Ref<Hero> opponentHero(const Value& record, const OpponentRule& rule = {}, const Value& key = {});
// Empty for an empty record.
Ref<Pet> opponentPet(const Value& record);

// Takes a record with `heros`, a list or by their ids, and perhaps a `pet`.
struct OpponentTeam {
  explicit OpponentTeam(const Value& record, const OpponentRule& rule = {});

  std::vector<Ref<Hero>> heroes;
  Ref<Pet> pet;
  int64_t force = 0;  // as the server sends it, except for robots and pets
};

// `tableID` is a player's id within the region.
bool isRobotID(const Value& tableID);
int64_t playerIDInRegion(const Value& tableID);

// The ids of the heroes that were chosen as a defence, no more than a team has room for.
std::vector<int> defenseIDs(const Value& heroes);

}  // namespace vyn
