#include "game/events/festivals/chocolate/fruit/fruit_setup.h"

#include "base/tables/misc.h"
#include "names/mid.h"

namespace vyn {

static std::vector<Goods> fruitGoods() {
  const ActivityFruitShopTable& shop = *tables::activityFruitShop;
  std::vector<Goods> goods;
  for (int id : shop.ids()) {
    goods.push_back({.id = id,
                     .reward = {shop.itemId(id), shop.itemNum(id)},
                     .price = shop.sellPrice(id),
                     .limit = shop.buyLimit(id) > 0 ? shop.buyLimit(id) : Goods::noLimit});
  }
  return goods;
}

CatchGame::Setup fruitSetup() {
  return {.name = "chocolate_fruits",
          .field = "chocolate_fruits_catch",
          .record = "fruit",
          .requests = {.start = mid::CHOCOLATE_FRUIT_START,
                       .end = mid::CHOCOLATE_FRUIT_END,
                       .multiply = mid::CHOCOLATE_FRUIT_MUL,
                       .exchange = mid::CHOCOLATE_FRUIT_EXCHANGE,
                       .rank = mid::CHOCOLATE_FRUIT_RANK},
          .ticket = tables::misc->activityChocolateFruitItem,
          .price = tables::misc->activityChocolateFruitDiamondCost,
          .ticketQuestion = "ACTIVITY_CHOCOLATE_FRUIT_TEXT2",
          .ticketTip = "ACTIVITY_CHOCOLATE_FRUIT_TEXT1",
          .rule = "ACTIVITY_CHOCOLATE_FRUIT_RULE",
          .ruleTitle = "ACTIVITY_CHOCOLATE_FRUIT_RULE_TITLE",
          .guideTitle = "ACTIVITY_THIRD_TITLE",
          .pictures = "windows/chocolate_fruits/graphic/img",
          .captions = "CHOCOLATE_FRUIT_GUIDE_",
          .money = "windows/chocolate/map/basket.png",
          .goods = fruitGoods};
}

}  // namespace vyn
