#pragma once

#include "server/world.h"

namespace server {

// Something that the store sells for real money, here for play money:
//
//   static const Registered<StoreProduct> pass{{isPass, [](int id, Value& player, World&) {
//     return Value{{"items", grantGift(player, passGift)}};
//   }}};
struct StoreProduct {
  bool (*sells)(int chargeID, World& world);
  // Hands it over, and returns its fields of the RECHARGE push. Products registered here take
  // precedence over the store's tables.
  Value (*sell)(int chargeID, Value& player, World& world);
};

// What a purchase also brings during an event. Grants it and returns the awards, which are
// event_items in the push.
struct PurchaseExtra {
  Value (*grant)(const Value& recharge, World& world);
};

// Counts a price in real money towards the VIP level: as many points as it buys crystals in the
// shop, and never fewer than the crystals that it has `brought`. `counted` is what a gift's own
// `vip_exp` has already added.
void countTowardsVip(Value& player, double price, const Value& brought, int64_t counted = 0);
int64_t timesCharged(const Value& player, int chargeID);

}  // namespace server
