#include "game/shops/shop/shop_detail_window.h"

#include <array>

#include "base/tables/item.h"
#include "base/tables/shop.h"
#include "base/widgets/price_button.h"
#include "base/windows/tied.h"
#include "game/shops/shop/shop.h"
#include "game/ui/rewards/item_desc.h"
#include "game/ui/window.h"
#include "names/ShopMessageType.h"
#include "names/event.h"

namespace vyn {

WINDOW(ShopDetailWindow)

static int64_t purchasesLeft(const Value& params) {
  if (const Value& max = params["max"]; !max.isNothing())
    return max.isNumber() ? max.integer() : max().integer();
  const int shopType = params["shopType"].toInt(), index = params["index"].toInt();
  const ShopItemRecord* goods = model<Shop>().item(shopType, index);
  if (!goods || goods->isbuy == 1) return 0;
  const int limit = nth(tables::shop->limitTimes(shopType), index);
  return limit > 0 ? limit - goods->buy_times : ShopItemRecord::maxAtOnce;
}

static bool isStillOnSale(const Value& params) {
  if (params.has("buy")) return purchasesLeft(params) > 0;  // the Shop model doesn't keep it
  const int shopType = params["shopType"].toInt();
  const ShopItemRecord* goods = model<Shop>().item(shopType, params["index"].toInt());
  if (!goods || purchasesLeft(params) <= 0) return false;
  const Value now = goods->detailParams(shopType);
  return std::ranges::all_of(std::array{"itemID", "itemNum", "sellPrice", "sellType"},
                             [&](const char* field) { return now[field] == params[field]; });
}

void ShopDetailWindow::willOpen(const Value& params) {
  goods_ = params;
  const int item = params["itemID"].toInt();
  const int64_t price = params["sellPrice"].integer();
  const ShopMoney money{params["sellType"].toInt(), params["stoneID"].toInt()};
  // One can always be chosen: a player who can't pay for it is told what is missing.
  auto max = [=] {
    const int64_t left = purchasesLeft(params);
    return price > 0 ? std::min(left, std::max<int64_t>(money.held() / price, 1)) : left;
  };
  auto paidWith = [=, this](int count) -> std::string {
    if (money.stone == 0) return {};
    const int paying = money.itemFor(price * count);
    node<PriceButton>("ok")->setMoney(tables::item->icon(paying));
    return tr("SHOP_PAID_WITH", tables::item->name(paying));
  };
  askHowMany({.item = item,
              .each = params["itemNum"].integer(),
              .max = max,
              .price = price,
              .money = money.icon(),
              .note = paidWith,
              .refusal = [=](int) { return purchasesLeft(params) > 0 ? "" : tr("SHOP_SOLD_OUT"); }},
             [=, this](int count, Done done) {
               if (checkFunds({money.of(price * count)})) buy(params, count, done);
             });

  // The slot may hold something else by now.
  model<Shop>().onChange(*this, [this, params] {
    if (isStillOnSale(params)) return showStateSoon();
    close();
  });
}

void ShopDetailWindow::showState() {
  CountWindow::showState();
  if (goods_.has("name")) setTexts({{"name", goods_["name"]}, {"owned", ""}});
  setTexts({{"desc", description()}});
}

std::string ShopDetailWindow::description() const {
  return goods_.has("desc") ? goods_["desc"].text() : getItemDesc(goods_["itemID"].toInt());
}

void ShopDetailWindow::buy(const Value& params, int count, Done done) {
  auto thank = [done] {
    playSound("coin");
    dispatchEvent(event::SHOP_DIALOG, {{"messageType", ShopMessageType::BUY}});
    done();
  };
  if (params.has("buy")) {
    params["buy"]({{"num", count}, {"done", tied(*this, thank)}});
    return;
  }
  Shop& shop = model<Shop>();
  const int shopType = params["shopType"].toInt();
  auto lookAgain = [&shop, shopType] { shop.loadShopInfo({{"shop_type", shopType}}); };
  shop.buy({{"shop_type", shopType}, {"index", params["index"]}, {"num", count}},
           ifOk(thank, lookAgain));
}

}  // namespace vyn
