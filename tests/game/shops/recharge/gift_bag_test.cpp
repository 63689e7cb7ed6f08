#include "game/shops/recharge/charges.h"
#include "game/shops/recharge/vip_gift_data.h"
#include "game/state/player/self_player.h"
#include "tests/fixtures/veteran_test.h"

namespace vyn {
namespace {

using GiftBagTest = VeteranTest;

TEST_F(GiftBagTest, TheDailyBagIsSoldOnceADay) {
  walkTo("vip_recharge");
  EXPECT_TRUE(isShown("new_bags"));
  const int64_t crystals = selfPlayer().crystal, energy = selfPlayer().energy;
  play("@RECHARGE_BAGS, \"Daily basket\", buy_btn, @OK, wait 2");
  EXPECT_EQ(selfPlayer().crystal, crystals + 60);
  EXPECT_EQ(selfPlayer().energy, energy + 60);
  walkTo("vip_recharge.bags");
  EXPECT_FALSE(isShown("\"Daily basket\""));
  play("sleep 1d, wait 2");
  EXPECT_TRUE(isShown("\"Daily basket\""));
  restart();
  walkTo("vip_recharge");
  EXPECT_FALSE(isShown("new_bags"));
}

TEST_F(GiftBagTest, SeenOffersAreStoredEvenIfAReplyLacksAList) {
  play("wait 0.1");
  VipGiftData& seen = db::record<VipGiftData>();
  const Value reply{{"charges", Value::list({{{"charge_id", 7}}, {{"charge_id", 12}}})}};
  for (int time = 0; time < 2; ++time) seen.updateVipGiftData(reply);
  EXPECT_EQ(seen.getVipGiftData()["charges"], Value("7|12|"));
  EXPECT_FALSE(seen.isUpdated(reply));
  EXPECT_FALSE(seen.isUpdated(seen.getVipGiftData()));
  EXPECT_TRUE(seen.isUpdated({{"charges", "12|7|"}}));
}

TEST(StorePrices, ADiscountIsExactToTheCent) {
  EXPECT_EQ(percentOff(8, 10), 20);
  EXPECT_EQ(percentOff(4.99, 9.99), 50);
  EXPECT_EQ(percentOff(5, 0), 0);
}

}  // namespace
}  // namespace vyn
