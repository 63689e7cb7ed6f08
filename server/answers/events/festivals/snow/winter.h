#pragma once

#include "game/events/festivals/snow/snow_tables.h"
#include "game/events/festivals/snow/snowman.h"
#include "names/Activities.h"
#include "names/mid.h"
#include "server/answers/activities/activity_rounds.h"

namespace server {

// Unlocks the effects that the snowman has earned. Call it after everything that counts towards
// them.
void unlockEffects(World& world);
// Rivals who are about as far as he is now.
void meetOthers(World& world);

}  // namespace server
