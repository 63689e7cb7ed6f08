#include "game/ui/dialogs/exchange_shop.h"

#include "base/tables/item.h"
#include "base/widgets/price_button.h"
#include "game/state/backpack/item_count.h"
#include "game/ui/rewards/reward_price.h"
#include "game/ui/window.h"

namespace vyn {
namespace {

// How much the player can pay with. If it is unknown, the server decides.
std::optional<int64_t> heldIn(const ExchangeShop& shop) {
  if (shop.moneyItem > 0) return itemCount(shop.moneyItem);
  if (const std::optional<int64_t> own = ownMoney(shop.money)) return own;
  return shop.balance ? shop.balance().count : std::nullopt;
}

// A shop on its host. Cells, alerts and requests share it, and all end with the host.
class ShopView : public std::enable_shared_from_this<ShopView> {
 public:
  ShopView(LayoutHost& host, ExchangeShop shop) : host_(host), shop_(std::move(shop)) {
    if (shop_.moneyItem > 0) shop_.money = tables::item->icon(shop_.moneyItem);
  }

  void show() {
    if (const Ref<PriceLabel> balance = host_.nodeByName("balance").as<PriceLabel>()) {
      const std::optional<int64_t> held = heldIn(shop_);
      balance->setMoney(shop_.money);
      balance->setText(held ? num2ThousandsStr(*held) : "?");
    }
    if (!host_.nodeByName(shop_.list)) return;
    host_.list(shop_.list)
        ->show(shop_.goods(), [self = shared_from_this()](LayoutHost& cell, const Goods& goods) {
          self->fill(cell, goods);
        });
  }

  // Continues from a step. The goods are looked up again, since the player may have taken a while.
  void offer(int id, size_t from = 0, int count = 1, Done done = {}) {
    const std::vector<Goods> all = shop_.goods();
    const auto goods = std::ranges::find(all, id, &Goods::id);
    if (goods == all.end()) return;
    if (!goods->lock.empty()) return toast(goods->lock);
    for (size_t step = from; step < shop_.steps.size(); ++step) {
      switch (shop_.steps[step]) {
        case ExchangeShop::InPeriod:
          if (shop_.period && !shop_.period->require()) return;
          break;
        case ExchangeShop::Affordable:
          if (!isPaid(goods->price * count)) return tellTooExpensive(*goods, count);
          break;
        case ExchangeShop::InStock:
          if (goods->isSoldOut()) return toast(tr(shop_.soldOut));
          break;
        case ExchangeShop::Count:
          return askHowMany(*goods, step + 1);
        case ExchangeShop::Question:
          return askWhether(*goods, step + 1, count, done);
      }
    }
    // Without a dialog, nobody has checked the room in the bag.
    if (from == 0 && !checkBagRoom({goods->reward})) return;
    shop_.buy(*goods, count, host_.ifOk([self = shared_from_this(), done] {
      done();
      self->show();
      if (self->shop_.bought) self->shop_.bought();
    }));
  }

 private:
  bool isPaid(int64_t price) const { return heldIn(shop_).value_or(price) >= price; }

  std::string limitOf(const Goods& goods) const {
    if (!goods.lock.empty() || goods.limit == Goods::noLimit) return goods.lock;
    return tr(shop_.limitText, goods.bought, goods.limit);
  }

  void fill(LayoutHost& cell, const Goods& goods) {
    if (const Ref<Node> icon = cell.nodeByName("icon")) showRewards(*icon, {goods.reward});
    if (cell.nodeByName("name")) cell.setTexts({{"name", goods.shownName()}});
    if (cell.nodeByName("limit")) cell.setTexts({{"limit", limitOf(goods)}});
    if (const Ref<PriceButton> button = cell.nodeByName("buy").as<PriceButton>()) {
      using Look = ExchangeShop::SoldOutButton;
      button->setTitle(tr(shop_.caption));
      if (shop_.money == "crystal") button->setStyle("gold");
      cell.onTap(*button, [self = shared_from_this(), id = goods.id] { self->offer(id); });
      button->setEnabled(goods.lock.empty() &&
                         (!goods.isSoldOut() || shop_.soldOutButton == Look::Lit));
      button->setVisible(!goods.isSoldOut() || shop_.soldOutButton != Look::Hidden);
      button->setMoney(shop_.money);
      button->setPrice(goods.price, heldIn(shop_));
      if (goods.isSoldOut() && shop_.soldOutButton == Look::Telling) setDull(*button);
    }
    if (shop_.decorate) shop_.decorate(cell, goods);
  }

