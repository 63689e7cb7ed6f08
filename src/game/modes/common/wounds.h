#pragma once

#include "engine/core/value.h"

// What heroes carry from one fight into the next: life, energy, a rebirth that is used up. The
// client and the server keep the same record of it, by hero id:
//
//   {"12": {health: 1, hp: 480, mp: 300, is_reborn: 0}}
//
// One without an entry, or with health 0, hasn't fought yet. Team selection takes the player's as
// heroStatus_ = {{"self_list", wounds}}.
namespace vyn {

// Updates them after a fight: from a list as heroStatuses() makes it, or a record whose keys
// replace a missing hero_id. The other fields of an entry stay.
void updateWounds(engine::Value& wounds, const engine::Value& statuses);

bool hasFallen(const engine::Value& wounds, int64_t heroID);

// Lets a list of Hero take theirs into the battle that follows.
void applyWounds(const engine::Value& heroes, const engine::Value& wounds);

}  // namespace vyn
