#pragma once

#include <string>
#include <vector>

namespace vyn {

// Something that the phone's store sells.
struct StoreOffer {
  int chargeID;
  std::string iosProductID;
  std::string price;
  std::string name;
};

// Opens the phone's store to buy this; a desktop without one says so. Nothing comes back from here:
// a finished purchase arrives as a push from the server, RECHARGE. `newIDs` are the offers that the
// player has never bought, on which the store may have something to say. While the store comes
// up, a second call does nothing.
void storeBuy(const StoreOffer& offer, const std::vector<int>& newIDs = {});

// The message that buys an offer for play money; only the server on this machine knows it.
constexpr int buyWithPlayMoney = 800'001;

// The two stores by themselves; storeBuy() chooses between them. Each does nothing elsewhere.
void androidPurchase(const StoreOffer& offer, const std::vector<int>& newIDs = {});
void sdkPurchase(const StoreOffer& offer, const std::vector<int>& newIDs = {});  // iOS

// Tells the store which purchases have arrived. Only Android asks for it.
void sdkPurchaseFinish(const std::vector<int>& ids);

}  // namespace vyn
