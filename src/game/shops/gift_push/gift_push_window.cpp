#include "base/phone/store.h"
#include "base/tables/gift.h"
#include "game/home/home_button.h"
#include "game/shops/gift_push/gift_push.h"
#include "game/shops/gift_push/gift_push_table.h"
#include "game/shops/recharge/charges.h"
#include "game/ui/rewards/item_rows.h"
#include "game/ui/window.h"

namespace vyn {
namespace {

// The window "gift_push": one offer for real money, and arrows that lead to the others. It begins
// with the offer `showIndex`, counted from 1.
class GiftPushWindow : public BaseWindow {
 public:
  void willOpen(const Value& params) override {
    label("text_tip")->setText(tr("GIFT_PUSH_TEXT_1"));
    onTap("btn", [this] { buy(); });
    onTap(*node("left_container")->find("btn_arrow"), [this] { show(shown_ - 1); });
    onTap(*node("right_container")->find("btn_arrow"), [this] { show(shown_ + 1); });
    show(params["showIndex"].integer(1) - 1);
  }

 private:
  void show(int64_t place) {
    const std::vector<GiftPush::Offer>& offers = model<GiftPush>().getGiftInfo();
    if (offers.empty()) return close();
    const int64_t last = static_cast<int64_t>(offers.size()) - 1;
    shown_ = std::clamp<int64_t>(place, 0, last);
    const GiftPush::Offer& offer = offers[static_cast<size_t>(shown_)];
    chargeID_ = offer.gift_id;

    const GiftPushTable& table = *tables::giftPush;
    const double price = table.charge(chargeID_);
    const int discount = percentOff(price, table.originalCharge(chargeID_));
    setTexts({{"text_name", table.chargeName(chargeID_)},
              {"text_desc", table.title(chargeID_)},
              {"text_off", discount},
              {"text_btn", storePrice(price)}});
    node("seal")->setVisible(discount > 0);
    showContents(table.giftId(chargeID_));
    showNeighbour("left_container", shown_ > 0 ? &offer - 1 : nullptr);
    showNeighbour("right_container", shown_ < last ? &offer + 1 : nullptr);
    countdown("text_time", offer.push_time + table.time(chargeID_),
              {.text = "GIFT_PUSH_TEXT_2", .atZero = AtZero::Clear});
    model<GiftPush>().count(chargeID_);
  }

  void showNeighbour(const char* container, const GiftPush::Offer* offer) {
    node(container)->setVisible(offer);
    if (!offer) return;
    node(container)->find("text").as<Label>()->setText(
        tables::giftPush->chargeName(offer->gift_id));
  }

  void showContents(int gift) {
    const GiftTable& gifts = *tables::gift;
    std::vector<Reward> contents = getFormatItemsByIdNums(gifts.items(gift), gifts.itemNum(gift));
    for (const Reward& money :
         {Reward{SKIN_TICKET_ICON, gifts.skinCoin(gift)}, Reward{CRYSTAL_ICON, gifts.crystal(gift)},
          Reward{MANA_ICON, gifts.mana(gift)}}) {
      if (money.count > 0) contents.push_back(money);
    }
    showRewards(*node("node_item"), contents, {.gap = 16});
  }

  void buy() {
    const GiftPushTable& table = *tables::giftPush;
    storeBuy({chargeID_, table.iosProductID(chargeID_), Value(table.charge(chargeID_)).text(),
              table.chargeName(chargeID_)},
             model<Charges>().getNewIDs());
    close();
  }

  int64_t shown_ = 0;
  int chargeID_ = 0;
};

WINDOW(GiftPushWindow)

// The store needs to know what the player has bought before.
const Registered<Feature> opening{
    {.name = "gift_push", .load = [](Done done) { model<Charges>().queryChargeData(done); }}};

const Registered<HomeButton> homeButton{{.id = "gift_push",
                                         .bar = HomeBar::Right,
                                         .order = 10,
                                         .text = "HOME_OFFERS",
                                         .picture = "images/icon/function/offers.png",
                                         .isShown = [] { return model<GiftPush>().giftExist(); }}};

}  // namespace
}  // namespace vyn
