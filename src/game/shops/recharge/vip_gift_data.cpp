#include "game/shops/recharge/vip_gift_data.h"

namespace vyn {

RECORD(VipGiftData, "vipGiftData")

Value VipGiftData::dealResponse(const Value& reply) {
  Value texts;
  for (const char* offers : {"charges", "giftbags"}) {
    std::string ids(reply[offers].view());
    for (const Value& offer : reply[offers])
      ids += std::to_string(offer["charge_id"].integer()) + "|";
    texts.set(offers, ids);
  }
  return texts;
}

bool VipGiftData::isUpdated(const Value& reply) const {
  const Value seen = getVipGiftData();
  return !seen || dealResponse(seen) != dealResponse(reply);
}

void VipGiftData::updateVipGiftData(const Value& reply) {
  if (!reply) return;
  // In one statement either way, so that the row is never lost.
  if (getVipGiftData()) return rows_.put({}, dealResponse(reply));
  rows_.add(dealResponse(reply));
}

}  // namespace vyn
