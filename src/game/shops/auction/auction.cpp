#include "game/shops/auction/auction.h"

#include "names/event.h"
#include "names/mid.h"

namespace vyn {

MODEL(Auction)

AuctionLot AuctionLot::from(const Value& record) {
  AuctionLot lot;
  update(lot.item_id, record["item_id"]);
  update(lot.now_price, record["now_price"]);
  update(lot.now_buyer, record["now_buyer"]);
  update(lot.buyer_info, record["buyer_info"]);
  update(lot.currency_type, record["currency_type"]);
  update(lot.is_done, record["is_done"]);
  return lot;
}

Value AuctionLot::toParams() const {
  return {{"item_id", item_id},       {"now_price", now_price},         {"now_buyer", now_buyer},
          {"buyer_info", buyer_info}, {"currency_type", currency_type}, {"is_done", is_done}};
}

void Auction::getAuctionInfoByType(const Value& params, Done done) {
  ask(mid::GET_AUCTION_INFO_BY_TYPE, params)
      .onOk([this, params](const Value& reply) {
        update(model, params["auction_type"]);
        auctionList.clear();
        for (const Value& lot : reply["auction_list"]) auctionList.push_back(AuctionLot::from(lot));
      })
      .then(done);
}

void Auction::refreshAuctions(const Value& params) {
  constexpr double pause = 3;
  getAuctionInfoByType(params, doneIfOk(*this, [this] {
                         pause_.cancel();
                         pause_ = scheduler().once(pause, *this, [] {});
                         dispatchEvent(event::AUCTION_REFRESH);
                         changed();
                       }));
}

void Auction::getAuctionLog(const Value& params, Done done) {
  ask(mid::GET_AUCTION_LOG, params).then(done.onlyOk());
}

void Auction::bidding(const Value& params, Done done) {
  const auto place = static_cast<size_t>(params["auction_pos"].toInt() - 1);
  ask(mid::AUCTION_BIDDING, params)
      .onOk([this, place](const Value& reply) {
        if (place >= auctionList.size() || !reply.has("auction_info")) return;
        auctionList[place] = AuctionLot::from(reply["auction_info"]);
        changed();
      })
      .then(done.onlyOk());
}

}  // namespace vyn
