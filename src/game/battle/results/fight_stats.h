#pragma once

#include "game/battle/modes/fight.h"

// What the results of many modes report to the server about a fight.
namespace vyn {

struct BossDamage {
  double harmSum = 0;  // dealt by all of side A, with its pet and summoned fighters
  int64_t boss = 0;    // the life that side B's first boss has lost
  bool isKilled = false;
  // The damage that is reported: the boss's loss if that is above 1, else the sum.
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

// The table ids before any awakening, and the stars, of side A's heroes in order.
Value originFormation(const Fight& fight);
Value heroStars(const Fight& fight);

// {hero_id, hp, mp, is_reborn} for each hero of a side, in its order.
struct StatusRule {
  bool zeroOnTimeOut = false;  // hp and mp
  bool roundsUp = false;
  bool withPlayer = false;  // player_id: the hero's lender, else the player
};
Value heroStatuses(const Fight& fight, int teamType, const StatusRule& rule = {});

// [damage, kills] by table id, for all of side A. They are added to `data`, which has those of
// earlier rounds.
Value heroData(const Fight& fight, Value data = Value::record());

}  // namespace vyn
