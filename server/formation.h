#pragma once

#include "game/state/hero/hero.h"
#include "game/state/hero/pet.h"

// The one check of every team that a request names:
//
//   const Team team = checkFormation(player, request);
namespace server {

// The player's own members of a team, in the order in which they were named.
struct Team {
  std::vector<engine::Ref<vyn::Hero>> heroes;
  engine::Ref<vyn::Pet> pet;  // empty for none
};

struct TeamRules {
  size_t max = 5;            // heroes, no matter whose they are
  bool allowsRent = false;   // one hero as rent_formation, or a pet as rent_pet_id
  bool allowsGuest = false;  // one hero with the id -1
};

// Reads `formation` ("7|12|30", or a list of ids) and `pet_id` (0 or missing for none). Refuses a
// team without a hero of the player's own, with too many, with one that the player doesn't have,
// with a hero twice in whatever form, and with a pet that the player lacks or that hasn't hatched.
// Whether a rented member is on offer, and its fee, are for payRent() to settle.
Team checkFormation(engine::Value& player, const engine::Value& request,
                    const TeamRules& rules = {});

// For a team that was chosen some time ago: without those whom the player has dismissed since.
std::vector<int> stillOwned(const engine::Value& player, std::vector<int> heroes);

}  // namespace server
