#include "game/shops/market/market.h"

#include "base/phone/store.h"
#include "base/tables/hero.h"
#include "game/shops/market/magic_shop.h"
#include "game/shops/recharge/charges.h"
#include "game/state/backpack/item_count.h"
#include "game/state/player/self_player.h"
#include "names/ItemType.h"
#include "tests/fixtures/veteran_test.h"

namespace vyn {
namespace {

class MarketTest : public VeteranTest {
 protected:
  // Taps the only slot of a magic stall of which the server tells no more than `stock`.
  void tapMagicSlot(Value stock) {
    play("given level 40");
    const Value slot{{"table_id", 1}, {"item_type", ItemType::SCROLL}, {"item", {{"table_id", 6}}}};
    answer(mid::LOAD_MAGIC_SHOP, stock.set("items", Value::list({slot})));
    play("home shop, type_scroll[7], shop/list[1]");
  }
};

TEST_F(MarketTest, DailyPurchasesAreResetWhileTheMarketIsOpen) {
  walkTo("shop.market");
  play("shop/list[3], shop_detail_window/ok");
  EXPECT_EQ(model<Market>().getMarketInfo(3)->num, 1);
  play("type_scroll[1], type_scroll[6]");
  EXPECT_EQ(asked(mid::LOAD_MARKET).size(), 1u);
  play("sleep 1d, wait 3");
  EXPECT_EQ(model<Market>().getMarketInfo(3)->num, 0);
  EXPECT_EQ(text("txt_time"), "");
}

TEST_F(MarketTest, AHeroOfTheMagicStallJoinsAndAnUnlockedSlotStays) {
  play("newcomer, given level 30, given has crystal 5000, given items 50094001 60");
  play("home shop, type_scroll[7]");
  const MagicShop& magic = model<MagicShop>();
  const int hero = magic.getItemID(3);
  play("shop/list[3], @OK, wait 1");
  EXPECT_TRUE(isOpen("summon_hero"));
  play("see_awards, shop/list[4], @OK");
  EXPECT_TRUE(selfPlayer().getHeroByTableID(hero));
  EXPECT_EQ(magic.getItemIcon(3), "");
  play("refresh_button, @OK");
  EXPECT_EQ(magic.items.size(), 4u);
  EXPECT_NE(magic.getItemID(3), hero);
}

TEST_F(MarketTest, AHeroWhoCameFromElsewhereIsSoldOutAtTheMagicStall) {
  play("newcomer, given level 30, home shop, type_scroll[7]");
  const int hero = model<MagicShop>().getItemID(3);
  play("go_home, prepare hero " + std::to_string(hero) + " 3");
  restart();
  play("home shop, type_scroll[7]");
  EXPECT_EQ(model<MagicShop>().getItemID(3), hero);
  EXPECT_TRUE(isShown("shop/list[3]/sold_out"));
}

TEST_F(MarketTest, AMagicSlotWithoutAPriceIsOfferedWithoutOne) {
  tapMagicSlot({{"left_time", 600}});
  EXPECT_EQ(text("common_alert/text"), "        Do you agree?");
}

TEST_F(MarketTest, AQuestionAboutAMagicSlotClosesWhenTheSlotIsRestocked) {
  tapMagicSlot({{"left_time", 600}});
  play("wait 1");
  EXPECT_TRUE(isOpen("common_alert"));
  play("sleep 11m, wait 1");
  EXPECT_FALSE(isOpen("common_alert"));
  EXPECT_TRUE(isOpen("shop"));
}

TEST_F(MarketTest, MagicSlotsAreForSaleWhenTheServerDoesntSayHowLong) {
  tapMagicSlot(Value::record());
  play("wait 3");
  EXPECT_TRUE(isOpen("common_alert"));
  EXPECT_EQ(asked(mid::LOAD_MAGIC_SHOP).size(), 1u);
}

TEST_F(MarketTest, AnOldScrollBringsPiecesIfThePlayerHasTheHeroes) {
  play("given hero 10001004 3, home shop, type_scroll[7]");
  const MagicShop& magic = model<MagicShop>();
  const int hero = magic.items.at(1)["item"]["hero_id"].toInt();
  const int64_t held = itemCount(tables::hero->stoneID(hero));
  play("shop/list[1], @OK");
  EXPECT_EQ(itemCount(tables::hero->stoneID(hero)), held + 5);
}

TEST_F(MarketTest, AllGoodsAreCheapWhileTheConjurerIsHere) {
  play("newcomer, given level 40, given event 1344, home shop, type_scroll[7]");
  EXPECT_EQ(model<MagicShop>().items.size(), 3u);
  for (const auto& [pos, slot] : model<MagicShop>().items) EXPECT_EQ(slot["discount"].toInt(), 30);
}

TEST_F(MarketTest, ASkinIsBoughtOnceWithEitherMoney) {
  play("given event 1360 8");
  walkTo("skin_shop_detail_window");
  const int64_t tickets = selfPlayer().skinCoin;
  play("buy_2, @OK");
  EXPECT_EQ(selfPlayer().skinCoin, tickets - 60);
  EXPECT_FALSE(isShown("buy_1"));
}

TEST_F(MarketTest, SkinsCostLessInTheWardrobeWeek) {
  play("given event 1360 8");
  walkTo("shop.wardrobe");
  play("sleep 8d, wait 3");
  EXPECT_TRUE(isShown("shop/list[1]/sale"));
  play("shop/list[1]");
  EXPECT_EQ(text("sale"), "Wardrobe week");
  const int64_t crystals = selfPlayer().crystal;
  play("buy_1, @OK");
  EXPECT_EQ(selfPlayer().crystal, crystals - 1200);
}

TEST_F(MarketTest, ASkinIsBoughtForRealMoneyAtTheDaysPrice) {
  constexpr int winterMirelle = 50031003, atSalePrice = 80250002;
  play("given event 1360 8");
  walkTo("shop.wardrobe");
  play("sleep 8d, wait 3, shop/list[3]");
  EXPECT_EQ(text("buy_1"), storePrice(6.99));
  play("buy_1, common_alert/right, wait 1, see_awards");
  EXPECT_EQ(asked(buyWithPlayMoney).at(0)["charge_id"].toInt(), atSalePrice);
  EXPECT_TRUE(selfPlayer().hasSkin(winterMirelle));
  EXPECT_TRUE(isShown("skin_shop_detail_window/owned"));
  EXPECT_TRUE(isShown("shop/list[3]/sold_out"));
  play(R"(skin_shop_detail_window/close, "Tailor", wait 1)");
  EXPECT_TRUE(isShown("shop/list[2]/sold_out")) << "the tailor has it, too";
}

TEST_F(MarketTest, AListedOfferBringsItsGiftAndCrystals) {
  logIn();
  const int64_t crystals = selfPlayer().crystal, charge = selfPlayer().charge;
  storeBuy({80238101, "lanternreach.bundle", "4.99", "Lantern bundle"}, {});
  play("wait 1, common_alert/right, wait 1");
  EXPECT_TRUE(isOpen("alert_award"));
  EXPECT_GE(selfPlayer().crystal, crystals + 300);
  EXPECT_EQ(selfPlayer().charge, charge + 300);
}

TEST_F(MarketTest, ABoughtItemIsSoldOutEvenIfTheReplyWasLost) {
  walkTo("shop.magic");
  play(
      "lose_reply SHOP_MAGIC_BUY, shop/list[1], @OK, until common_alert, common_alert/left, wait "
      "1");
  EXPECT_TRUE(isShown("shop/list[1]/sold_out"));
}

}  // namespace
}  // namespace vyn
