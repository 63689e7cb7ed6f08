#include "base/tables/misc.h"
#include "game/events/festivals/dragon_boat/later/dragon_boat2017.h"
#include "game/ui/dialogs/exchange_shop.h"
#include "game/ui/window.h"

namespace vyn {
namespace {

// "dragon_boat2017_shop": what the pearls of all races buy.
class DragonBoat2017ShopWindow : public BaseWindow {
  void willOpen(const Value&) override {
    follow(boats_);
    setTexts({{"text_score_desc", tr("DRAGON_BOAT2017_SCORE_2")}});
  }

  void showState() override {
    showExchangeShop(
        *this, {.goods = [this] { return boats_.goods(); },
                .moneyItem = tables::misc->activityDragonBoatReward,
                .buy = [this](const Goods& goods, int,
                              const Done& done) { boats_.exchange(goods.id, done); },
                .steps = {ExchangeShop::Affordable, ExchangeShop::InStock, ExchangeShop::Question},
                .tooExpensive = "DRAGON_BOAT2017_SCORE_NOT_ENOUGH",
                .soldOut = "DRAGON_BOAT2017_SELL_ALL",
                .adjustDeal =
                    [](Deal& deal, const Goods& goods, int) {
                      deal.words =
                          tr("DRAGON_BOAT2017_EXCHANGE_TIP", goods.price, goods.shownName());
                    },
                .limitText = "FERROW_ADVENTURE_TIPS_12",
                .soldOutButton = ExchangeShop::SoldOutButton::Lit});
  }

  DragonBoat2017& boats_ = model<DragonBoat2017>();
};
WINDOW(DragonBoat2017ShopWindow)

}  // namespace
}  // namespace vyn
