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

}  // namespace
}  // namespace vyn
