#include "game/activities/centre/bought_tries.h"

namespace vyn {

void BoughtTries::add(Value& keeper, int64_t count, int64_t crystals) const {
  keeper.set(field, this->count(keeper) + count);
  keeper.set(price(), keeper[price()].integer() + crystals);
}

int64_t BoughtTries::use(Value& keeper, int64_t free, int64_t times) const {
  const int64_t had = count(keeper), paid = keeper[price()].integer();
  const int64_t used = std::min(times - std::max<int64_t>(free, 0), had);
  if (used <= 0) return 0;
  const int64_t spent = paid * used / had;
  keeper.set(field, had - used).set(price(), paid - spent);
  return spent;
}

int64_t BoughtTries::clear(Value& keeper) const {
  const int64_t paid = count(keeper) > 0 ? keeper[price()].integer() : 0;
  keeper.remove(field);
  keeper.remove(price());
  return paid;
}

}  // namespace vyn
