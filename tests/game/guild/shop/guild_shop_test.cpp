#include "game/shops/shop/shop.h"
#include "tests/fixtures/veteran_test.h"

namespace vyn {
namespace {

using GuildShopTest = VeteranTest;

TEST_F(GuildShopTest, NewGoodsCostTeamCoinsInTheChosenShop) {
  constexpr int cost = 20;
  for (int coins : {cost - 1, cost}) {
    resetAll();
    player().set("team_dungeon_coin", coins);
    walkTo("team");
    play("guild_shop, change_button, shops[2], wait 1, refresh_button, right, wait 1");
    EXPECT_EQ(asked(mid::LOAD_SHOP).front()["shop_type"], 101);
    EXPECT_EQ(text("txt_time"), "New goods come each day.");
    EXPECT_EQ(asked(mid::REFRESH_SHOP).size(), coins == cost);
  }
  EXPECT_EQ(model<Shop>().refreshTimes(102), 1);
  EXPECT_EQ(player()["team_dungeon_coin"], 0);
}

}  // namespace
}  // namespace vyn
