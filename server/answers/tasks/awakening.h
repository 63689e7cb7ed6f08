#pragma once

#include "server/world.h"

// The missions by which heroes and pets awaken. The trial of a fight counts as
// deed::awakeningTrial.
namespace server {

// Their records, as the client knows them.
Value awakeningMissions(const Value& player);
// Takes a finished one's reward: the next stage, or after the last the awakened `partner` or `pet`.
Value finishAwakeningStage(Value& player, int mission);
// Ends the missions of a hero or pet that awakens in another way.
void dropAwakening(Value& player, int tableID);

}  // namespace server
