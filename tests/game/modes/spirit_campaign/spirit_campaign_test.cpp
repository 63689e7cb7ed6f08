#include "game/state/player/self_player.h"
#include "tests/fixtures/veteran_test.h"

namespace vyn {
namespace {

struct SpiritCampaignTest : VeteranTest {};

TEST_F(SpiritCampaignTest, AWonStageCostsSpiritEnergyAndOpensTheNext) {
  walkTo("hunqi_campaign");
  const int64_t energy = selfPlayer().getSpiritEnergy();
  play("fight, list_layer[1], button_battle, fight_out win, until battle_win, wait 3, btn_return");
  play("until hunqi_campaign");
  EXPECT_EQ(selfPlayer().getSpiritEnergy(), energy - 10);
  play("rungs[4], fight, until battle_select_team");
}

TEST_F(SpiritCampaignTest, AStageThatIsFoughtAgainStaysChosen) {
  walkTo("hunqi_campaign");
  play("rungs[1], fight, list_layer[1], button_battle, fight_out win, until battle_win, wait 3");
  play("btn_return, until hunqi_campaign");
  EXPECT_EQ(text("hunqi_campaign/stage_name"), "The Whispering Well");
  play("hold rewards/reward_1, until new_item_tips");
  EXPECT_NE(text("new_item_tips/num"), "Owned: 0");
}

}  // namespace
}  // namespace vyn
