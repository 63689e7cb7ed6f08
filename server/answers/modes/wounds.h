#pragma once

#include "game/battle/rules/fighter/fighter.h"
#include "game/modes/common/wounds.h"
#include "server/fights.h"

// The server's side of game/modes/common/wounds.h:
//
//   takeWounds(run.edit("hero_status"), request["hero_status"], heroIDsOf(request["formation"]));
namespace server {

// Of a formation: "5|9|12", or a list.
std::vector<int> heroIDsOf(const Value& formation);

// Keeps a result's statuses of the heroes who `fought`, and ignores all others. Refuses when one of
// them had fallen before and is alive in the result. Returns the entries that have changed.
Value takeWounds(Value& wounds, const Value& statuses, const std::vector<int>& fought);

// Refuses a team with a fallen hero.
void refuseFallen(const Value& wounds, const std::vector<int>& team);

// For a battle that the server fights out itself: how a fighter comes from its last one, and how it
// leaves this one.
void restoreWounds(vyn::FighterRecord& fighter, const Value& wounds);
void noteWounds(Value& wounds, const vyn::Fighter& fighter);

}  // namespace server
