#pragma once

#include "game/activities/centre/bought_tries.h"
#include "server/world.h"

namespace server {
using vyn::BoughtTries;

// At the end of an event: by mail, the crystals for those that were never used.
void payBack(const BoughtTries& tries, Value& keeper, Value& player, int activity);

}  // namespace server
