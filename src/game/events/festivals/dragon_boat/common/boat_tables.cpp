#include "game/events/festivals/dragon_boat/common/boat_tables.h"

namespace vyn {

int ActivityDragonship2Table::getBoatNums() const {
  int boats = 0;
  while (has(boats + 1)) ++boats;
  return boats;
}

int ActivityDragonRewardTable::RewardCount() const {
  int tiers = 0;
  while (!range(tiers + 1).empty()) ++tiers;
  return tiers;
}

}  // namespace vyn
