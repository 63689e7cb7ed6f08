#include "base/phone/store.h"
#include "base/tables/vip.h"
#include "base/widgets/currency_field.h"
#include "game/shops/recharge/charge_table.h"
#include "game/shops/recharge/charges.h"
#include "game/shops/recharge/giftbag_tables.h"
#include "game/shops/recharge/vip_gift_data.h"
#include "game/ui/icons/player_look.h"
#include "game/ui/window.h"
#include "names/ChargeState.h"
#include "names/event.h"

namespace vyn {
namespace {

std::string priceOf(int id) { return storePrice(tables::charge->charge(id)); }

// No bonus is shown until the server has sent what was bought before.
bool knowsPurchases() { return !model<Charges>().vipChargeData.empty(); }
bool isFirstTime(int id) { return lookUp(model<Charges>().vipChargeData, id) == 0; }

int bonusOf(int id) { return knowsPurchases() ? tables::charge->bonus(id, isFirstTime(id)) : 0; }

// The days left of a card that the player has; "" for anything else.
std::string daysLeftOf(int id) {
  constexpr int PlayerRecord::*daysByType[] = {
      &PlayerRecord::privilegeLeftCardDay, &PlayerRecord::leftCardDay,
      &PlayerRecord::leftWeekCardDay, &PlayerRecord::leftEnergyMonthCardDay};
  const auto type = static_cast<size_t>(tables::charge->cardType(id));
  if (tables::charge->monthCard(id) == 0 || type >= std::size(daysByType)) return "";
  const int days = selfPlayer().*daysByType[type];
  return days > 0 ? tr("CARD_LEFT", days) : "";
}

// What an offer brings besides its crystals.
std::string promiseOf(int id) {
  if (tables::charge->monthCard(id) > 0) return tables::charge->chargeNameNew(id);
  const int bonus = bonusOf(id);
  return bonus > 0 ? tr(isFirstTime(id) ? "RECHARGE_FIRST_TIME" : "RECHARGE_EXTRA", bonus) : "";
}

// The heap that brings the most crystals for the money, current bonuses included.
int bestOf(const std::vector<int>& heaps) {
  auto worth = [](int id) {
    return (tables::charge->diamond(id) + bonusOf(id)) / tables::charge->charge(id);
  };
  const auto best = std::ranges::max_element(heaps, {}, worth);
  return best == heaps.end() ? 0 : *best;
}

// The window "vip_recharge", the crystal shop. One page sells crystals and daily cards, one gift
// bags. The last tells what each VIP level brings and sells the card with a privilege of its own.
// It begins on the page `chargeState`, or with `windowState` false on the last.
class VipRechargeWindow : public BaseWindow {
 public:
  void willOpen(const Value& params) override {
    crystals_ = make<CurrencyField>("images/icon/eco/icon_crystal.png");
    crystals_->setAnchor(0, 0.5f);
    node("crystals")->addChild(crystals_);
    list("offers")->show(heaps_, [this](LayoutHost& card, int id) { showOffer(card, id); });
    preparePrivileges();
    tabs("pages")->setTabs(
        {tr("RECHARGE_CRYSTALS"), tr("RECHARGE_BAGS"), tr("RECHARGE_PRIVILEGES")},
        [this](size_t page) { showPage(page); });
    const int state = params["chargeState"].toInt(params["windowState"] == Value(false)
                                                      ? ChargeState::monthlyPrivilege
                                                      : ChargeState::diamond);
    tabs("pages")->choose(static_cast<size_t>(std::clamp<int>(state - 1, Crystals, Privileges)));
    crystals_->show(num2ThousandsStr(selfPlayer().crystal));
    showProgress(charge_);
    update();
    model<Charges>().queryChargeData(always([this] { update(); }));
    listen(event::REFRESH_CHARGE_ACTIVITY, *this, [this](const Event&) { update(); });
    // Daily and weekly bags are on sale again, or the push about a purchase was lost.
    listen(event::OUTDATED, *this, [this](const Event&) {
      countUpOnTop();
      model<Charges>().queryChargeData(ifOk([this] { update(); }));
    });
    listen(event::WINDOW_DID_CLOSE, *this, [this](const Event&) { countUpOnTop(); });
  }

 private:
  // In the order of ChargeState.
  enum Page { Crystals, Bags, Privileges };

  void showPage(size_t page) {
    setShown(
        {{"offers", page == Crystals}, {"bags", page == Bags}, {"privileges", page == Privileges}});
    markNewBags();
  }

  // A dot on the tab marks offers that haven't been seen on this device.
  void markNewBags() {
    const Charges& charges = model<Charges>();
    const Value offers{{"charges", charges.charges}, {"giftbags", charges.vipGiftBoxData}};
    VipGiftData& seen = db::record<VipGiftData>();
    const bool areNew = !charges.vipGiftBoxData.empty() && seen.isUpdated(offers);
    const bool areShown = tabs("pages")->chosen() == Bags;
    if (areNew && areShown) seen.updateVipGiftData(offers);
    node("new_bags")->setVisible(areNew && !areShown);
  }

