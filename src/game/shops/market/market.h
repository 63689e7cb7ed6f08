#pragma once

#include <map>

#include "base/models/model.h"
#include "base/requests/load_once.h"
#include "names/mid.h"

namespace vyn {

// A catalogue of goods in three kinds (MarketType), and how often the player has bought each.
class Market : public BaseModel {
 public:
  struct Entry {
    int table_id = 0;
    int num = 0;               // purchases
    int64_t created_time = 0;  // of the last one
    int64_t expire_time = 0;   // when the entry is out of date; 0 for never
  };
  using Entries = std::map<int, Entry>;

  void onRegister() override;
  void loadMarketInfo(Done done = {}) { catalogue_.load(done); }
  void buy(int tableID, Done done = {});

  bool isLoaded() const { return catalogue_.isLoaded(); }
  const Entries& getMarketInfos(int type) const;
  const Entry* getMarketInfo(int tableID) const;
  int64_t expireTime = 0;  // the earliest of all entries

 private:
  void onMarketInfo_(const Value& reply);
  void onMarketBuy_(const Value& reply);
  void expireBy(int64_t time);

  std::map<int, Entries> kinds_;
  LoadOnce catalogue_{*this, mid::LOAD_MARKET,
                      [this](const Value& reply) { onMarketInfo_(reply); }};
};

}  // namespace vyn
