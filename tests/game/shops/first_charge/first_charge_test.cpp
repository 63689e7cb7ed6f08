#include "base/windows/features.h"
#include "game/activities/centre/activity_list.h"
#include "tests/fixtures/veteran_test.h"
#include "tests/game/activities/centre/activity_test.h"

namespace vyn {
namespace {

using FirstChargeTest = VeteranTest;

TEST_F(FirstChargeTest, APurchaseTurnsTheOpenOfferIntoAClaim) {
  player().set("charge", 0).set("vip", 0);
  walkTo("first_charge_new");
  EXPECT_EQ(text("btn_charge"), "Buy crystals");
  play("btn_charge, offers[1], @OK, wait 3, @OK, see_awards, vip_recharge/close");
  EXPECT_EQ(text("first_charge_new/btn_charge"), "Claim");
}

TEST_F(FirstChargeTest, ARefusedClaimCanBeMadeAgainAndTheLastOneEndsTheOffers) {
  walkTo("firststore_confirm");
  play("sure_btn, see_awards");
  EXPECT_EQ(asked(mid::GET_ACTIVITY_REWARD).back()["award_id"], Value(2));
  EXPECT_TRUE(isShown("zhilong_container"));
  play("refuse GET_ACTIVITY_REWARD, charge_btn, wait 3");
  EXPECT_EQ(text("charge_btn"), "Claim");
  play("charge_btn, wait 2");
  EXPECT_EQ(text("firststore_new/charge_btn"), "Claimed");
  EXPECT_EQ(activityList().isFirstChargeShow(), 0);
}

TEST_F(ActivityTest, AFirstPurchaseIsOfferedAlsoWhenTheServerWritesNumbersAsTexts) {
  run({timed(Activities::FirstRechargeNew, {{"is_awarded", "0"}, {"can_award", "0"}})});
  openFeature("first_charge");
  passTime(0.5);
  EXPECT_TRUE(isOpen("first_charge_new"));
}

}  // namespace
}  // namespace vyn
