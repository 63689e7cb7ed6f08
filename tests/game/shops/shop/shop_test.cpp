#include "game/shops/shop/shop.h"

#include "base/tables/refresh_cost.h"
#include "base/tables/shop.h"
#include "game/state/backpack/item_count.h"
#include "game/state/player/self_player.h"
#include "names/ShopType.h"
#include "tests/fixtures/game_test.h"
#include "tests/fixtures/veteran_test.h"

namespace vyn {
namespace {

class ShopTest : public VeteranTest {
 protected:
  static int64_t held(int item) { return itemCount(item); }
};

TEST_F(ShopTest, TheDetailWindowStaysOpenWhenTheLoginIsReloaded) {
  walkTo("shop_detail_window");
  backend().markOutOfDate();
  play("wait 2");
  EXPECT_TRUE(isOpen("shop_detail_window"));
  play("shop_detail_window/ok, wait 1");
  EXPECT_EQ(model<Shop>().item(ShopType::NORMAL, 1)->buy_times, 1);
}

TEST_F(ShopTest, SeveralAreBoughtForWhatIsShownUntilTheSlotIsEmpty) {
  walkTo("shop_detail_window");
  const int64_t gold = selfPlayer().mana, cocoa = held(50001001);
  const int64_t price = model<Shop>().item(ShopType::NORMAL, 1)->sell_price;
  play("max, shop_detail_window/ok");
  EXPECT_EQ(selfPlayer().mana, gold - 3 * price);
  EXPECT_EQ(held(50001001), cocoa + 30);
  play("shop/list[1]");
  EXPECT_FALSE(isOpen("shop_detail_window"));

  play("buy_all, @OK");
  for (int slot : {2, 3, 4}) EXPECT_EQ(model<Shop>().item(ShopType::NORMAL, slot)->isbuy, 1);
  EXPECT_FALSE(isShown("buy_all"));
}

TEST_F(ShopTest, EveryOpenShopSellsAllItsGoodsAndNewOnes) {
  walkTo("shop");
  Shop& shop = model<Shop>();
  for (int type : tables::shop->ids()) {
    shop.loadShopInfo({{"shop_type", type}});
    play("wait 0.2");
    if (!shop.isOpen(type)) continue;
    for (const ShopItemRecord& goods : std::vector(shop.items(type))) {
      if (tables::shopMoney->field(goods.sell_type).empty()) continue;
      shop.buy({{"shop_type", type}, {"index", goods.index}, {"num", 1}});
      play("wait 0.2");
      EXPECT_EQ(shop.item(type, goods.index)->buy_times, 1) << type << " slot " << goods.index;
    }
    if (!tables::refreshCost->shopRefreshCost(1, type)) continue;
    shop.refreshShop({{"shop_type", type}});
    play("wait 0.2");
    EXPECT_EQ(shop.refreshTimes(type), 1) << type;
    EXPECT_EQ(shop.item(type, 1)->buy_times, 0) << type;
  }
}

TEST_F(ShopTest, StarCoinsStandInForPiecesOnlyWhenTheyCoverTheWholePrice) {
  constexpr int starCoin = 50094001, pieces = 50020004;
  play("given items 50094001 50, given items 50020004 100");
  walkTo("shop.stars");
  play("shop/list[2], shop_detail_window/ok");
  EXPECT_EQ(held(starCoin), 30);
  play("shop/list[2], max, shop_detail_window/ok");
  EXPECT_EQ(held(starCoin), 30);
  EXPECT_EQ(held(pieces), 60);
  play("shop/list[1], shop_detail_window/ok, wait 3");
  EXPECT_EQ(held(starCoin), 0);
}

TEST_F(ShopTest, NewGoodsAppearAutomaticallyAndTheirPriceIsResetEachDay) {
  walkTo("shop");
  play("refresh_button, @OK, refresh_button, @OK");
  EXPECT_EQ(text("cost_txt"), "100");
  play("shop/list[2], shop_detail_window/ok, shop/list[3], sleep 1d, wait 3");
  EXPECT_FALSE(isOpen("shop_detail_window"));
  EXPECT_EQ(model<Shop>().item(ShopType::NORMAL, 2)->isbuy, 0);
  EXPECT_EQ(text("cost_txt"), "50");
}

TEST_F(ShopTest, NewGoodsAreRequestedOnce) {
  play("at 11:59, home shop, wait 65");
  EXPECT_EQ(asked(mid::LOAD_SHOP).size(), 2u);
}

TEST_F(ShopTest, ATradersTimeIsShownEvenAfterGoodsRenewElsewhere) {
  player().set("vip", 0);
  play(R"(at 11:59, home shop, "Gnome trader", wait 65, shop/list[1], shop_detail_window/ok)");
  EXPECT_TRUE(text("txt_time").starts_with("Leaves in 58:")) << text("txt_time");
}

TEST_F(ShopTest, AWanderingTraderStaysForAnHour) {
  player().set("vip", 0);
  walkTo("shop");
  play("\"Gnome trader\"");
  EXPECT_TRUE(model<Shop>().isCountDown(ShopType::GNOME));
  play("refresh_button");
  EXPECT_TRUE(isOpen("common_alert"));
  play("sleep 61m, wait 3");
  EXPECT_FALSE(isOpen("common_alert"));  // a yes would pay for the general store's goods
  EXPECT_FALSE(node("\"Gnome trader\""));
  play("sleep 1d");
  walkTo("shop");
  EXPECT_TRUE(node("\"Gnome trader\""));
}

TEST_F(ShopTest, AChaptersShopIsForThoseWhoJoinedBeforeItBegan) {
  player().set("guild_join_time", player()["guild_campaign"]["chapters"]["1"]["start_time"]);
  walkTo("guild_shop");
  EXPECT_EQ(model<Shop>().getGuildOpenList(), std::vector({102}));
}

using ShopReplies = GameTest;

TEST_F(ShopReplies, MayNumberTheSlotsWithStrings) {
  const Value type{{"shop_type", ShopType::NORMAL}};
  const auto slot = [](int index) -> Value {
    return {{"index", index}, {"item_id", 50001001}, {"item_num", 1}, {"sell_type", 1}};
  };
  server.on(mid::LOAD_SHOP, Value(type).set("items", Value::list({slot(1), slot(2)})));
  server.on(mid::BUY_SHOP_MULTI, Value(type)
                                     .set("list", Value::list({"1", "2"}))
                                     .set("isbuy", Value::list({"0", "1"}))
                                     .set("buy_times", Value::list({"0", "1"})));
  Shop& shop = model<Shop>();
  shop.loadShopInfo(type);
  server.answer();
  shop.buyMulti(Value(type).set("list", Value::list({1, 2})));
  server.answer();
  EXPECT_EQ(shop.item(ShopType::NORMAL, 1)->isbuy, 0);
  EXPECT_EQ(shop.item(ShopType::NORMAL, 2)->isbuy, 1);
}

}  // namespace
}  // namespace vyn
