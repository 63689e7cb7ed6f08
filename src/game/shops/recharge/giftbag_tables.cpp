#include "game/shops/recharge/giftbag_tables.h"

namespace vyn {

std::vector<int> GiftbagTable::getChargeIds() const {
  std::vector<int> sold = ids();
  std::erase_if(sold, [this](int id) { return isOpen_(id) != 0; });
  return sold;
}

std::optional<int> GiftbagTable::chargeId(int position) const {
  const int id = nth(getChargeIds(), position);
  return id != 0 ? std::optional(id) : std::nullopt;
}

int GiftbagTable::lastShowTime(int ofType) const {
  int last = 0;
  for (int id : ids()) {
    if (type(id) == ofType) last = std::max(last, displayTime_(id));
  }
  return last;
}

std::map<int, int> VipFreeGiftTable::gifts() const {
  std::map<int, int> gifts;
  for (int id : ids()) gifts[id] = gift(id);
  return gifts;
}

}  // namespace vyn
