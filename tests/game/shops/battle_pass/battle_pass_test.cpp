#include "game/shops/battle_pass/battle_pass.h"
#include "base/names/constants.h"

#include "base/widgets/cell_list.h"
#include "game/shops/battle_pass/battle_pass_tables.h"
#include "game/state/player/self_player.h"
#include "names/mid.h"
#include "tests/fixtures/veteran_test.h"

namespace vyn {
namespace {

class SeasonPass : public VeteranTest {
 protected:
  static BattlePass& pass() { return model<BattlePass>(); }
  void TearDown() override {
    EXPECT_EQ(pass().getLevel() * 100 + pass().getPoint(),
              player()["battle_pass"]["base"]["point"].toInt());
    VeteranTest::TearDown();
  }
};

TEST_F(SeasonPass, LevelsCostWhatTheOffersSay) {
  walkTo("battle_pass_buy_point");
  const int64_t crystals = selfPlayer().crystal;
  play("battle_pass_buy_point/btn_add, btn_buy_1, @OK, btn_buy_2, @OK");
  play("btn_buy_3, @OK, btn_buy_3, @OK, btn_buy_3");
  EXPECT_EQ(crystals - selfPlayer().crystal, 2 * 60 + 500 + 2 * 200);
  EXPECT_EQ(pass().getLevel(), 6 + 2 + 10 + 2 * 5);
  EXPECT_EQ(asked(mid::BATTLE_PASS_BUY_LIMIT_PURCHASE).size(), 2);
}

TEST_F(SeasonPass, TheDeluxeEditionOpensTheLevelsThatWereClaimedAlready) {
  walkTo("battle_pass_get_reward");
  EXPECT_FALSE(pass().isRedMarkShow());
  EXPECT_EQ(pass().getSeniorLevel(), 0);
  play("btn_ok, btn_level_up, btn_buy_2, @OK, wait 3");
  ASSERT_TRUE(pass().isBuySenior());
  EXPECT_TRUE(pass().isRedMarkShow());
  walkTo("battle_pass_main");
  play("list[1]/senior_btn");
  std::set<int> kinds;
  for (int level = 1; level <= 15; ++level) {
    kinds.insert(tables::battlePassReward->getItem(level, true).id);
    if (level > 6) kinds.insert(tables::battlePassReward->getItem(level, false).id);
  }
  kinds.erase(0);
  const Ref<CellList> gains = node("battle_pass_get_reward/list").as<CellList>();
  EXPECT_EQ(gains->content().children().size(), kinds.size());  // each once
  EXPECT_EQ(pass().getNormalLevel(), 15);
  EXPECT_EQ(pass().getSeniorLevel(), 15);
}

TEST_F(SeasonPass, TheDeluxeEditionIsSoldWhileItBringsLevels) {
  walkTo("battle_pass_buy_senior");
  EXPECT_NE(text("pos_desc_2").find("9 more levels"), std::string::npos);
  walkTo("battle_pass_buy_point");
  play("btn_buy_2, @OK");
  walkTo("battle_pass_buy_senior");
  EXPECT_FALSE(isShown("btn_buy_2"));
  const std::string deluxe = std::to_string(tables::passSeason->deluxeCharge);
  play("prepare purchase " + deluxe + " 1999, wait 3");  // paid for before, and brings crystals
  EXPECT_FALSE(pass().isBuySenior());
  play("@OK, btn_buy_1, @OK, wait 3");
  EXPECT_TRUE(pass().isBuySenior());
}

TEST_F(SeasonPass, AMissionThatIsFinishedWhileItIsShownPays) {
  walkTo("battle_pass_main");
  play("btn_add, prepare deed bought 5, missions[1]/claim");
  EXPECT_EQ(pass().getLevel(), 7);
  EXPECT_TRUE(pass().getTaskDatas().at(0).back().is_award);
}

TEST_F(SeasonPass, MarksLeadToAnOlderWeeksFinishedMission) {
  logIn();
  sleep(8 * OneDaySec);
  player().edit("battle_pass").edit("missions").edit(0).set("count", 1'000);
  walkTo("battle_pass_main");
  EXPECT_TRUE(node("btn_add")->find("red_point"));
  play("btn_add, wait 1");
  EXPECT_FALSE(node("weeks/Week 2")->find("red_point"));
  EXPECT_TRUE(node("weeks/Week 1")->find("red_point"));
  play("missions[1]/claim, wait 1");
  EXPECT_FALSE(node("weeks/Week 1")->find("red_point"));
}

TEST_F(SeasonPass, ANewSeasonShowsInTheOpenWindow) {
  logIn();
  sleep(tables::passSeason->at(world().now()).end - world().now() - 30);
  walkTo("battle_pass_main");
  const std::string season = text("txt_time");
  EXPECT_NE(text("txt_lv"), "0");
  play("wait 40");
  EXPECT_EQ(text("txt_lv"), "0");
  EXPECT_NE(text("txt_time"), season);
}

TEST_F(SeasonPass, AboveTheTopLevelItsRewardRecurs) {
  logIn();
  const BattlePassRewardTable& rewards = *tables::battlePassReward;
  EXPECT_EQ(rewards.advGiftId(80), rewards.advGiftId(50));
  EXPECT_EQ(rewards.getItem(79).id, 0);
}

}  // namespace
}  // namespace vyn
