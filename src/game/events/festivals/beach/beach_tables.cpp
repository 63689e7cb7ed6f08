#include "game/events/festivals/beach/beach_tables.h"

#include "base/tables/hero.h"
#include "base/tables/misc.h"

namespace vyn {

int BeachBossTable::modelOf(int id) const {
  return getIsSkin(id) ? getBossModelID(id) : tables::hero->modelID(getPartnerId(id));
}

PointTrack beachTrack() {
  const MiscTable& misc = *tables::misc;
  return tables::beachGift->track({.levels = misc.beachMaxLevel,
                                   .unlockItem = misc.beachUnlockItem,
                                   .exchangeRate = misc.beachExchangeRate});
}

int beachPrice(const std::vector<int>& prices, int bought) {
  return nth(prices, std::min<int>(bought + 1, std::ssize(prices)));
}

int beachGamePrice(int started) {
  return started == 0 ? 0 : beachPrice(tables::misc->beachBuyGamePrice, started);
}

}  // namespace vyn
