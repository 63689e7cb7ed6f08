#include "game/shops/golden_hand/golden_hand.h"

#include "base/text/text.h"
#include "names/mid.h"
#include "tests/fixtures/played_game.h"

namespace vyn {
namespace {

// At level 8 a first use costs 10 crystals and gives at least 1,800 gold.
class GoldenHandTest : public PlayedGame {
 protected:
  void begin(int64_t crystals, int used = 0, int level = 8) {
    logIn();  // begins the day
    world.player.set("lev", level);
    world.player.set("crystal", crystals);
    world.player.set("mana", 0);
    world.player.set("buy_mana_times", used);
    logIn();
    closeWindow("function_show", {.immediately = true});
    open("asset_wnd");
    tap("asset_wnd/coin");
  }
  int64_t uses() const { return std::ranges::count(server.mids(), mid::USE_GOLDEN_HAND); }
};

TEST_F(GoldenHandTest, GivesGoldForCrystals) {
  begin(100);
  EXPECT_EQ(text("can_use_times_txt"), "Left today: 5/5 uses");
  EXPECT_EQ(text("diamond_num_txt"), "10");
  EXPECT_EQ(text("least_coins_txt"), "1,800");
  tap("use_btn");
  EXPECT_EQ(selfPlayer().crystal, 90);
  EXPECT_GE(selfPlayer().mana, 1800);
  EXPECT_EQ(text("text_coin_gain_num"), num2ThousandsStr(selfPlayer().mana));
  EXPECT_EQ(text("can_use_times_txt"), "Left today: 4/5 uses");
  passTime(1);
  EXPECT_EQ(text("gold"), num2ThousandsStr(selfPlayer().mana));  // has run up
}

TEST_F(GoldenHandTest, LuckMultipliesTheGold) {
  begin(100);
  for (int crit : {1, 2}) {
    server.on(mid::USE_GOLDEN_HAND, {{"mana", 1800 * crit}, {"crit", crit}, {"cost", 10}});
    tap("use_btn");
    EXPECT_EQ(isShown("luck"), crit == 2);
  }
  EXPECT_EQ(text("luck"), "Lucky! x2");
}

TEST_F(GoldenHandTest, AbsurdNumbersDontBlockTheGame) {
  begin(100);
  server.on(mid::USE_GOLDEN_HAND, {{"mana", 1e30}, {"crit", 1e30}, {"buy_mana_times", -1e30}});
  tap("use_btn");
  EXPECT_LT(node("golden_hand/background")->children().size(), 100u);

  selfPlayer().onPlayerInfo(
      {{"player_id", selfPlayer().playerID}, {"max_lev", 1e30}, {"exp", 1e30}});
  EXPECT_EQ(selfPlayer().lev, 100);
}

TEST_F(GoldenHandTest, IsUsedSeveralTimesWhileThePriceStays) {
  begin(100);
  tap("ctn_use_btn");
  EXPECT_EQ(text("ctn_use_num_txt"), "Use up 3 of today's uses?");
  EXPECT_EQ(text("cost_total_txt"), "×30");
  EXPECT_EQ(text("gain_total_txt"), "×5,400");
  tap("ok_btn");
  passTime(3);
  EXPECT_EQ(uses(), 3);
  EXPECT_EQ(selfPlayer().crystal, 70);
  EXPECT_EQ(text("diamond_num_txt"), "20");
  tap("use_btn");
  EXPECT_EQ(uses(), 4);
}

TEST_F(GoldenHandTest, StopsWhenTheCrystalsAreSpentOrTheServerRefuses) {
  begin(20);
  tap("ctn_use_btn");
  tap("ok_btn");
  passTime(3);
  EXPECT_EQ(uses(), 2);
  EXPECT_NE(text("common_alert/text").find("more crystals"), std::string::npos);
  tap("common_alert/left");

  change([](Value& player) { player.set("crystal", 500); });
  server.on(mid::USE_GOLDEN_HAND, {{"error_code", server::notPossible}});
  tap("ctn_use_btn");
  tap("ok_btn");
  passTime(3);
  EXPECT_EQ(uses(), 3);
}

TEST_F(GoldenHandTest, TheTenfoldUseHasALimitOfItsOwn) {
  begin(1000, 5);
  EXPECT_FALSE(isShown("use_btn"));
  for (int used = 1; used <= 3; ++used) {
    tap("check_bao_btn");
    EXPECT_NE(text("common_alert/text").find("for 100 crystals?"), std::string::npos);
    tap("common_alert/right");
    EXPECT_EQ(selfPlayer().crystal, 1000 - 100 * used);
    EXPECT_GE(selfPlayer().mana, 10 * used * GoldenHand::minGold(8, 6));
  }
  EXPECT_EQ(selfPlayer().buyManaTimes, 5);
  closeWindow("golden_hand");
  passTime(0.5);
  tap("asset_wnd/coin");  // asks again how often it was used
  tap("check_bao_btn");
  EXPECT_TRUE(isOpen("toast"));
  EXPECT_FALSE(isOpen("common_alert"));
}

TEST_F(GoldenHandTest, OpensWithItsLevel) {
  begin(100, 0, 7);
  EXPECT_FALSE(isOpen("golden_hand"));
  EXPECT_EQ(text("toast/message"), "Opens at level 8.");
}

TEST_F(GoldenHandTest, TheServerGivesNothingForFree) {
  begin(9);
  EXPECT_EQ(ask(mid::USE_GOLDEN_HAND)["error_code"], Value(server::notEnough));
  EXPECT_EQ(ask(mid::DAILY_CONSUNME, {{"consume_id", 1}})["error_code"], Value(server::notEnough));
  world.player.set("crystal", 1000);
  world.player.set("buy_mana_times", 5);
  EXPECT_EQ(ask(mid::USE_GOLDEN_HAND)["error_code"], Value(server::notPossible));
  EXPECT_EQ(selfPlayer().mana, 0);
}

}  // namespace
}  // namespace vyn
