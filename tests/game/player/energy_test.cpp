#include "game/player/energy.h"

#include "tests/support/played_game.h"

namespace vyn {
namespace {

class EnergyTest : public PlayedGame {
 protected:
  void begin(int64_t crystals, int64_t energy, int bought) {
    logIn();  // begins the day
    world.player.set("crystal", crystals);
    world.player.set("energy", energy);
    world.player.set("buy_energy_times", bought);
    logIn();
    offerEnergy(*owner);
    passTime(0.5);
  }
  void agree() { tap("common_alert/right"); }
};

TEST_F(EnergyTest, IsBoughtForWhatTheOfferSays) {
  begin(80, 10, 0);
  EXPECT_NE(text("common_alert/text").find("50 crystals for 120 energy?"), std::string::npos);
  agree();
  EXPECT_EQ(selfPlayer().getEnergy(), 130);
  EXPECT_EQ(selfPlayer().crystal, 30);
  EXPECT_EQ(selfPlayer().buyEnergyTimes, 1);
}

TEST_F(EnergyTest, TellsWhoIsShortOfCrystals) {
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

TEST_F(EnergyTest, TellsWhenTheDaysPurchasesAreDone) {
  begin(8000, 2000, 99);
  agree();
  EXPECT_NE(text("common_alert/text").find("99 times today"), std::string::npos);
}

}  // namespace
}  // namespace vyn
