#include "base/tables/hero.h"
#include "base/tables/misc.h"
#include "game/events/festivals/snow/snow_activity.h"
#include "game/events/festivals/snow/snow_tables.h"
#include "game/events/festivals/snow/snowman.h"
#include "game/events/festivals/summer/summer.h"
#include "game/events/specials/star_treasure/star_treasure.h"
#include "game/events/specials/stick_blessing/stick_bless.h"
#include "game/guild/members/tea_talk.h"
#include "game/shops/market/magic_shop.h"
#include "game/social/friends/social_system.h"
#include "game/state/backpack/item_count.h"
#include "names/ItemType.h"
#include "tests/fixtures/played_game.h"

namespace vyn {
namespace {

class UntoldGoodsTest : public PlayedGame {};

// What a request brings without a word in its reply is in the bag at once, and not twice.
TEST_F(UntoldGoodsTest, AreInTheBagAtOnce) {
  logIn();
  const int piece = tables::hero->stoneID(10001004), scroll = 6;
  const Value slot{{"table_id", 1},
                   {"item_type", ItemType::SCROLL},
                   {"item", {{"table_id", scroll}, {"hero_id", 10001004}, {"num", 5}}}};
  server.on(mid::LOAD_MAGIC_SHOP, {{"left_time", 600}, {"items", Value::list({slot})}});
  model<MagicShop>().loadShopInfo();
  server.answer();
  const struct {
    int mid;
    Value reply;
    std::function<void()> ask;
    int item, count;
  } cases[] = {
      {mid::STAR_TREASURE_BUY, Value::record(), [] { model<StarTreasure>().buyGameTool(1); },
       tables::starTreasureShop->getItem(1), tables::starTreasureShop->getItemNum(1)},
      {mid::STICK_BLESS_BUY, Value::record(), [] { model<StickBless>().stickBuy(); },
       tables::misc->activityStickerItem, tables::misc->activityStickerBuyNum},
      {mid::BUY_GOLDFISH_ITEM, Value::record(), [] { model<Summer>().buyGoldfishItem(2, 3, {}); },
       50001002, 6},
      {mid::SNOW_GACHA_BUY, Value::record(), [] { model<SnowActivity>().gachaBuy(1); },
       snowman::coin(), tables::snowGachaBuy->coin(1)},
      {mid::GET_CLASS_MISSION_AWARD, Value::record(),
       [] {
         model<SocialSystem>().getClassAward({{"table_id", 1}});
       },
       50014001, 1},
      {mid::TEA_TALK_CONFIRM_GIFT, Value::record(),
       [piece] {
         model<TeaTalk>().teaTalkSelfWishInfo = {{"item_id", piece}, {"need_num", 10}};
         model<TeaTalk>().teaTalkConfirm();
       },
       piece, 10},
      {mid::SHOP_MAGIC_BUY, {{"pos", 1}}, [] { model<MagicShop>().buy(1); }, piece, 5}};
  for (const auto& [mid, reply, ask, item, count] : cases) {
    const int64_t before = itemCount(item);
    server.on(mid, reply);
    ask();
    server.answer();
    EXPECT_EQ(itemCount(item), before + count) << mid;
  }
}

}  // namespace
}  // namespace vyn
