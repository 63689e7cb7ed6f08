#include "game/ui/dialogs/purchase.h"

#include "tests/fixtures/played_game.h"

namespace vyn {
namespace {

class PurchaseTest : public PlayedGame {
 protected:
  PurchaseTest() {
    world.player.set("crystal", 100);
    logIn();
  }
  void pay(const CrystalPrice& price) {
    payCrystals(*owner, price, [this] { ++bought; });
    passTime(0.5);
  }
  int bought = 0;
};

TEST_F(PurchaseTest, AsksThenCompares) {
  pay({.price = 100, .question = "Really?"});
  EXPECT_EQ(bought, 0);
  tap("common_alert/right");
  EXPECT_EQ(bought, 1);
  pay({.price = 101, .question = "Really?"});
  tap("common_alert/right");
  EXPECT_TRUE(isOpen("common_alert"));  // offers more crystals
  EXPECT_EQ(bought, 1);
}

TEST_F(PurchaseTest, NeedNotAskWhoCannotPay) {
  pay({.price = 101, .question = "Really?", .comparesFirst = true});
  EXPECT_EQ(text("common_alert/text").find("Really?"), std::string::npos);
}

TEST_F(PurchaseTest, BuysNothingForAWindowThatHasGone) {
  pay({.price = 100, .question = "Really?"});
  owner = make<Object>();
  tap("common_alert/right");
  EXPECT_EQ(bought, 0);
}

}  // namespace
}  // namespace vyn
