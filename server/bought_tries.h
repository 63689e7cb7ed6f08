#pragma once

#include "game/activities/centre/bought_tries.h"
#include "server/world.h"

namespace server {
using vyn::BoughtTries;

// Tries of an event, which are paid back unless they are used. Their crystals count as spent once
// they are.
void buyTries(const BoughtTries& tries, Value& keeper, Value& player, int64_t count, int64_t price);
void useTries(const BoughtTries& tries, Value& keeper, Value& player, int64_t free,
              int64_t times = 1);
// At the end of an event: by mail, the crystals for those that were never used.
void refundTries(const BoughtTries& tries, Value& keeper, Value& player, int activity);

}  // namespace server
