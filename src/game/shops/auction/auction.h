#pragma once

#include "base/data/config_table.h"
#include "base/models/model.h"

namespace vyn {

// What a server may put up for auction.
struct AuctionLotTable : ConfigTable {
  Column<std::vector<int>> items{this, "items"};  // one is drawn
  Column<int> currency{this, "currency"}, startPrice{this, "start_price"};
  AuctionLotTable() { parse("auction_lot"); }
};
TABLE(AuctionLotTable, auctionLot)

struct AuctionLot {
  int item_id = 0;
  int64_t now_price = 0;  // the highest offer, or where offers start
  int64_t now_buyer = 0;  // 0 while nobody has bid
  Value buyer_info;
  int currency_type = 0;  // gold or crystals
  int is_done = 0;

  static AuctionLot from(const Value& record);
  Value toParams() const;
  int64_t minBid() const { return (now_price * 101 + 99) / 100; }
};

// The lots of one auction, of which there is one each day. The server handles the payment of offers
// and their refunds. The params name the auction by `auction_type`, and a lot by `auction_pos`,
// from 1. `done` is called only on success, except in getAuctionInfoByType(), which also calls it
// on failure.
class Auction : public BaseModel {
 public:
  enum Type { OwnRegion = 1, AllRegions = 2 };

  void getAuctionInfoByType(const Value& params, Done done = {});
  void refreshAuctions(const Value& params);  // the same, and then sends AUCTION_REFRESH
  bool hasJustRefreshed() const { return pause_.running(); }
  void getAuctionLog(const Value& params, Done done);  // the reply may have a `log_list`
  void bidding(const Value& params, Done done = {});   // {price}

  int model = OwnRegion;  // the type of these lots
  std::vector<AuctionLot> auctionList;

 private:
  Timer pause_;
};

}  // namespace vyn
