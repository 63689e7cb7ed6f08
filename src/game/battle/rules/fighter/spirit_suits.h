#pragma once

#include <optional>

#include "game/battle/rules/fighter/fighter.h"

// What four pieces of one spirit suit do in a fight. Their numbers are in the suit's row; what two
// pieces give is in the hero's attributes already.
namespace vyn {

// The share of a target's armour that its blows ignore.
double armourPenetration(const Fighter& attacker);
// The hit points that it regains at each step of damage over time.
double regrownHp(const Fighter& fighter);
// Rolls for the buff that holds the target it has just hit.
std::optional<Buff> rollHold(Field& field, Fighter& attacker, Fighter& target);

}  // namespace vyn
