#include "game/events/minigames/flight/flappy/flappy_tables.h"

#include "base/tables/misc.h"

namespace vyn {

PointTrack flappyTrack() {
  const MiscTable& misc = *tables::misc;
  return tables::flappyBirdGift->track(
      {.levels = misc.getValue("activity_flappy_max_level").toInt(),
       .unlockItem = misc.getValue("activity_flappy_unlock_item").toInt(),
       .exchangeRate = misc.getValue("activity_flappy_exchange_rate").number()});
}

}  // namespace vyn
