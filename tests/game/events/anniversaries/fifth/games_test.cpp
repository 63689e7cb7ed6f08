#include "base/tables/translation.h"
#include "game/events/anniversaries/fifth/boss/boss_tables.h"
#include "game/events/anniversaries/fifth/fifth_anniversary.h"
#include "game/state/player/self_player.h"
#include "tests/fixtures/veteran_test.h"

namespace vyn {
namespace {

class AnniversaryGamesTest : public VeteranTest {
 protected:
  Value& details(const char* game) {
    return player().edit("activities").edit("1232").edit("details").edit(game);
  }
  FifthAnniversaryModel& event() { return model<FifthAnniversaryModel>(); }
};

// -- The uninvited guest

TEST_F(AnniversaryGamesTest, AFightCostsAChallengeAndItsDamageIsTheScore) {
  play("given event 1232 0, activity_page 1232, fifth_anni_boss");
  EXPECT_EQ(text("txt_num"), "3");
  play("btn_battle, list_layer[1], list_layer[2], button_battle, fight_out, until battle_win");
  play("wait 3, btn_return, until fifth_anni_boss, wait 1");
  EXPECT_EQ(text("txt_num"), "2");
  const int64_t damage = details("boss_info")["harm"].integer();
  EXPECT_GT(damage, 50'000);
  EXPECT_EQ(event().bossPoint(), (damage + 999) / 1000);
  EXPECT_NE(errorCodeOf(mid::FIFTH_ANNI_BOSS_FIGHT_RESULT, {{"damage", 900'000}}), 0)
      << "one fight, one result";

  const int64_t crystals = selfPlayer().crystal;
  play("btn_add, right, wait 0.5, btn_add, right, wait 0.5");
  EXPECT_EQ(selfPlayer().crystal, crystals - 20 - 40);
  EXPECT_EQ(text("txt_num"), "4");
  play("sleep 1d, wait 1");
  EXPECT_EQ(event().bossChallengeTime(), 5) << "attempts that were paid for are kept";
}

TEST_F(AnniversaryGamesTest, TheOthersHitHimWhileThePlayerWatches) {
  play("given event 1232 0, activity_page 1232, fifth_anni_boss");
  const int64_t left = event().bossInfo()["boss_hp"].integer();
  play("wait 3600");
  EXPECT_LT(event().bossInfo()["boss_hp"].integer(), left);
  EXPECT_EQ(text("txt_process_1"),
            std::to_string(event().bossInfo()["boss_hp"].integer() / 1'000'000));
}

TEST_F(AnniversaryGamesTest, TheLastBlowBringsMoreAndEverybodyGetsMail) {
  play("given event 1232 0, given uninvited 0 40000, activity_page 1232, fifth_anni_boss");
  EXPECT_EQ(event().bossInfo()["boss_kill"].toInt(), 1);
  const int64_t bears = held(50172006);
  play("btn_battle, list_layer[1], list_layer[2], button_battle, fight_out, until battle_win");
  play("wait 3, see_awards, btn_return, until fifth_anni_boss, wait 1");
  EXPECT_EQ(held(50172006), bears + 1);
  EXPECT_EQ(text("txt_difficulty"), "2");
  EXPECT_GE(letters("Out of the uninvited guest's sack"), 1);
}

TEST_F(AnniversaryGamesTest, UnclaimedGoalsAndTheRankPrizeComeByMail) {
  play("given event 1232 -8, given uninvited 310, activity_page 1232, fifth_anni_boss, btn_award");
  EXPECT_EQ(text("claims[1]/progress"), "50/50");
  play("claims[1]/claim, see_awards, button_1, see_awards, button_1, wait 0.5");
  EXPECT_EQ(text("toast/message"), tr("ACTIVITY_1232_BOSS_11"));
  EXPECT_NE(errorCodeOf(mid::FIFTH_ANNI_BOSS_GET_AWARD, {{"award_id", 1}}), 0);
  EXPECT_NE(errorCodeOf(mid::FIFTH_ANNI_BOSS_GET_AWARD, {{"award_id", 4}}), 0);
  play("prepare uninvited 9000, go_home, sleep 3d, wait 1");
  EXPECT_EQ(letters("The uninvited guest is gone"), 1);
  EXPECT_GE(letters("A Hundred Presents"), 1);
  EXPECT_TRUE(player()["bubbles"].has("10005"));
}

TEST_F(AnniversaryGamesTest, AFightThatOutlastsTheFeastBringsNothingTwice) {
  play("at 07:00, given event 1232 0, activity_page 1232, fifth_anni_boss, btn_battle");
  play("list_layer[1], button_battle, until battle_top, sleep 11d, fight_out, until battle_win");
  EXPECT_EQ(letters("Out of the uninvited guest's sack"), 1);
}

TEST(UninvitedGuest, HundredthsOfHisLifeAreRoundedUpButNeverToTheNextPercent) {
  using Parts = std::pair<int64_t, int64_t>;
  EXPECT_EQ(uninvited::percentLeft(100'000, 100'000), Parts(100, 0));
  EXPECT_EQ(uninvited::percentLeft(0, 100'000), Parts(0, 0));
  EXPECT_EQ(uninvited::percentLeft(45'678, 100'000), Parts(45, 68));
  EXPECT_EQ(uninvited::percentLeft(45'999, 100'000), Parts(45, 99));
  EXPECT_EQ(uninvited::percentLeft(45'050, 100'000), Parts(45, 5));
}

// -- Around the lawn

// Wherever the die sends the figure, the window ends where the server has it.
TEST_F(AnniversaryGamesTest, AThrowBeyondTheGateStopsThereToo) {
  play("given event 1232 0, given board 20 2 5, activity_page 1232, fifth_anni_monopoly");
  EXPECT_EQ(text("txt_message"), tr("ACTIVITY_1232_MONOPOLY_1", 1));
  const int64_t lockets = held(50172008);
  play("pos_dice, pos_dice, until fifth_anni_story");
  EXPECT_FALSE(isShown("bg_message")) << "the fifth lap is over";
  EXPECT_GE(held(50172008), lockets + 1);
  EXPECT_EQ(event().monopolyTimes(), 1) << "the die can't be thrown while the figure walks";
  EXPECT_EQ(event().monopolyCircles(), 6);
  play("touch, wait 0.5, go_home");
}

TEST_F(AnniversaryGamesTest, AWholeLapIsShownStopByStop) {
  play("given event 1232 0, given board 1 20 1, activity_page 1232, fifth_anni_monopoly");
  int throws = 0;
  for (; event().monopolyCircles() == 1; ++throws) {
    play("pos_dice, until fifth_anni_story, wait 2, touch, see_awards, wait 1");
  }
  if (event().monopolyPos() > 1) play("until fifth_anni_story, wait 2, touch, see_awards");
  EXPECT_EQ(text("txt_chat"), tr("ACTIVITY_1232_MONOPOLY_2", 20 - throws));
  EXPECT_EQ(text("txt_message"), tr("ACTIVITY_1232_MONOPOLY_1", 4));
  const std::string field = "pos_" + std::to_string(event().monopolyPos());
  EXPECT_EQ(node("figure")->position(), node(field)->position());
}

// The window takes a moment to go out, in which nothing may go on.
TEST_F(AnniversaryGamesTest, TheBoardCanBeLeftWhileTheDieComesToRest) {
  play("given event 1232 0, given board 1 1 5, activity_page 1232, fifth_anni_monopoly");
  play("pos_dice, wait 1.2, return_btn, wait 1");
  EXPECT_FALSE(isOpen("fifth_anni_monopoly"));
  expectSameBelongings();
}

TEST_F(AnniversaryGamesTest, LeavingTheBoardEarlyLosesNothing) {
  play("given event 1232 0, given board 18 1 5, activity_page 1232, fifth_anni_monopoly");
  play("pos_dice, wait 0.5, return_btn, wait 1");
  const int there = event().monopolyPos();
  EXPECT_EQ(there, details("mono_info")["pos"].toInt());
  expectSameBelongings();
  play("go_home, activity_page 1232, fifth_anni_monopoly, pos_dice");
  EXPECT_EQ(text("toast/message"), tr("ACTIVITY_1232_MONOPOLY_3"));
}

// -- The wishing hen

TEST_F(AnniversaryGamesTest, TheGamesCloseWithTheFeast) {
  for (const char* game : {"fifth_anni_gacha", "fifth_anni_monopoly", "fifth_anni_boss"}) {
    play("prepare event 1232 -9, go_home, activity_page 1232, " + std::string(game));
    play("sleep 1d, wait 2");
    EXPECT_FALSE(isOpen(game)) << game;
  }
}

TEST_F(AnniversaryGamesTest, TheHenHearsWishesAndLaysForCornAndCrystals) {
  keep(50172021, 4);
  keep(50172022, 1);
  play("given event 1232 0, activity_page 1232, fifth_anni_gacha, btn_ten");
  EXPECT_EQ(text("toast/message"), tr("FIFTH_ANNI_GACHA_TEXT_5"));
  play("btn_lock");
  EXPECT_EQ(text("toast/message"), tr("FIFTH_ANNI_GACHA_TEXT_6"));
  play(
      "pool_items_1/slot_1, items[3], btn_sure, wait 0.5, pool_items_2/slot_1, items[4], items[1]");
  play("items[2]");
  EXPECT_EQ(text("toast/message"), tr("FIFTH_ANNI_GACHA_TEXT_16"));
  play("btn_sure, wait 0.5, pool_items_3/slot_2, items[8], items[6], items[7], btn_sure, wait 0.5");
  play("btn_lock, right, wait 0.5");
  EXPECT_EQ(event().getPoolItems(2), (std::vector{9, 12})) << "in the pool's order";
  play("pool_items_1/slot_1, wait 0.5");
  EXPECT_FALSE(isOpen("fifth_anni_gacha_select"));

  const int64_t crystals = selfPlayer().crystal;
  play("btn_ten");
  EXPECT_NE(text("common_alert/text").find(tr("FIFTH_ANNI_GACHA_TEXT_4", 4, 180, 10)),
            std::string::npos);
  play("right, see_awards");
  EXPECT_EQ(held(50172021), 0);
  EXPECT_EQ(selfPlayer().crystal, crystals - 180);
  play("btn_refresh, right, wait 0.5");
  EXPECT_EQ(held(50172022), 0);
  EXPECT_TRUE(event().getPoolItems(1).empty());
  EXPECT_FALSE(event().isGachaLock());
  for (const char* first : {"1|2", "9", "", "1|1"}) {
    EXPECT_NE(errorCodeOf(mid::FIFTH_ANNI_GACHA_LOCK_POOL,
                          {{"pool_1", first}, {"pool_2", "9|10"}, {"pool_3", "17|18|19"}}),
              0)
        << first;
  }
}

}  // namespace
}  // namespace vyn