  void showBags() {
    const GiftbagTable& table = *tables::giftbag;
    Value::List bags = model<Charges>().vipGiftBoxData.items();
    std::erase_if(bags, [&](const Value& bag) { return !table.has(bag["charge_id"].integer()); });
    std::ranges::stable_sort(
        bags, {}, [&](const Value& bag) { return table.seque(bag["charge_id"].integer()); });
    list("bags")->show(bags, [this, &table](LayoutHost& card, const Value& bag) {
      const int id = bag["charge_id"].toInt();
      card.setTexts({{"name", table.chargeName(id)},
                     {"crystals", tr("RECHARGE_BAG_CRYSTALS", table.diamond(id))},
                     {"time", table.discribe(id)},
                     {"price", storePrice(table.charge(id))}});
      const Size size = card.node("icon")->contentSize();
      card.picture("icon")->setPicture(table.icon(id));
      card.node("icon")->setContentSize(size);
      card.onTap(card,
                 [this, bag] {
                   openWindow("gift_view", {{"gift_data", bag}});
                 },
                 {.scale = PressScale()});
    });
    markNewBags();
  }

  void update() {
    showBags();
    best_ = knowsPurchases() ? bestOf(heaps_) : 0;
    list("offers")->refresh();
    list("levels")->refresh();
    label("card_days")->setText(daysLeftOf(card_));
  }

  void buy(int id) {
    const ChargeTable& table = *tables::charge;
    storeBuy({id, table.iosProductID(id), Value(table.charge(id)).text(), table.chargeName(id)},
             model<Charges>().getNewIDs());
  }

  // Counts a purchase up only when the thank-you has closed, so that the player sees it.
  void countUpOnTop() {
    if (WindowManager::get().windows().back().get() != this) return;
    const SelfPlayer& player = selfPlayer();
    crystals_->show(num2ThousandsStr(player.crystal));
    if (player.charge == charge_) return;
    auto show = [this](double charge) { showProgress(std::llround(charge)); };
    const auto from = static_cast<double>(std::exchange(charge_, player.charge));
    node("bar")->run(ease(Ease::SineInOut, count(1.5, from, static_cast<double>(charge_), show)));
  }

  // How close a player who has paid this much is to the next VIP level.
  void showProgress(int64_t charge) {
    const int level = std::max(vip_, tables::vip->getVipLev(charge));
    const int from = tables::vip->chargeReq(level), to = tables::vip->chargeReq(level + 1);
    label("vip")->setText(tr("HOME_VIP", level));
    label("vip_next")
        ->setText(to > 0 ? tr("RECHARGE_NEXT_VIP", to - charge, level + 1)
                         : tr("RECHARGE_HIGHEST_VIP"));
    const float share =
        to > 0 ? static_cast<float>(charge - from) / static_cast<float>(to - from) : 1;
    fillBar(*picture("bar"), 384, share);
  }

  void showOffer(LayoutHost& card, int id) {
    const ChargeTable& table = *tables::charge;
    card.setTexts({{"name", table.chargeName(id)},
                   {"days", daysLeftOf(id)},
                   {"amount", table.diamond(id)},
                   {"bonus", promiseOf(id)},
                   {"price", priceOf(id)}});
    card.picture("heap")->setPicture(table.iconUrl(id));
    card.node("heap")->setScale(table.monthCard(id) > 0 ? 0.7f : 0.94f);  // cards are wider
    card.setShown({{"best_frame", id == best_}, {"best_ribbon", id == best_}});
    card.setName(table.chargeName(id));
    card.onTap(card, [this, id] { buy(id); }, {.scale = PressScale()});
  }

  void preparePrivileges() {
    const ChargeTable& table = *tables::charge;
    const MonthlyPrivilegeTable& privilege = *tables::monthlyPrivilege;
    setTexts({{"card_name", table.chargeName(card_)},
              {"card_gift", tr("RECHARGE_CARD_GIFT", table.diamond(card_), table.monthCard(card_))},
              {"card_brings", tr("RECHARGE_CARD_ENERGY", privilege.numEnergy(1)) + "\n" +
                                  tr("RECHARGE_CARD_GOLD", privilege.numMidas(1)) + "\n" +
                                  tr("RECHARGE_CARD_SKILL", privilege.skillMax(1))},
              {"card_price", priceOf(card_)}});
    picture("card")->setPicture(table.iconUrl(card_));
    onTap("card_buy", [this] { buy(card_); });

    const Ref<CellList> levels = list("levels");
    levels->showCount(tables::vip->size() - 1, showLevel);
    levels->scrollToEntry(static_cast<size_t>(std::max(selfPlayer().vip - 1, 0)));
  }

  static void showLevel(LayoutHost& row, size_t index) {
    const int level = static_cast<int>(index) + 1;  // level 0 brings nothing
    const int own = selfPlayer().vip;
    row.setTexts(
        {{"level", tr("HOME_VIP", level)},
         {"brings", tables::vip->vipPrivilege(level)},
         {"needs", tr("RECHARGE_VIP_FROM", num2ThousandsStr(tables::vip->chargeReq(level)))}});
    row.setShown({{"own_frame", level == own}, {"needs", level > own}, {"reached", level <= own}});
  }

  const std::vector<int> heaps_ = tables::charge->getChargeIds();
  const int card_ = nth(tables::charge->getPrivilegeIds(), 1);  // the one with a privilege
  int best_ = 0;
  const int vip_ = selfPlayer().vip;      // when the player came
  int64_t charge_ = selfPlayer().charge;  // as far as the bar has counted it
  Ref<CurrencyField> crystals_;
};

WINDOW(VipRechargeWindow)

}  // namespace
}  // namespace vyn
