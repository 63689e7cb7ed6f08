#include "base/tables/misc.h"
#include "game/social/friends/social_system.h"
#include "game/social/friends/social_tables.h"
#include "game/ui/dialogs/count_dialog.h"
#include "game/ui/window.h"

namespace vyn {
namespace {

// The window "friend_exchange" {id, itemID}: how many of the friend shop's goods?
class FriendSureExchangeWindow : public CountWindow {
  void willOpen(const Value& params) override {
    id_ = params["id"].toInt();
    itemID_ = params["itemID"].toInt();
    askHowMany({.title = tr("SELECT_BUY_NUM_TEXT"),
                .item = itemID_,
                .max = [this] { return canBuyNum(); },
                .price = tables::friendShopItem->price(id_),
                .money = "friendship_coin",
                .okCaption = tr("EXCHANGE")},
               [this](int count, Done done) { exchange(count, done); });
  }

  int64_t canBuyNum() const {
    const int price = tables::friendShopItem->price(id_);
    const int64_t max = tables::misc->friendBuyLimit;
    return price > 0 ? std::min(max, selfPlayer().friendshipCoin / price) : max;
  }

  void exchange(int count, const Done& done) const {
    model<SocialSystem>().exchangeItems({{"id", id_}, {"num", count}}, done);
  }

  int id_ = 0, itemID_ = 0;
};
WINDOW(FriendSureExchangeWindow)

}  // namespace
}  // namespace vyn
