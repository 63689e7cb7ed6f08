#include "game/items/backpack/sell_detail_window.h"

#include "base/tables/item.h"
#include "game/campus/dormitory/dorm.h"
#include "game/items/backpack/item_panel.h"
#include "game/items/common/item_texts.h"
#include "game/items/inscription/inscription.h"
#include "game/state/backpack/item_count.h"
#include "game/ui/window.h"

namespace vyn {

void SellDetailWindow::willOpen(const Value& params) {
  itemID = params["itemID"].toInt();
  picker_.nodes = {.minus = "decrease_button",
                   .plus = "increase_button",
                   .max = "max_button",
                   .count = "txt_num",
                   .ofMax = "txt_most"};
  picker_.attach(*this, {.max = [this] { return maxCount(); }, .brings = rewardPerUnit()},
                 [this](int count) {
                   currentNum = count;
                   setTexts({{"total_price", unitPrice * count}});
                 });
  follow(selfPlayer());
  onTap("sell_button", [this] { sell(); });
}

int64_t SellDetailWindow::maxCount() const { return itemCount(itemID); }

Reward SellDetailWindow::rewardPerUnit() const {
  const ItemPrice price = ItemPrice::of(itemID);
  return {price.item, price.amount};
}

void SellDetailWindow::layout() {
  const ItemPrice price = ItemPrice::of(itemID);
  const bool sells = price.way == ItemPrice::Sell;
  unitPrice = price.amount;
  showItemIcon(*node("icon"), itemID);
  price.showMoney(*node("img_currency1"));
  price.showMoney(*node("img_currency2"));
  setShown({{"sell", sells}, {"sure_decompose_text", !sells}});
  setTexts({{"txt_sell", tr(sells ? "BACKPACK_SELL" : "BACKPACK_DECOMPOSE")},
            {"sell_label", tr(sells ? "SELL_UNIT_PRICE" : "RESOLVE_GET_TEXT")},
            {"txt_name", tables::item->name(itemID)},
            {"txt_has", tr("HAS_NUM", itemCount(itemID))}});
  updateNum();
}

void SellDetailWindow::updateNum() {
  setTexts({{"sell_price", unitPrice}});
  picker_.refresh();
}

void SellDetailWindow::sell() {
  if (unitPrice <= 0) return toast(tr("BACKPACK_NOT_FOR_SALE"));
  if (!picker_.check()) return;
  const Done done = ifOk([this] {
    playSound("coin");
    close();
  });
  const Value amount{{"item_id", itemID}, {"item_num", currentNum}};
  switch (ItemPrice::of(itemID).way) {
    case ItemPrice::Sell:
      return selfPlayer().sellItem(amount, done);
    case ItemPrice::ResolveInscription:
      return model<Inscription>().resolve({{"item_id", itemID}, {"resolve_num", currentNum}}, done);
    case ItemPrice::ResolveRoomKey:
      return model<Dorm>().exchangeDormKey(amount, done);
  }
}

WINDOW(SellDetailWindow)

}  // namespace vyn
