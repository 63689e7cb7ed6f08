#include "game/events/festivals/dragon_boat/common/rowers.h"

#include <algorithm>

#include "base/data/lists.h"
#include "base/tables/hero.h"
#include "game/state/hero/unit.h"

namespace vyn {

bool mayRow(int tableID) {
  constexpr int busy[] = {10001003, 10001009, 10001010, 10001018, 10001025, 10001028,
                          10001039, 10001040, 10001046, 10001048, 10001053, 10001071,
                          10001075, 11001003, 11001009, 11001040};
  return !isInTable(busy, tableID);
}

Rower Rower::of(const Unit& hero) { return {hero.getTableID(), hero.getModelID()}; }

std::vector<Rower> Rower::listOf(const Value& partners, size_t max) {
  std::vector<Rower> rowers;
  for (const Value& partner : partners) {
    if (rowers.size() == max) break;
    const int id = partner["table_id"].toInt();
    const bool wearsSkin = partner["is_skin_on"].toInt() == 1;
    rowers.push_back({id, wearsSkin ? partner["skin_id"].toInt() : tables::hero->modelID(id)});
  }
  return rowers;
}

}  // namespace vyn
