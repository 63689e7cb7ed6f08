#pragma once

#include "base/time/period.h"
#include "base/windows/layout_host.h"
#include "game/ui/dialogs/count_dialog.h"
#include "game/ui/dialogs/purchase.h"
#include "game/ui/dialogs/ready_window.h"
#include "game/ui/rewards/reward.h"

namespace vyn {

// One offer of an exchange shop.
struct Goods {
  static constexpr int noLimit = -1;

  int id = 0;  // of its row
  Reward reward;
  int64_t price = 0;
  int bought = 0, limit = noLimit;
  std::string name = {};  // if not that of the item
  std::string lock = {};  // why it can't be bought yet; empty if it can

  bool isSoldOut() const { return limit != noLimit && bought >= limit; }
  std::string shownName() const;
};

// How much is left of an event's money, from the field in which the server sends it. Without the
// field the server decides what can be bought; read as a number, it would be 0.
struct Balance {
  Balance() = default;
  Balance(const Value& field) : count(field.maybeNumber()) {}
  std::optional<int64_t> count;
};

// Goods for the money of an event. A window of their own opens with
//
//   openShop(*this, {.title = "REGATTA_SHOP"},
//            {.goods = [this] { return event_.goods(); },
//             .money = "windows/regatta/coin.png",
//             .balance = [this] { return event_.details()["coins"]; },
//             .buy = [this](const Goods& goods, int count, Done done) {
//               event_.exchange(goods.id, count, done);
//             }});
//
// and showExchangeShop(*this, {...}) fills any host with a list of the cells windows/dialogs/goods.
// Its layout may leave out any of the nodes. Texts are the keys of translations.
struct ExchangeShop {
  std::function<std::vector<Goods>()> goods;  // called again after each purchase
  std::string money = {};  // its name in the table eco_type, or the path of a picture
  std::function<Balance()> balance = {};  // not needed for the usual money
  int moneyItem = 0;                      // instead of both, if the price is an item of the bag
  std::function<void(const Goods& goods, int count, Done done)> buy;

  // What a tap on the button goes through, in this order. Count lets the player choose how many.
  enum Step { InPeriod, Affordable, InStock, Count, Question };
  std::vector<Step> steps = {InPeriod, Affordable, InStock, Question};
  std::optional<Period> period = {};
  std::string tooExpensive = "EXCHANGE_TOO_DEAR", soldOut = "NUMBER_HAS_FINISH";
  // May change what the step Question shows, and ask in words of its own.
  std::function<void(Deal& deal, const Goods& goods, int count)> adjustDeal = {};
  // May change what the step Count shows, and lower its `max`.
  std::function<void(CountDialog& dialog, const Goods& goods)> adjustCount = {};

  std::string caption = "EXCHANGE";
  std::string limitText = "GOODS_BOUGHT";  // takes the bought and the allowed number
  // Telling is grey, too, but a tap says why.
  enum class SoldOutButton { Greyed, Telling, Lit, Hidden } soldOutButton = SoldOutButton::Greyed;
  std::string list = "goods";
  std::function<void(LayoutHost& cell, const Goods& goods)> decorate = {};  // called last
  std::function<void()> bought = {};  // after each purchase, once the list is up to date
};
Ref<BaseWindow> openShop(Object& asker, ReadyFrame frame, ExchangeShop shop);
// Call it again whenever goods or balance have changed by other means.
void showExchangeShop(LayoutHost& host, ExchangeShop shop);
// What the button of these goods does, for a shop whose goods aren't in a list.
void offerGoods(LayoutHost& host, ExchangeShop shop, int id);

}  // namespace vyn
