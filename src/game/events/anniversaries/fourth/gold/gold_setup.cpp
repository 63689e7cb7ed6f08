#include "game/events/anniversaries/fourth/gold/gold_setup.h"

#include "base/tables/misc.h"
#include "game/activities/centre/activity.h"
#include "game/events/anniversaries/fourth/fourth_anniversary.h"
#include "game/events/anniversaries/fourth/gold/gold_tables.h"
#include "names/Activities.h"

namespace vyn {
namespace {

const Registered<CatchGameOf> goldWindows{
    {"gold", []() -> CatchGame& { return model<FourthAnniversary>().gold; }}};

const Registered<Activity> record{{.id = Activities::FourthAnniversary,
                                   .details = {{"mine_info",
                                                {{"challenge_times", 0},
                                                 {"inf_score", 0},
                                                 {"point", 0},
                                                 {"exchange_times", Value::list()}}}}}};

std::vector<Goods> goldGoods() {
  const ActivityAnni4thGoldShopTable& shop = *tables::activityAnni4thGoldShop;
  std::vector<Goods> goods;
  for (int id : shop.ids()) {
    goods.push_back({.id = id,
                     .reward = {shop.itemId(id), shop.itemNum(id)},
                     .price = shop.price(id),
                     .limit = shop.limitNum(id)});
  }
  return goods;
}

}  // namespace

CatchGame::Setup goldSetup() {
  return {.name = "gold",
          .field = "gold_catch",
          .record = "mine_info",
          .title = "FOURTH_ANNI_GOLD",
          .requests = {.start = mid::FOURTH_ANNIVERSARY_GOLD_START,
                       .end = mid::FOURTH_ANNIVERSARY_GOLD_END,
                       .multiply = mid::FOURTH_ANNIVERSARY_GOLD_MUL,
                       .exchange = mid::FOURTH_ANNIVERSARY_GOLD_EXCHANGE,
                       .rank = mid::FOURTH_ANNIVERSARY_GOLD_RANK},
          .ticket = tables::misc->activityAnni4thGoldResetItem,
          .price = tables::misc->activityAnni4thGoldDiamondCost,
          .ticketQuestion = "FOURTH_ANNI_GOLD_TIP6",
          .ticketTip = "FOURTH_ANNI_GOLD_TIP7",
          .rule = "FOURTH_ANNI_GOLD_RULE",
          .ruleTitle = "FOURTH_ANNI_GOLD_RULE_TITLE",
          .view = "windows/anniversary4th/main/graphic/img1.png",
          .endlessView = "windows/anniversary4th/main/graphic/img6.png",
          .guideTitle = "ACTIVITY_THIRD_TITLE",
          .pictures = "windows/anniversary4th/main/graphic/img",
          .captions = "FOURTH_ANNI_GUIDE_",
          .money = "windows/anniversary4th/gold_catch/nugget.png",
          .goods = goldGoods};
}

}  // namespace vyn