  // An event's own money has its own message. With a full bag, nobody is sent to buy crystals.
  void tellTooExpensive(const Goods& goods, int count) const {
    const Reward price = coins(shop_.money, goods.price * count);
    if (price.id < 0 && !checkBagRoom(dealFor(goods, count).brings)) return;
    if (price.id >= 0 || checkFunds({price}, colorModeOf(host_))) toast(tr(shop_.tooExpensive));
  }

  void askHowMany(const Goods& goods, size_t next) {
    const auto max = [goods, shop = shop_] {
      const std::optional<int64_t> held = heldIn(shop);
      const int64_t paid = goods.price > 0 && held ? *held / goods.price : 999;
      return goods.limit == Goods::noLimit ? paid
                                           : std::min<int64_t>(paid, goods.limit - goods.bought);
    };
    CountDialog dialog{.item = goods.reward.id,
                       .each = goods.reward.count,
                       .max = max,
                       .price = goods.price,
                       .money = shop_.money,
                       .okCaption = tr(shop_.caption),
                       .note = [limit = limitOf(goods)](int) { return limit; },
                       .colorMode = colorModeOf(host_)};
    if (shop_.adjustCount) shop_.adjustCount(dialog, goods);
    askCount(host_, dialog, [self = shared_from_this(), id = goods.id, next](int count, Done done) {
      self->offer(id, next, count, done);
    });
  }

  Deal dealFor(const Goods& goods, int count) const {
    const int64_t price = goods.price * count;
    Reward brought = goods.reward;
    brought.count = std::max<int64_t>(brought.count, 1) * count;
    Deal deal{
        .cost = {shop_.moneyItem ? Reward{shop_.moneyItem, price} : coins(shop_.money, price)},
        .brings = {brought}};
    if (shop_.adjustDeal) shop_.adjustDeal(deal, goods, count);
    if (deal.words.isNothing()) {
      deal.words = tr("EXCHANGE_QUESTION", priceText(deal.cost), goods.shownName(), brought.count);
    }
    return deal;
  }

  void askWhether(const Goods& goods, size_t next, int count, const Done& done) {
    vyn::offer(host_, dealFor(goods, count),
               [self = shared_from_this(), id = goods.id, next, count, done] {
                 self->offer(id, next, count, done);
               });
  }

  LayoutHost& host_;
  ExchangeShop shop_;
};

}  // namespace

std::string Goods::shownName() const { return name.empty() ? reward.name() : name; }

Ref<BaseWindow> openShop(Object& asker, ReadyFrame frame, ExchangeShop shop) {
  tieTo(Tie(asker), shop.goods, shop.balance, shop.buy, shop.adjustDeal, shop.adjustCount,
        shop.decorate, shop.bought);
  return openReady(asker, std::move(frame), "exchange_shop", shop.list,
                   [shop](ReadyWindow& window) {
                     ExchangeShop shown = shop;
                     shown.bought = [&window, bought = shop.bought] {
                       window.drawFrame();
                       if (bought) bought();
                     };
                     showExchangeShop(window, std::move(shown));
                   });
}

void showExchangeShop(LayoutHost& host, ExchangeShop shop) {
  std::make_shared<ShopView>(host, std::move(shop))->show();
}

void offerGoods(LayoutHost& host, ExchangeShop shop, int id) {
  std::make_shared<ShopView>(host, std::move(shop))->offer(id);
}

}  // namespace vyn
