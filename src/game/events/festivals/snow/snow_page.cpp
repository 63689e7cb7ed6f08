#include "base/requests/push.h"
#include "base/tables/gift.h"
#include "game/activities/centre/activity_list.h"
#include "game/activities/centre/award_list.h"
#include "game/events/common/daily_finds.h"
#include "game/events/festivals/snow/snow_activity.h"
#include "game/events/festivals/snow/snow_tables.h"
#include "game/ui/dialogs/exchange_shop.h"
#include "game/ui/window.h"
#include "names/Activities.h"
#include "names/NoticeType.h"

// The page of the Snowman's Winter, and what can be had there.
namespace vyn {
namespace {

// Two lists of awards that both count from 1.
constexpr int ofGlobes = 1, ofSledge = 2;
constexpr const char* sledge = "snow_shop";

std::string numbered(const char* list, int row) { return format("%s.%d", list, row); }

AwardSteps snowSteps(const ActivityFacts& facts) {
  AwardSteps steps;
  const SnowGlobeSetTable& sets = *tables::snowGlobeSet;
  for (int id : sets.ids()) {
    std::vector<Reward> globes;
    for (int globe : sets.globes(id)) globes.push_back({globe, 1});
    steps.push_back({.id = id,
                     .sub = ofGlobes,
                     .text = sets.name(id),
                     .gifts = {sets.gift(id)},
                     .cost = globes,
                     .limit = sets.limit(id),
                     .counter = numbered("sets", id)});
  }
  const ActivitySnowShopTable& goods = *tables::activitySnowShop;
  for (int id : goods.ids()) {
    steps.push_back({.id = id,
                     .sub = ofSledge,
                     .shop = sledge,
                     .text = goods.vip(id) > 0 ? tr("SNOW_FROM_VIP", goods.vip(id)) : "",
                     .gifts = {goods.giftID(id)},
                     .isOpen = facts.vip >= goods.vip(id),
                     .cost = {{CRYSTAL_ICON, goods.price(id)}},
                     .isDaily = true,
                     .counter = numbered("bought", id)});
  }
  return steps;
}

const Registered<Activity> winter{
    withDailyFinds({.id = Activities::SnowActivity,
                    .steps = snowSteps,
                    .entries = {{.text = "SNOW_GO_INFO", .feature = "snow_info"},
                                {.text = "SNOW_GO_BATTLE",
                                 .feature = "snow_battle",
                                 .hasNews =
                                     [](const ActivityFacts& facts) {
                                       return facts["arena_info"]["news"].toInt() != 0;
                                     }},
                                {.text = "SNOW_GO_GACHA", .feature = "snow_gacha"},
                                {.text = "SNOW_GO_SHOP", .feature = sledge}},
                    .status = [](const Value& details) {
                      return statusText("SNOW_STATUS", details["snowman_info"]["lev"],
                                        details["arena_info"]["points"]);
                    }})};

void load(Done done) { model<SnowActivity>().load(std::move(done)); }

const Registered<Feature> info{{.name = "snow_info", .load = load}};
const Registered<Feature> battle{{.name = "snow_battle", .load = load}};

// "snow_shop": each of the sledge's goods once a day. Some hold more than their picture shows.
void openSledge(const Value&, const Value&) {
  const auto giftOf = [](const Goods& offer) { return tables::activitySnowShop->giftID(offer.id); };
  SnowActivity& snow = model<SnowActivity>();
  ExchangeShop shop = shopOfSteps(snow.activity, sledge, "crystal");
  shop.caption = "ACTIVITY_BUY";
  shop.adjustDeal = [giftOf](Deal& deal, const Goods& offer, int) {
    deal.brings = rewardsOfGift(giftOf(offer));
    std::vector<std::string> contents;
    for (const Reward& reward : deal.brings) contents.push_back(reward.text());
    deal.words = tr("SNOW_SHOP_ASK", offer.price, joinText(contents, ", "));
  };
  shop.decorate = [giftOf](LayoutHost& cell, const Goods& offer) {
    cell.setTexts({{"name", tables::gift->desc(giftOf(offer))}});
  };
  openShop(snow, {.title = "SNOW_GO_SHOP", .follows = &snow, .window = sledge}, shop);
}
const Registered<Feature> shop{{.name = sledge, .open = openSledge}};

// Something more that the snowman may wear: the newest comes last.
const OnPush unlocked{
    Push::Notice, NoticeType::SNOW_UNLOCK_EFFECT, [](const Value& params) {
      const std::vector<int> effects = params["unlock_effect_ids"].integers();
      if (effects.empty()) return;
      activityList().setDetail(Activities::SnowActivity, "unlock_effects",
                               params["unlock_effect_ids"]);
      toast(tr("SNOW_UNLOCKED", tables::activitySnowEffect->name(effects.back())));
    }};

}  // namespace
}  // namespace vyn
