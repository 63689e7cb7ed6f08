#include <climits>
#include <cmath>

#include "base/names/constants.h"
#include "base/tables/item.h"
#include "base/tables/misc.h"
#include "base/text/marked_text.h"
#include "game/home/home_button.h"
#include "game/shops/auction/auction.h"
#include "game/ui/window.h"
#include "names/FunctionID.h"
#include "names/currencyType.h"
#include "names/event.h"

namespace vyn {
namespace {

const char* moneyOf(const AuctionLot& lot) {
  return lot.currency_type == currencyType::MANA ? "images/jinbi.png" : "images/zuanshi.png";
}

int64_t auctionEnd() {
  const int end = static_cast<int>(tables::misc->auctionEndTime);
  return serverTime().getServerTime() + serverTime().secondsUntil(end);
}

// The window "auction_room": today's lots. With `loaded` the model has them already.
class AuctionRoomWindow : public BaseWindow {
 public:
  void willOpen(const Value& params) override {
    addTopSidebar(*this, {.rule = "AUCTION_RULES", .ruleTitle = "AUCTION_RULES_TITLE"});
    onTap("refresh_btn", [this] { refresh(); });
    listen(event::AUCTION_REFRESH_ONTIME, *this,
           [this](const Event&) { auction_.refreshAuctions(type()); });
    follow(auction_);
    setShown({{"txt_local_region", false}});
    isLoaded_ = static_cast<bool>(params["loaded"]);
    tick();
  }

  void loadState(Done loaded) override {
    if (std::exchange(isLoaded_, false)) return loaded();
    auction_.getAuctionInfoByType(type(), loaded);
  }

  void refresh() {
    if (auction_.hasJustRefreshed()) return toast(tr("REFRESH_TOO_FAST"));
    auction_.refreshAuctions(type());
  }

 private:
  Value type() const { return {{"auction_type", auctionType}}; }

  void tick() {
    const int now = serverTime().getSecondsOfDay();
    const int start = static_cast<int>(tables::misc->auctionStartTime);
    const int end = static_cast<int>(tables::misc->auctionEndTime);
    const bool isOpen = start < now && now <= end;
    const int left = isOpen ? end - now : start - now + (now > end ? OneDaySec : 0);
    setTexts({{"rest_time",
               tr(isOpen ? "AUCTION_TIME_CLOSE" : "AUCTION_TIME_OPEN") + secondsToString(left)}});
    button("refresh_btn")->setEnabled(isOpen);
    after(0.3, [this] { tick(); });
  }

  void showState() override {
    setShown({{"txt_local_region", auctionType == Auction::OwnRegion},
              {"txt_all_region", auctionType == Auction::AllRegions}});
    list("lots")->show(auction_.auctionList, [this](LayoutHost& tile, const AuctionLot& lot,
                                                    size_t place) { showLot(tile, lot, place); });
  }

  void showLot(LayoutHost& tile, const AuctionLot& lot, size_t place) {
    const bool isSold = lot.is_done == 1 && lot.now_buyer != 0;
    const bool isOwn = lot.now_buyer == selfPlayer().playerID;
    tile.setShown({{"done", isSold}, {"already_bidding", isOwn}, {"info_txt", !isOwn}});
    tile.setTexts({{"item_name", tables::item->name(lot.item_id)},
                   {"price_now", lot.now_price},
                   {"info_txt", lot.now_buyer ? lot.buyer_info["player_name"].text()
                                              : tr("AUCTION_START_OFFER")}});
    tile.node<PriceLabel>("price_now")->setMoney(moneyOf(lot));
    Node& icon = *tile.node("item_icon");
    setItemBorder(icon, lot.item_id, {.gray = isSold});
    addTips(icon, {{"id", lot.item_id}});
    icon.touch().setSwallow(true);
    auto open = [this, position = static_cast<int>(place) + 1] { openLot(position); };
    tile.onTap(tile, open);
    tile.onTap("info_btn", open);
  }

  void openLot(int position) {
    auction_.getAuctionLog(
        type().set("auction_pos", position), ifOk([this, position](const Value& reply) {
          openWindow(
              "auction_bidding",
              {{"auction_type", auctionType},
               {"item_pos", position},
               {"auction_info", nth(auction_.auctionList, position).toParams()},
               {"bidding_infos", reply.has("log_list") ? reply["log_list"] : Value::list()}});
        }));
  }

