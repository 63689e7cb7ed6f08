#include "server/answers/events/common/leftover_money.h"

#include "game/activities/centre/activities_table.h"

namespace server {

void spendLeftoverMoney(Value& player, int activity, int64_t money, std::vector<LeftoverOffer> shop,
                        int ownItems) {
  constexpr int idsOfOne = 1000;
  std::stable_partition(shop.begin(), shop.end(), [=](const LeftoverOffer& offer) {
    return offer.goods.item / idsOfOne != ownItems;
  });
  Mail letter{
      .title = vyn::tables::activities->name(activity),
      .content =
          "The event is over. With what you had left, we bought you this before the shop closed."};
  for (const LeftoverOffer& offer : shop) {
    if (offer.price <= 0) continue;
    const int64_t count =
        offer.max < 0 ? money / offer.price : std::min(money / offer.price, offer.max);
    if (count < 1) continue;
    letter.add({offer.goods.item, count * offer.goods.count});
    money -= count * offer.price;
  }
  sendMailUnlessEmpty(player, letter);
}

}  // namespace server
