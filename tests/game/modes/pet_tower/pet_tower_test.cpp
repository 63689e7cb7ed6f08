#include "game/modes/pet_tower/pet_campaign.h"
#include "tests/support/veteran_test.h"

namespace vyn {
namespace {

struct PetTowerTest : VeteranTest {
  static PetCampaign& tower() { return model<PetCampaign>(); }
  void fight() { play("fight, list_layer[1], button_battle, fight_out win"); }
  void comeBack() { play("until battle_win, wait 3, btn_return, until pet_campaign"); }
};

TEST_F(PetTowerTest, AWonFloorLeadsToTheNext) {
  walkTo("pet_campaign");
  fight();
  comeBack();
  EXPECT_EQ(tower().now_floor, 6);
}

TEST_F(PetTowerTest, ASweepGoesOnWhileThePlayerIsAwayAndEndsInARedMark) {
  walkTo("pet_campaign");
  play("buy, sweep");
  EXPECT_FALSE(tower().has_red);
  play("sleep 9m");
  restart();
  play("wait 2");
  EXPECT_TRUE(tower().has_red);
  walkTo("pet_campaign");
  play("sweep, until alert_award");
  EXPECT_EQ(tower().now_floor, 9);
  EXPECT_FALSE(tower().has_red);
}

TEST_F(PetTowerTest, TheTopFloorOpensTheSuperFloors) {
  play("given tower_floor 19, home pet_campaign");
  fight();
  play("until alert_award, wait 2, shut alert_award");
  comeBack();
  EXPECT_EQ(tower().now_floor, 20);
  EXPECT_EQ(tower().real_now_floor, 21);
  play("more, fight, button_battle, fight_out win");
  comeBack();
  play("rungs[1], sweep, until alert_award");
  EXPECT_EQ(tower().now_floor, 2);
  EXPECT_EQ(tower().superSweepInfo["left_times"].toInt(), 2);
}

}  // namespace
}  // namespace vyn
