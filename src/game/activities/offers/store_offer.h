#pragma once

#include "base/phone/store.h"
#include "game/shops/recharge/charges.h"

namespace vyn {

// A pack of the phone's store, as a step's `offer`.
inline StoreOffer storeOffer(int chargeID, const std::string& iosProductID, double price,
                             const std::string& name) {
  return {chargeID, iosProductID, Value(price).text(), name};
}

}  // namespace vyn
