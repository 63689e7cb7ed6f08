#include "base/tables/misc.h"
#include "game/events/anniversaries/fourth/map/campaign_tables.h"
#include "names/Activities.h"
#include "names/mid.h"
#include "server/answers/activities/activity_rounds.h"
#include "server/belongings.h"

namespace server {
using vyn::Activities;
using vyn::mid;

ANSWER(mid::FOURTH_ANNI_SHOP_BUY) {
  const vyn::ActivityAnni4thMapShopTable& shop = *vyn::tables::activityAnni4thMapShopTable;
  const int row = request["slot_id"].toInt(), count = request["num"].toInt();
  Value& bought = activityDetails(world, Activities::FourthAnniversary)
                      .edit("act_campaign")
                      .edit("shop_buy_info");
  const std::string key = std::to_string(row);
  const int64_t times = bought[key].integer() + count;
  if (!shop.has(row) || count < 1 || count > 999) throw Refusal{notPossible};
  if (shop.limitNum(row) > 0 && times > shop.limitNum(row)) throw Refusal{notPossible};
  requireRoom(player, goodsOfGift(shop.giftId(row), count));
  takeItem(player, vyn::tables::misc->getValue("activity_anni4_campaign_shop_item").toInt(),
           int64_t{shop.price(row)} * count);
  bought.set(key, times);
  Value awards = Value::list();
  for (int i = 0; i < count; ++i) {
    for (const Value& award : grantGift(player, shop.giftId(row))) awards.add(award);
  }
  return {{"awards", awards}, {"shop_buy_info", bought}};
}

}  // namespace server
