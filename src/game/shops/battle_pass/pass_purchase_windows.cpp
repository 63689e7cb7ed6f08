#include <cmath>

#include "base/phone/store.h"
#include "game/shops/battle_pass/battle_pass.h"
#include "game/shops/battle_pass/pass_rules.h"
#include "game/shops/recharge/charge_table.h"
#include "game/ui/dialogs/count_dialog.h"
#include "game/ui/rewards/item_rows.h"
#include "game/ui/window.h"

namespace vyn {
namespace {

void showPassItems(CellList& list, const std::vector<Reward>& items) {
  list.show(items, [](LayoutHost& cell, const Reward& item) {
    setItemAndAddTips(*cell.node("item"), item.id, item.count);
  });
}

// The window "battle_pass_buy_point": levels for crystals, singly, in tens, and in a limited pack.
class BattlePassBuyPointWindow : public BaseWindow {
  enum Offer { Single = 1, Ten, Limited };

  void willOpen(const Value&) override {
    for (Offer offer : {Single, Ten, Limited}) {
      onTap("btn_buy_" + std::to_string(offer), [this, offer] { buy(offer); });
    }
    quantity_.nodes = {.minus = "btn_sub", .plus = "btn_add", .count = "txt_num"};
    quantity_.attach(*this, {.max = season_.pack - 1}, [this](int) { show(Single); });
  }

  void showState() override { updateShopItem(); }

  int levelsOf(Offer offer) const {
    return offer == Single ? quantity_.count()
           : offer == Ten  ? season_.pack
                           : season_.limitedLevels;
  }
  int priceOf(Offer offer) const {
    return offer == Single ? season_.levelPrice * quantity_.count()
           : offer == Ten  ? season_.tenLevelPrice
                           : season_.limitedPrice;
  }

  void updateShopItem() {
    for (Offer offer : {Single, Ten, Limited}) show(offer);
    setTexts({{"txt_limit",
               tr("BATTLE_PASS_TEXT_16", pass_.getLimitPurchaseBuyNum(), season_.limitedTimes)}});
  }

  void show(Offer offer) {
    const std::string n = "_" + std::to_string(offer);
    const int levels = levelsOf(offer), from = pass_.getLevel();
    setTexts({{"txt_name" + n, tr("BATTLE_PASS_TEXT_14", levels)},
              {"txt_desc" + n, tr("BATTLE_PASS_TEXT_15", from, from + levels)},
              {"txt_price" + n, priceOf(offer)}});
    if (offer != Single) {
      setTexts(
          {{"txt_original_price" + n, "(" + std::to_string(season_.levelPrice * levels) + ")"}});
    }
    std::vector<Reward> items;
    for (bool senior : {false, true})
      tables::battlePassReward->addItems(items, from, from + levels, senior);
    showPassItems(*list("list" + n), items);
  }

  void buy(Offer offer) {
    if (offer == Limited && pass_.getLimitPurchaseBuyNum() >= season_.limitedTimes) {
      return toast(tr("BATTLE_PASS_TEXT_26"));
    }
    const int price = priceOf(offer), levels = levelsOf(offer);
    vyn::offer(*this,
               {.cost = {{CRYSTAL_ICON, price}}, .words = tr("BATTLE_PASS_TEXT_23", price, levels)},
               [this, offer, levels] {
                 const Done bought = ifOk([this] { updateShopItem(); });
                 if (offer == Limited) return pass_.buyLimitPurchase(Value::record(), bought);
                 pass_.buyLevel({{"is_discount", int{offer == Ten}}, {"lev", levels}}, bought);
               });
  }

  BattlePass& pass_ = model<BattlePass>();
  const PassSeason& season_ = *tables::passSeason;
  CountPicker quantity_;
};
WINDOW(BattlePassBuyPointWindow)

// The window "battle_pass_buy_senior": the senior pass and its deluxe edition, for real money.
class BattlePassBuySeniorWindow : public BaseWindow {
  void willOpen(const Value&) override {
    addTopSidebar(*this, barWithPassRules());
    onTap("btn_buy_1", [this] { buy(season_.seniorCharge); });
    onTap("btn_buy_2", [this] { buy(season_.deluxeCharge); });
    follow(pass_);
  }

  void showState() override {
    const int levels = std::max(season_.deluxeLevel - pass_.getLevel(), 0);
    showDeluxe(levels > 0 || pass_.isBuySenior());
    setTexts({{"txt_buy_2", tr("BATTLE_PASS_TEXT_19", season_.deluxeLevel)},
              {"pos_desc_2", levels > 0 ? tr("BATTLE_PASS_TEXT_21", season_.deluxeLevel, levels)
                                        : tr("BATTLE_PASS_TEXT_20")}});
    showProduct("_1", season_.seniorCharge);
    showProduct("_2", season_.deluxeCharge);
    const bool hasDiscount = !pass_.isBuySenior() && season_.deluxeDiscount > 0;
    setShown({{"bg_discount", hasDiscount}, {"txt_original_price_2", hasDiscount}});
    if (hasDiscount) {
      const double full = tables::charge->charge(season_.deluxeCharge) / season_.deluxeDiscount;
      setTexts(
          {{"txt_original_price_2", tr("BATTLE_PASS_TEXT_17", std::llround(std::ceil(full)))}});
    }

    std::vector<Reward> items;
    tables::battlePassReward->addItems(items, 0, season_.loopStart(), true);
    showPassItems(*list("list_1"), items);
    tables::battlePassReward->addItems(items, pass_.getLevel(), pass_.getLevel() + levels, false);
    showPassItems(*list("list_2"), items);
    showPassItems(*list("list_3"), getFormatItemsByGiftId(season_.bonusGift));
  }

  // Without it, the others stand closer together.
  void showDeluxe(bool isOffered) {
    const Ref<Node> deluxe = node("product_2");
    const Point aside{(deluxe->contentSize().width + 10) * (isOffered ? 1 : 0.5f), 0};
    deluxe->setVisible(isOffered);
    node("product_1")->setPosition(deluxe->position() - aside);
    node("bonus")->setPosition(deluxe->position() + aside);
  }

  void showProduct(const std::string& n, int charge) {
    const bool isOwned = pass_.isBuySenior();
    setShown({{"mask" + n, isOwned}});
    setTexts({{"btn_buy" + n,
               isOwned ? tr("BATTLE_PASS_TEXT_35") : priceOf(charge) + tr("BATTLE_PASS_TEXT_22")}});
    button("btn_buy" + n)->setEnabled(!isOwned);
  }

  static std::string priceOf(int charge) { return Value(tables::charge->charge(charge)).text(); }

  void buy(int charge) {
    if (pass_.isBuySenior()) return toast(tr("BATTLE_PASS_TEXT_24"));
    storeBuy({charge, tables::charge->iosProductID(charge), priceOf(charge),
              tables::charge->chargeName(charge)});
  }

  BattlePass& pass_ = model<BattlePass>();
  const PassSeason& season_ = *tables::passSeason;
};
WINDOW(BattlePassBuySeniorWindow)

}  // namespace
}  // namespace vyn
