#include "game/events/minigames/flight/flappy/flappy_tables.h"

#include "base/tables/misc.h"

namespace vyn {

PointTrack flappyTrack() {
  const MiscTable& misc = *tables::misc;
  const FlappyBirdGiftTable& gifts = *tables::flappyBirdGift;
  return {.levels = misc.getValue("activity_flappy_max_level").toInt(),
          .pointLev = [&gifts](int level) { return gifts.pointLev(level); },
          .normal = [&gifts](int level) -> PointTrack::Gift {
            return {gifts.normalGift(level), gifts.numNormal(level)};
          },
          .special = [&gifts](int level) -> PointTrack::Gift {
            return {gifts.specialGift(level), gifts.numSpecial(level)};
          },
          .unlockItem = misc.getValue("activity_flappy_unlock_item").toInt(),
          .exchangeRate = misc.getValue("activity_flappy_exchange_rate").number()};
}

}  // namespace vyn
