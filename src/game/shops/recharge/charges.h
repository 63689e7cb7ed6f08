#pragma once

#include <map>

#include "base/models/model.h"

namespace vyn {

// What the player has bought for real money, by the charge ids of the offers.
class Charges : public BaseModel {
 public:
  // `done` is called only on success.
  void queryChargeData(Done done = {});

  Value charges;                        // as the server sends them
  std::map<int, int> vipChargeData;     // how often each was bought
  std::map<int, int64_t> lastbuyTimes;  // and when last
  Value vipGiftBoxData = Value::list();
  std::vector<int> getNewIDs() const;  // those never bought yet, for the store

  void countPurchase(int chargeID);
};

// "4.99 USD"
std::string storePrice(double price);
// In whole percent, rounded down; 0 for what isn't cheaper than usual.
int percentOff(double price, double usual);

}  // namespace vyn
