#include "game/events/anniversaries/third/hammer/hammer_setup.h"

#include "base/tables/misc.h"
#include "game/events/anniversaries/third/hammer/hammer_tables.h"
#include "game/events/anniversaries/third/third_anniversary.h"

namespace vyn {
namespace {

const Registered<CatchGameOf> hammerWindows{
    {"third_diglett", []() -> CatchGame& { return model<ThirdAnniversaryModel>().diglett; }}};

std::vector<Goods> goodsForMoles() {
  const ActivityDiglettShopTable& shop = *tables::activityDiglettShop;
  std::vector<Goods> goods;
  for (int id : shop.ids()) {
    goods.push_back({.id = id,
                     .reward = {shop.itemId(id), shop.itemNum(id)},
                     .price = shop.sellPrice(id),
                     .limit = shop.buyLimit(id)});
  }
  return goods;
}

}  // namespace

// A run costs crystals; there are no tickets.
CatchGame::Setup hammerSetup() {
  const std::string pictures = "windows/activities/1408/hammer/";
  return {.name = "third_diglett",
          .field = "third_diglett_hammer",
          .record = "diglett_info",
          .title = "THIRD_ANNI_HAMMER",
          .requests = {.start = mid::THIRD_ANNI_DIGLETT_START,
                       .end = mid::THIRD_ANNI_DIGLETT_END,
                       .multiply = mid::THIRD_ANNI_DIGLETT_DOUBLE,
                       .exchange = mid::THIRD_ANNI_DIGLETT_EXCHANGE,
                       .rank = mid::THIRD_ANNI_DIGLETT_RANK},
          .price = tables::misc->activityAnniversaryDiglettCost,
          .rule = "THIRD_ANNI_HAMMER_RULE",
          .ruleTitle = "THIRD_ANNI_HAMMER",
          .ruleWindow = "third_diglett_rule",
          .view = pictures + "view.png",
          .endlessView = pictures + "endless.png",
          .guideTitle = "THIRD_ANNI_HAMMER",
          .pictures = pictures + "guide",
          .captions = "THIRD_ANNI_HAMMER_GUIDE_",
          .hasOnePicture = true,
          .money = pictures + "point.png",
          .goods = goodsForMoles};
}

}  // namespace vyn
