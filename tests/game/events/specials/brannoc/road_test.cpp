#include "base/tables/misc.h"
#include "game/battle/rules/battle.h"
#include "game/battle/rules/stars.h"
#include "game/events/specials/brannoc/brannoc_festival.h"
#include "game/events/specials/brannoc/stalls.h"
#include "game/state/player/self_player.h"
#include "names/CampaignType.h"
#include "server/answers/events/specials/brannoc/fair.h"
#include "tests/support/veteran_test.h"

namespace vyn {
namespace {

class FairRoadTest : public VeteranTest {
 protected:
  const Value& details() { return player()["activities"]["1343"]["details"]; }
  int stop() { return details()["campaign_id"].toInt(); }
  static BrannocFestival& fair() { return model<BrannocFestival>(); }
};

// Of any five who offer to come along.
TEST_F(FairRoadTest, MostTeamsGetThrough) {
  constexpr int games = 40;
  const std::map<int, int> least{{385001, 30}, {385002, 24}, {385003, 30}, {385004, 18}};
  for (const auto& [battle, wins] : least) {
    int won = 0;
    for (uint64_t seed = 1; seed <= games; ++seed) {
      engine::Dice dice;
      dice.setSeed(seed);
      std::vector<int> team = server::drawFairGroup(dice);
      team.resize(festivalTeamSize);
      BattleSetup setup =
          server::setupOf(CampaignType::BRANNOC_FESTIVAL, server::fairTeam(team), battle);
      setup.seed = static_cast<uint32_t>(seed);
      won += getBattleStar(playHidden(std::move(setup))) > 0;
    }
    EXPECT_GE(won, wins) << battle;
    EXPECT_LT(won, games) << battle;
  }
}

TEST_F(FairRoadTest, AWonFightEndsItsStoryAndTheWagonGoesOn) {
  play("given fair_event 11, activity_page 1343, brannoc_main");
  const int64_t coins = selfPlayer().brannocCoin;
  const int at = stop();
  const Value claimed{{"campaign_id", at}, {"event_id", 11}, {"is_succ", 1}};
  EXPECT_NE(refusalOf(mid::BRANNOC_GO_FORWARD, claimed), 0) << "without a report";
  play("btn_go, brannoc_story/touch, brannoc_story/touch, fight_out, until battle_win, wait 3");
  play("btn_return, until brannoc_story, touch, see_awards, wait 1");
  EXPECT_EQ(stop(), at + 1);
  EXPECT_EQ(selfPlayer().brannocCoin, coins + 24);
  EXPECT_EQ(fair().walk(), details()["walk"].toInt());
}

}  // namespace
}  // namespace vyn
