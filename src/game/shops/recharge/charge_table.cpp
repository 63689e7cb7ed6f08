#include "game/shops/recharge/charge_table.h"

#include "engine/device/host.h"

namespace vyn {

std::vector<int> ChargeTable::getChargeIds() const {
  constexpr int notOnIOS = 80001030;
  std::vector<int> heaps;
  for (int id : ids()) {
    const bool isSold = id != notOnIOS || !engine::isIOS();
    if (showType_(id) == 0 && isPrivilege_(id) == 0 && isSold) heaps.push_back(id);
  }
  return heaps;
}

std::vector<int> ChargeTable::getPrivilegeIds() const {
  std::vector<int> cards;
  for (int id : ids()) {
    if (isPrivilege_(id) == 1) cards.push_back(id);
  }
  return cards;
}

}  // namespace vyn
