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
  std::string lock = {};  // why it can't be had yet; empty when it can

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
  std::function<std::vector<Goods>()> goods;  // as they are now; asked again after each purchase
  std::string money = {};  // its name in the table eco_type, or the path of a picture
  std::function<Balance()> balance = {};  // not for crystals and the like, which all shops know
  int moneyItem = 0;                      // in place of both, where an item of the bag is paid
  std::function<void(const Goods& goods, int count, Done done)> buy;

  // What a tap on the button goes through, in this order. Count lets the player choose how many.
  enum Step { InPeriod, Affordable, InStock, Count, Question };
  std::vector<Step> steps = {InPeriod, Affordable, InStock, Question};
  std::optional<Period> period = {};
  std::string tooExpensive = "EXCHANGE_TOO_DEAR", soldOut = "NUMBER_HAS_FINISH";
  // May change what the step Question shows, and ask in words of its own.
  std::function<void(Deal& deal, const Goods& goods, int count)> adjustDeal = {};
  // May change what the step Count shows, and lower its most.
  std::function<void(CountDialog& dialog, const Goods& goods)> adjustCount = {};

  std::string caption = "EXCHANGE";
  std::string limitText = "GOODS_BOUGHT";  // takes the bought and the allowed
  // Telling is grey, too, and says why.
  enum class SoldOutButton { Greyed, Telling, Lit, Hidden } soldOutButton = SoldOutButton::Greyed;
  std::string list = "goods";
  std::function<void(LayoutHost& cell, const Goods& goods)> decorate = {};  // comes last
  std::function<void()> bought = {};  // after each purchase, once the list is up to date
};
Ref<BaseWindow> openShop(Object& asker, ReadyFrame frame, ExchangeShop shop);
// Again whenever goods or balance have changed by other means.
void showExchangeShop(LayoutHost& host, ExchangeShop shop);
// What the button of these goods does, for a shop whose goods stand in no list.
void offerGoods(LayoutHost& host, ExchangeShop shop, int id);

}  // namespace vyn
