#pragma once

#include "game/events/festivals/snow/snow_tables.h"
#include "game/events/festivals/snow/snowman.h"
#include "names/Activities.h"
#include "names/mid.h"
#include "server/answers/activities/activity_rounds.h"

namespace server {

// Lets the snowman wear what he has come to deserve. Call it after whatever counts towards that.
void unlockEffects(World& world);
// Rivals who are about as far as he is now.
void meetOthers(World& world);

}  // namespace server
