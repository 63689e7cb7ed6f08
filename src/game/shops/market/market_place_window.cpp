#include <cmath>

#include "base/data/lists.h"
#include "base/phone/store.h"
#include "base/tables/item.h"
#include "base/tables/misc.h"
#include "base/widgets/price_button.h"
#include "game/shops/market/magic_shop.h"
#include "game/shops/market/market.h"
#include "game/shops/market/market_tables.h"
#include "game/shops/market/skin_prices.h"
#include "game/shops/market/stalls.h"
#include "game/shops/recharge/charges.h"
#include "game/shops/shop/shop_window.h"
#include "game/ui/window.h"
#include "names/FunctionID.h"
#include "names/ItemType.h"
#include "names/MarketType.h"
#include "names/ShopMessageType.h"
#include "names/ShopType.h"
#include "names/currencyType.h"
#include "names/event.h"

namespace vyn {
namespace {

bool isSkinDiscounted(int offer) {
  return isInTable(model<Shop>().getSkinInfo()["discounted"].integers(), offer);
}

void thankForPurchase() {
  playSound("coin");
  dispatchEvent(event::SHOP_DIALOG, {{"messageType", ShopMessageType::BUY}});
}

// The window "shop": the shops of the Shop model, and beside them the stalls.
class MarketPlaceWindow : public ShopWindow {
  void willOpen(const Value& params) override {
    ShopWindow::willOpen(params);
    follow(magic_);
    follow(market_);
    // A skin was bought in the phone's store.
    listen(event::REFRESH_CHARGE_ACTIVITY, *this, [this](const Event&) {
      if (shopType_ == ShopStall::Wardrobe) loadShopInfo();
    });
  }

  std::vector<int> getOpenList() const override {
    std::vector<int> shops = ShopWindow::getOpenList();
    if (isFuncOpen(FunctionID::ID_SHOP))
      shops.insert(shops.end(), {ShopStall::Market, ShopStall::Magic});
    if (isFuncOpen(FunctionID::ID_SKIN_SHOP)) shops.push_back(ShopStall::Wardrobe);
    return shops;
  }

  void loadGoods(Done done) override {
    if (shopType_ == ShopStall::Magic) return magic_.loadShopInfo(done);
    if (shopType_ == ShopStall::Market) return market_.loadMarketInfo(done);
    if (shopType_ == ShopStall::Wardrobe) return shop_.loadSkinShopInfo({}, done);
    ShopWindow::loadGoods(done);
  }

  std::vector<Ware> wares() override {
    if (shopType_ == ShopStall::Magic) return magicWares();
    if (shopType_ == ShopStall::Market) return marketWares();
    return shopType_ == ShopStall::Wardrobe ? skins() : ShopWindow::wares();
  }

  void updateTime() override {
    if (shopType_ == ShopStall::Magic) return showRenewal(magic_.nextRefreshTime);
    if (shopType_ == ShopStall::Market)
      return showRenewal(market_.expireTime, "MARKET_REFILLED_IN");
    ShopWindow::updateTime();
  }

  std::optional<int64_t> refreshCost() const override {
    if (shopType_ == ShopStall::Magic) return tables::misc->magicShopRefreshCrystal;
    return ShopWindow::refreshCost();
  }

  void refresh() override {
    if (shopType_ != ShopStall::Magic) return ShopWindow::refresh();
    magic_.refresh(ifOk([this] { resetScrollNode(); }));
  }

  std::vector<Ware> magicWares() {
    std::vector<Ware> wares;
    for (const auto& [pos, slot] : magic_.items) {
      if (magic_.getItemType(pos) == ItemType::UNKOWN) continue;
      // The hero may have come from elsewhere since the slot was filled.
      const bool isOwned = magic_.getItemType(pos) == ItemType::HERO &&
                           selfPlayer().getHeroIgnoreAwaken(magic_.getItemID(pos));
      wares.push_back({.goods = magic_.goodsIn(pos),
                       .name = magic_.getItemName(pos),
                       .price = slot["price"].integer(),
                       .priceText = slot.has("price") ? "" : tr("SHOP_BUY"),
                       .money = {slot.has("price") ? int{currencyType::CRYSTAL} : 0},
                       .discount = slot["discount"].toInt(),
                       .left = slot["is_bought"].integer() == 1 || isOwned ? 0 : 1,
                       .choose = [this, pos = pos] { offerMagic(pos); }});
    }
    const std::vector<int>& key = MagicShop::unlockCost(magic_.items.size());
    if (magic_.isLoaded && key.size() == 2) {
      wares.push_back({.goods = {.picture = "images/icon/item/key_2.png"},
                       .name = tr("MAGIC_SHOP_SLOT"),
                       .price = key[1],
                       .money = {.stone = key[0]},
                       .choose = [this, key] { offerSlot({.stone = key[0]}, key[1]); }});
    }
    return wares;
  }

  void offerMagic(int pos) {
    const int64_t price = magic_.items[pos]["price"].integer();
    // Not every server sends the price.
    const Value words =
        price > 0 ? Value(tr("MAGIC_SHOP_QUESTION", magic_.getItemName(pos), price)) : Value();
    offer(*this,
          {.cost = {{CRYSTAL_ICON, price}},
           .brings = {magic_.goodsIn(pos)},
           .words = words,
           .until = magic_.nextRefreshTime},
          [this, pos] { magic_.buy(pos, ifOk(thankForPurchase)); });
  }

  void offerSlot(ShopMoney money, int price) {
    offer(*this, {.cost = {money.of(price)}, .words = tr("MAGIC_SHOP_UNLOCK", price, money.name())},
          [this] { magic_.unlock(ifOk(thankForPurchase)); });
  }

