#include "game/shops/recharge/charge_table.h"

#include "engine/device/host.h"

namespace vyn {

std::vector<int> ChargeTable::getChargeIds() const {
  constexpr int notOnIOS = 80001030;
  std::vector<int> heaps;
  for (int id : ids()) {
    const bool isSold = id != notOnIOS || !engine::isIOS();
    if (showType(id) == 0 && isPrivilege(id) == 0 && isSold) heaps.push_back(id);
  }
  return heaps;
}

std::vector<int> ChargeTable::getPrivilegeIds() const {
  std::vector<int> cards;
  for (int id : ids()) {
    if (isPrivilege(id) == 1) cards.push_back(id);
  }
  return cards;
}

std::optional<int> ChargeTable::chargeId(int position) const {
  const int id = nth(getChargeIds(), position);
  return id != 0 ? std::optional(id) : std::nullopt;
}

int ChargeTable::beforeId(int discountID) const {
  int before = 0;
  for (int id : ids()) {
    if (discountID != 0 && discountChargeID_(id) == discountID) before = id;
  }
  return before;
}

}  // namespace vyn
