#include "game/shops/energy/energy.h"
#include "base/names/constants.h"

#include "engine/scene/input.h"
#include "game/state/backpack/item_count.h"
#include "tests/fixtures/played_game.h"

namespace vyn {
namespace {

class EnergyTest : public PlayedGame {
 protected:
  void begin(int64_t crystals, int64_t energy, int bought, int64_t bottles = 0) {
    logIn();  // begins the day
    world.player.set("items", Value::list());
    if (bottles > 0) server::grant(player(), {{bottle, bottles}});
    world.player.set("crystal", crystals);
    world.player.set("energy", energy);
    world.player.set("buy_energy_times", bought);
    logIn();
    offerEnergy(*owner);
    passTime(0.5);
  }
  void agree() { tap("common_alert/right"); }
  // Returns how many bottles are left.
  int64_t hold(double seconds) {
    const Point middle = node("buy_tili/icon")->worldBounds().middle();
    input().touchBegan(1, middle);
    passTime(seconds);
    input().touchEnded(1, middle);
    passTime(0.5);
    return itemCount(bottle);
  }
  static constexpr int bottle = 50099001;  // of 60 energy
};

TEST_F(EnergyTest, IsBoughtForWhatTheOfferSays) {
  begin(80, 10, 0);
  EXPECT_NE(text("common_alert/text").find("50 crystals for 120 energy?"), std::string::npos);
  agree();
  EXPECT_EQ(selfPlayer().getEnergy(), 130);
  EXPECT_EQ(selfPlayer().crystal, 30);
  EXPECT_EQ(selfPlayer().buyEnergyTimes, 1);
}

TEST_F(EnergyTest, TellsAPlayerWithTooFewCrystals) {
  begin(49, 10, 0);
  agree();
  EXPECT_NE(text("common_alert/text").find("more crystals"), std::string::npos);
  EXPECT_EQ(selfPlayer().getEnergy(), 10);
}

TEST_F(EnergyTest, AFullBarNeedsNoOffer) {
  begin(80, 2000, 0);
  EXPECT_TRUE(isOpen("toast"));
  EXPECT_FALSE(isOpen("common_alert"));
}

TEST_F(EnergyTest, APrivilegeCardAllowsMorePurchases) {
  begin(8000, 10, 3);
  agree();
  EXPECT_EQ(selfPlayer().buyEnergyTimes, 3);  // the day's are done
  tap("common_alert/left");
  const auto inFiveDays = static_cast<int64_t>(clock().wall()) + 5 * OneDaySec;
  world.player.set("privilege_month_card_end", inFiveDays);
  begin(8000, 10, 3);
  agree();
  EXPECT_EQ(selfPlayer().buyEnergyTimes, 4);
}

TEST_F(EnergyTest, SaysWhenNoMoreCanBeBoughtToday) {
  begin(8000, 2000, 99);
  agree();
  EXPECT_NE(text("common_alert/text").find("99 times today"), std::string::npos);
}

TEST_F(EnergyTest, NoOfferIsForNothing) {
  begin(8000, 10, 99);
  EXPECT_NE(text("common_alert/text").find("500 crystals"), std::string::npos);
}

TEST_F(EnergyTest, CanBeDrunkFromBottles) {
  begin(80, 10, 0, 20);
  EXPECT_EQ(hold(0), 19);
  EXPECT_EQ(selfPlayer().getEnergy(), 70);
  EXPECT_EQ(hold(1.05), 14);  // one each tenth of a second, after the first half
  EXPECT_EQ(text("buy_tili/count"), "x14");
  EXPECT_EQ(hold(5), 0);
  EXPECT_EQ(selfPlayer().getEnergy(), 10 + 20 * 60);
}

TEST_F(EnergyTest, DrinkingEndsAtTheLimit) {
  begin(80, 1999, 99, 20);
  EXPECT_EQ(hold(2), 19);
  EXPECT_EQ(hold(0), 19);
  EXPECT_TRUE(isOpen("toast"));
}

TEST_F(EnergyTest, CanBeBoughtBesideTheBottles) {
  begin(80, 10, 0, 20);
  EXPECT_NE(text("text_tips1").find("50 crystals for 120 energy?"), std::string::npos);
  tap("btn_buy");
  EXPECT_EQ(selfPlayer().getEnergy(), 130);
  EXPECT_FALSE(isOpen("buy_tili"));
}

TEST_F(EnergyTest, ComesBackBesideTheBottlesToo) {
  begin(80, 10, 0, 20);
  passTime(6 * 60);
  EXPECT_TRUE(text("buy_tili/held").starts_with("11/")) << text("buy_tili/held");
}

TEST_F(EnergyTest, NothingIsBoughtOnceBottlesHaveFilledTheEnergy) {
  begin(80, 1999, 0, 20);
  hold(0);
  tap("btn_buy");
  EXPECT_EQ(selfPlayer().crystal, 80);
  EXPECT_FALSE(isOpen("buy_tili"));
  EXPECT_TRUE(isOpen("toast"));
}

TEST_F(EnergyTest, BottlesOfSkillPointsAreSeparate) {
  begin(80, 10, 0, 5);
  tap("btn_cancel");
  openWindow("buy_tili", {{"buytype", 2}, {"callback", [] {}}});
  passTime(0.5);
  EXPECT_FALSE(node("buy_tili/icon"));
}

}  // namespace
}  // namespace vyn
