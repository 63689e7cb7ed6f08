#include "base/windows/loading_proxy.h"
#include "game/modes/pet_tower/pet_campaign.h"
#include "game/modes/pet_tower/pet_campaign_table.h"
#include "game/state/player/self_player.h"
#include "names/CampaignType.h"
#include "names/PetCampaignFloorType.h"
#include "tests/fixtures/veteran_test.h"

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
  play("buy, @OK, sweep");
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
  play("rungs[5], sweep, until alert_award");
  EXPECT_EQ(tower().now_floor, 2);
  EXPECT_EQ(tower().superSweepInfo["left_times"].toInt(), 2);
}

TEST_F(PetTowerTest, ALostSuperFloorIsOfferedAgain) {
  play("given tower_floor 20, home pet_campaign, more");
  fight();
  comeBack();
  play("rungs[5], fight, button_battle, fight_out lose, until battle_lose, wait 3, btn_return");
  play("until pet_campaign, fight, button_battle, fight_out win");
  comeBack();
  EXPECT_EQ(asked(mid::PET_CAMPAIGN_BATTLE_RESULT).back()["floor"].toInt(), 1);
}

TEST_F(PetTowerTest, TheGuideToADefeatIsSeenOnceAndLeavesTheAdviceInReach) {
  play("given has pets [], given has guide_id 2000, home pet_campaign");
  fight();
  comeBack();
  for (bool isGuided : {true, false}) {
    play("fight, button_battle, fight_out lose, until battle_lose, wait 3");
    EXPECT_EQ(isOpen("guide"), isGuided);
    play("option1, wait 1");
    EXPECT_FALSE(isOpen("battle_lose"));
    play("home pet_campaign");
  }
}

TEST_F(PetTowerTest, ALoginThatIsLoadedAgainWinsNoSuperFloors) {
  play("given tower_floor 20, home pet_campaign, more");
  fight();
  comeBack();
  play("rungs[5], fight, button_battle, wait 1");
  backend().markOutOfDate();
  play("wait 1, fight_out lose, until battle_lose, wait 3, btn_return, until pet_campaign");
  EXPECT_EQ(tower().max_floor, 2);
}

TEST_F(PetTowerTest, AHiddenFightEndsInAWinOnlyWhenTheServerTakesIt) {
  walkTo("pet_campaign");
  constexpr int type = PetCampaignFloorType::NORMAL;
  const Value battle{{"campaignType", CampaignType::PET},
                     {"campaignID", tables::petCampaign->getCampaignId(type, 5)},
                     {"battleID", tables::petCampaign->getFightId(type, 5)},
                     {"herosA", Value::list({selfPlayer().getHeros()[0]})},
                     {"herosB", Value::list({Value::list({Hero::fromTable(80001001)})})}};
  wire().refuseOnce(mid::PET_CAMPAIGN_BATTLE_RESULT);
  LoadingProxy::get().openBattleLoading(battle);
  play("wait 8");
  EXPECT_FALSE(isOpen("battle_win"));
  LoadingProxy::get().openBattleLoading(battle);
  play("until battle_win, wait 3, btn_return, wait 1");
  EXPECT_EQ(tower().now_floor, 6);
}

}  // namespace
}  // namespace vyn