  std::vector<Ware> marketWares() {
    const MarketTable& table = *tables::market;
    std::vector<Ware> wares;
    for (int kind : {MarketType::SPECIAL, MarketType::NORMAL, MarketType::GLORY}) {
      for (const auto& [id, entry] : market_.getMarketInfos(kind)) {
        auto buy = [this, id = id](const Value& order) {
          market_.buy(id, ifOk([order] { order["done"](); }));
        };
        const Value params{{"itemID", table.item(id)},
                           {"itemNum", table.num(id)},
                           {"sellPrice", table.price(id)},
                           {"sellType", table.money(id)},
                           {"max", 1},
                           {"buy", buy}};
        wares.push_back(
            {.goods = {table.item(id), table.num(id)},
             .name = tables::item->name(table.item(id)),
             .price = table.price(id),
             .money = {table.money(id)},
             .left = table.limit(id) > 0 ? std::max(table.limit(id) - entry.num, 0) : -1,
             .choose = [this, params] { openWindow("shop_detail_window", params); }});
      }
    }
    return wares;
  }

  std::vector<Ware> skins() {
    std::vector<Ware> wares;
    for (const auto& [id, item] : tables::avartarMall->getItems()) {
      const std::map<int, double> prices = skinPrices(id, isSkinDiscounted(id));
      if (prices.empty()) continue;
      const auto [kind, price] = *prices.begin();
      const double usual = skinPrices(id, false)[kind];
      const int money = moneyOfSkinPayment(kind);
      wares.push_back({.goods = {item},
                       .name = tables::avartarMall->name(id),
                       .price = std::llround(price),
                       .priceText = money ? "" : storePrice(price),
                       .money = {money},
                       .discount = percentOff(price, usual),
                       .left = selfPlayer().hasSkin(item) ? 0 : 1,
                       .choose = [this, id = id] {
                         openWindow("skin_shop_detail_window", {{"id", id}});
                       }});
    }
    return wares;
  }

  MagicShop& magic_ = model<MagicShop>();
  Market& market_ = model<Market>();
};

// The window "skin_shop_detail_window": the offer `id` of the skin mall, with a button for each way
// to pay.
class SkinShopDetailWindow : public BaseWindow {
  void willOpen(const Value& params) override {
    offer_ = params["id"].toInt();
    item_ = tables::avartarMall->item(offer_);
    if (item_ == 0) return close();
    picture("card")->setPicture(tables::model->transparentCard(tables::item->skinModel(item_)));
    setTexts({{"name", tables::avartarMall->name(offer_)}, {"desc", tables::item->desc1(item_)}});
    setShown({{"pay_1", false}, {"pay_2", false}, {"owned", false}});
    listen(event::REFRESH_CHARGE_ACTIVITY, *this, [this](const Event&) { showPrices(); });
  }

  void loadState(Done loaded) override { model<Shop>().loadSkinShopInfo({}, std::move(loaded)); }
  void showState() override { showPrices(); }

  void showPrices() {
    const bool isOwned = selfPlayer().hasSkin(item_), isDiscounted = isSkinDiscounted(offer_);
    const int sale = tables::avartarMall->discountActivity(offer_);
    setTexts({{"sale", isDiscounted && !isOwned ? tables::avartarMallActivity->info(sale) : ""}});
    setShown({{"pay_1", false}, {"pay_2", false}, {"owned", isOwned}});
    if (isOwned) return;
    int way = 0;
    for (const auto& [kind, price] : skinPrices(offer_, isDiscounted)) {
      const std::string number = std::to_string(++way);
      const ShopMoney money{moneyOfSkinPayment(kind)};
      node("pay_" + number)->setVisible(true);
      PriceButton& button = *node<PriceButton>("buy_" + number);
      button.setTitle(money.type ? tr("SHOP_BUY") : storePrice(price));
      button.setMoney(money.icon());
      if (money.type) {
        button.setPrice(std::llround(price), money.held());
      } else {
        button.hidePrice();
      }
      onTap("buy_" + number, [this, kind = kind, price = price] { buy(kind, price); });
    }
  }

  void buy(int kind, double amount) {
    const ShopMoney money{moneyOfSkinPayment(kind)};
    if (money.type == 0) return buyInStore(amount);
    const int64_t price = std::llround(amount);
    const Deal deal{.cost = {money.of(price)},
                    .brings = {{item_, 1}},
                    .words = tr("SKIN_SHOP_QUESTION", price, money.name())};
    offer(*this, deal, [this, kind, price] {
      model<Shop>().buyExclusiveShop(
          {{"shop_type", ShopType::SKIN}, {"skin", offer_}, {"kind", kind}, {"price", price}},
          ifOk([this] {
            thankForPurchase();
            toast(tr("SKIN_SHOP_BOUGHT"));
            showPrices();
          }));
    });
  }

  void buyInStore(double price) {
    const AvartarMallTable& mall = *tables::avartarMall;
    const bool isCheaper = isSkinDiscounted(offer_) && mall.discountChargeid(offer_) != 0;
    storeBuy({isCheaper ? mall.discountChargeid(offer_) : mall.chargeid(offer_),
              isCheaper ? mall.discountIosProductId(offer_) : mall.iosProductId(offer_),
              Value(price).text(), mall.name(offer_)},
             model<Charges>().getNewIDs());
  }

  int offer_ = 0, item_ = 0;
};

WINDOW(MarketPlaceWindow)
WINDOW(SkinShopDetailWindow)

}  // namespace
}  // namespace vyn
