#include "game/events/festivals/chocolate/fruit/fruit_setup.h"

#include "base/tables/misc.h"
#include "game/activities/centre/activity.h"
#include "game/events/festivals/chocolate/chocolate.h"
#include "game/events/festivals/chocolate/fruit/fruit_tables.h"
#include "names/Activities.h"
#include "names/mid.h"

namespace vyn {
namespace {

const Registered<CatchGameOf> fruitWindows{
    {"chocolate_fruits", []() -> CatchGame& { return model<Chocolate>().fruit; }}};

const Registered<Activity> fruitRecord{
    {.id = Activities::CHOCOLATE,
     .details = {{"fruit",
                  {{"challenge_times", 0},
                   {"inf_score", 0},
                   {"point", 0},
                   {"exchange_times", Value::list()}}}},
     .entries = {
         {.text = "CHOCOLATE_FRUIT_PRIZES",
          .feature = "chocolate_fruits_rule",
          .isInfoOnly = true,
          .params = {{"title", "CHOCOLATE_FRUIT_PRIZES"}, {"rule", "CHOCOLATE_FRUIT_RANKS"}}}}}};

std::vector<Goods> fruitGoods() {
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

}  // namespace

CatchGame::Setup fruitSetup() {
  return {.name = "chocolate_fruits",
          .field = "chocolate_fruits_catch",
          .record = "fruit",
          .title = "CHOCOLATE_FRUIT",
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
          .ruleCaption = "RULE_STATEMENT",
          .view = "windows/chocolate_fruits/graphic/img1.png",
          .endlessView = "windows/chocolate_fruits/graphic/endless.png",
          .guideTitle = "ACTIVITY_THIRD_TITLE",
          .pictures = "windows/chocolate_fruits/graphic/img",
          .captions = "CHOCOLATE_FRUIT_GUIDE_",
          .hasOnePicture = true,
          .money = "windows/chocolate_fruits/catch/star.png",
          .goods = fruitGoods,
          .alsoCounted = tables::misc->activityChocolatePoolResetItem,
          .announcesLevels = true};
}

}  // namespace vyn
