#pragma once

#include "game/battle/modes/fight.h"

// What the results of many modes tell the server of a fight.
namespace vyn {

struct BossDamage {
  double harmSum = 0;  // of all of side A, with its pet and whom it has summoned
  int64_t boss = 0;    // the life that side B's first boss has lost
  bool isKilled = false;
  // What is reported: the boss's loss when that is above 1, else the sum.
  int64_t total() const;
};
BossDamage bossDamage(const Fight& fight);

// The id of side A's first pet; nothing without one.
Value petIDOf(const Fight& fight);
Value ownPetIDOf(const Fight& fight);  // nor for one that is hired (rent_pet_id)

// Add what fightParams has of a hired hero (rent_formation, rent_player_id) or of a hired pet
// (rent_pet_id, rent_pet_player_id).
void addRentHero(Value& request, const Fight& fight);
void addRentPet(Value& request, const Fight& fight);

// Of side A's heroes in their order: their table ids as before any awakening, and their stars.
Value originFormation(const Fight& fight);
Value heroStars(const Fight& fight);

// {hero_id, hp, mp, is_reborn} for each hero of a side, in its order.
struct StatusRule {
  bool zeroOnTimeOut = false;  // hp and mp
  bool roundsUp = false;
  bool withPlayer = false;  // player_id: who has lent it, else the player
};
Value heroStatuses(const Fight& fight, int teamType, const StatusRule& rule = {});

// [harm, kills] by table id, for all of side A. It is added to `data`, as of earlier rounds.
Value heroData(const Fight& fight, Value data = Value::record());

}  // namespace vyn
