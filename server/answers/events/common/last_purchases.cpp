#include "server/answers/events/common/last_purchases.h"

#include "game/activities/centre/activities_table.h"

namespace server {

void mailLastPurchases(Value& player, int activity, int64_t money, std::vector<LastOffer> shop,
                       int ownItems) {
  constexpr int idsOfOne = 1000;
  std::stable_partition(shop.begin(), shop.end(), [=](const LastOffer& offer) {
    return offer.goods.item / idsOfOne != ownItems;
  });
  Mail letter{
      .title = vyn::tables::activities->name(activity),
      .content =
          "The event is over. With what you had left, we bought you this before the shop closed."};
  for (const LastOffer& offer : shop) {
    if (offer.price <= 0) continue;
    const int64_t count =
        offer.most < 0 ? money / offer.price : std::min(money / offer.price, offer.most);
    if (count < 1) continue;
    letter.add({offer.goods.item, count * offer.goods.count});
    money -= count * offer.price;
  }
  sendFullMail(player, letter);
}

}  // namespace server
