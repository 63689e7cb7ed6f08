#include "game/activities/centre/bought_tries.h"

namespace vyn {

void BoughtTries::add(Value& keeper, int64_t count, int64_t crystals) const {
  keeper.set(field, this->count(keeper) + count);
  keeper.set(price(), keeper[price()].integer() + crystals);
}

void BoughtTries::use(Value& keeper, int64_t free, int64_t times) const {
  const int64_t had = count(keeper), paid = keeper[price()].integer();
  const int64_t used = std::min(times - std::max<int64_t>(free, 0), had);
  if (used > 0) keeper.set(field, had - used).set(price(), paid - paid * used / had);
}

int64_t BoughtTries::clear(Value& keeper) const {
  const int64_t paid = count(keeper) > 0 ? keeper[price()].integer() : 0;
  keeper.remove(field);
  keeper.remove(price());
  return paid;
}

}  // namespace vyn
