#include "game/shops/market/market.h"

#include "game/shops/market/magic_shop.h"
#include "game/state/player/self_player.h"
#include "tests/support/veteran_test.h"

namespace vyn {
namespace {

using MarketTest = VeteranTest;

TEST_F(MarketTest, DailyPurchasesCountAnewWhileTheMarketIsOpen) {
  walkTo("shop.market");
  play("shop/list[3], shop_detail_window/ok");
  EXPECT_EQ(model<Market>().getMarketInfo(3)->num, 1);
  play("type_scroll[1], type_scroll[6]");
  EXPECT_EQ(asked(mid::LOAD_MARKET).size(), 1u);
  play("sleep 1d, wait 3");
  EXPECT_EQ(model<Market>().getMarketInfo(3)->num, 0);
}

TEST_F(MarketTest, AHeroOfTheMagicStallJoinsAndAnUnlockedSlotStays) {
  play("newcomer, given level 30, given has crystal 5000, given items 50092011 10");
  play("home shop, \"Magic stall\"");
  const MagicShop& magic = model<MagicShop>();
  const int hero = magic.getItemID(3);
  play("shop/list[3], @OK, shop/list[4], @OK");
  EXPECT_TRUE(selfPlayer().getHeroByTableID(hero));
  EXPECT_EQ(magic.getItemIcon(3), "");
  play("refresh_button, @OK");
  EXPECT_EQ(magic.items.size(), 4u);
  EXPECT_NE(magic.getItemID(3), hero);
}

TEST_F(MarketTest, ASkinIsBoughtOnceWithEitherMoney) {
  walkTo("skin_shop_detail_window");
  const int64_t tickets = selfPlayer().skinCoin;
  play("buy_2, @OK");
  EXPECT_EQ(selfPlayer().skinCoin, tickets - 60);
  EXPECT_FALSE(isShown("buy_1"));
}

}  // namespace
}  // namespace vyn
