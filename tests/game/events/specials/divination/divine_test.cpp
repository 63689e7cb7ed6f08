#include "tests/fixtures/veteran_test.h"

namespace vyn {
namespace {

TEST_F(VeteranTest, TheFortuneTellerTakesNothingYet) {
  walkTo("divine_main");
  EXPECT_EQ(text("coin_text"), "100,000");
  play("is_ten_btn");
  EXPECT_EQ(text("coin_text"), "1,000,000");
  play("is_ten_btn");
  EXPECT_EQ(text("coin_text"), "100,000");
  play("light, buy_10_btn, common_alert/left");
  EXPECT_TRUE(isOpen("divine_buy_light"));
  play("buy_1_btn, common_alert/right, wait 1");
  EXPECT_FALSE(isOpen("divine_buy_light"));
}

}  // namespace
}  // namespace vyn