  Auction& auction_ = model<Auction>();
  const int auctionType = Auction::AllRegions;
  bool isLoaded_ = false;
};

// The window "auction_bidding": the offers for one lot, and the player's own. Its params are
// auction_type, item_pos, auction_info (the lot) and bidding_infos (its log).
class AuctionBiddingWindow : public BaseWindow {
 public:
  void willOpen(const Value& params) override {
    auctionType_ = params["auction_type"].toInt();
    itemPos_ = params["item_pos"].toInt();
    list("info_list")->show(params["bidding_infos"].items(), showBiddingItem);
    lot_ = AuctionLot::from(params["auction_info"]);

    const HoldRepeat quickly{.tick = 0.01, .firstStep = 11, .fastFrom = INT_MAX};
    onHold(
        *node("minus_btn"), [this] { setPrice(myPrice_ - 1); }, quickly);
    onHold(
        *node("plus_btn"), [this] { setPrice(myPrice_ + 1); }, quickly);
    node<EditBox>("my_price")->onEdit([this](EditEvent event) {
      if (event == EditEvent::Ended) takeTypedPrice();
    });
    onTap("confirm_btn", [this] { offer(); });
    onTap("return_btn", [this] { close(); });
    onTap("refresh_btn", [] {
      withWindow<AuctionRoomWindow>("auction_room",
                                    [](AuctionRoomWindow& room) { room.refresh(); });
    });
    model<Auction>().onChange(*this, [this] {
      lot_ = nth(model<Auction>().auctionList, itemPos_);
      myPrice_ = 0;
      if (lot_.item_id == 0) return close();
      showStateSoon();
    });
  }

 private:
  static void showBiddingItem(LayoutHost& row, const Value& entry) {
    // Braces would colour the text, and only the translation may do that.
    auto plain = [](std::string text) {
      std::ranges::replace(text, '{', '(');
      std::ranges::replace(text, '}', ')');
      return text;
    };
    row.setTexts({{"date", date("%c", entry["time"].integer())}});
    showColoredText(*row.label("text_node"),
                    tr("AUCTION_OFFER_TIPS5", plain(entry["region"].text()),
                       plain(entry["player_name"].text()), entry["price"].integer()));
  }

  void showState() override {
    showRewards(*node("icon"), {{lot_.item_id}});
    setTexts({{"item_name", tables::item->name(lot_.item_id)},
              {"highest_price", lot_.now_price},
              {"highest_name", lot_.now_buyer ? lot_.buyer_info["player_name"].text()
                                              : tr("AUCTION_START_OFFER")}});
    node<PriceLabel>("highest_price")->setMoney(moneyOf(lot_));
    picture("my_money")->setPicture(moneyOf(lot_));
    for (const char* name : {"confirm_btn", "refresh_btn"})
      button(name)->setEnabled(lot_.is_done != 1);
    setPrice(std::max(myPrice_, lot_.minBid()));
  }

  void setPrice(int64_t price) {
    if (price < lot_.minBid()) toast(tr("AUCTION_OFFER_TIPS1"));
    myPrice_ = std::max(price, lot_.minBid());
    node<EditBox>("my_price")->setText(std::to_string(myPrice_));
  }

  void takeTypedPrice() {
    constexpr double max = 1e14;
    const double typed = Value(node<EditBox>("my_price")->text()).number();
    setPrice(static_cast<int64_t>(std::floor(std::clamp(typed, 0.0, max))));
  }

  void offer() {
    if (lot_.is_done == 1) return toast(tr("AUCTION_OFFER_TIPS3"));
    takeTypedPrice();
    const bool isHighest = lot_.now_buyer == selfPlayer().playerID;
    const int money = lot_.currency_type == currencyType::MANA ? MANA_ICON : CRYSTAL_ICON;
    // A refresh behind the question mustn't change what the player agrees to.
    const Value bid{{"auction_type", auctionType_}, {"auction_pos", itemPos_}, {"price", myPrice_}};
    // The player's own last offer is refunded, so only the difference is paid.
    const int64_t toPay = isHighest ? myPrice_ - lot_.now_price : myPrice_;
    vyn::offer(*this,
               {.cost = {{money, toPay}},
                .brings = {{lot_.item_id, 1}},
                .words = tr(isHighest ? "AUCTION_OFFER_TIPS2" : "AUCTION_OFFER_TIPS4",
                            priceText({{money, myPrice_}})),
                .checksFundsFirst = true,
                .comesByMail = true,
                .until = auctionEnd()},
               [this, bid] {
                 model<Auction>().bidding(bid, ifOk([this] {
                                            dispatchEvent(event::AUCTION_BIDDING_SUCCESS);
                                            toast(tr("AUCTION_OFFER_SUCCESS"));
                                            close();
                                          }));
               });
  }

  int auctionType_ = 0, itemPos_ = 0;
  AuctionLot lot_;
  int64_t myPrice_ = 0;
};

WINDOW(AuctionRoomWindow)
WINDOW(AuctionBiddingWindow)

const Registered<HomeButton> auctionButton{{.id = "auction_room",
                                            .place = "shop",
                                            .order = 10,
                                            .text = "AUCTION_TITLE",
                                            .picture = "images/icon/function/auction.png",
                                            .function = FunctionID::ID_SHOP}};

}  // namespace
}  // namespace vyn
