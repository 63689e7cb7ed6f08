#include "base/tables/misc.h"
#include "base/text/text.h"
#include "game/events/festivals/chocolate/chocolate.h"
#include "game/state/backpack/item_count.h"
#include "game/state/player/self_player.h"
#include "names/Activities.h"
#include "server/answers/activities/activity_rounds.h"
#include "tests/fixtures/veteran_test.h"
#include "tests/game/events/festivals/chocolate/feast_items.h"

namespace vyn {
namespace {

class FeastTest : public VeteranTest {
 protected:
  Value& details(const char* part) {
    return player().edit("activities").edit("1177").edit("details").edit(part);
  }
};

TEST_F(FeastTest, ARoundFromItsAnnouncementToItsPrizes) {
  play("given event 1177 1, home activities, activity_page 1177");
  EXPECT_FALSE(activityList().isActivityOpen(Activities::CHOCOLATE));

  play("sleep 1d, wait 1, go_home, home activities, activity_page 1177, awards[1]/claim");
  play("see_awards, chocolate_main, fruit_btn, challege_btn1, alert_green/right");
  EXPECT_EQ(held(basket), itemCount(basket));
  play("chocolate_fruits_graphic/close, wait 48");
  const int64_t score = details("fruit")["last"].integer();
  EXPECT_EQ(text("chocolate_fruits_result/score_txt"), num2ThousandsStr(score));
  EXPECT_NE(errorCodeOf(mid::CHOCOLATE_FRUIT_END, {{"score", 100}}), 0) << "ended twice";
  play("chocolate_fruits_result/close");

  details("fruit").set("challenge_times", 5);
  play("go_home, sleep 1d, wait 1, activity_page 1177, chocolate_main, fruit_btn");
  play("challege_btn2, wait 20, chocolate_fruits_catch/close, common_alert/right, wait 2");
  play("chocolate_fruits_result/close_limit");
  EXPECT_EQ(details("fruit")["challenge_times"].integer(), 0);
  details("fruit").set("inf_score", 1'800);

  play("go_home, sleep 10d, wait 1, activity_page 1177, chocolate_main, game_btn");
  EXPECT_EQ(text("toast/message"), tr("SAKURA_CLOSED"));
  EXPECT_EQ(errorCodeOf(mid::CHOCOLATE_SLOT, {{"times", 1}, {"is_raise", 0}}), server::eventIsOver);
  const int64_t coins = held(coin);
  play("collect_btn, excat_1, summon_out, return");
  EXPECT_EQ(held(coin), coins - 5) << "the pots stay open";
  play("go_home");
  keep(coin, 0);
  restart();
  play("activity_page 1177, chocolate_main, collect_btn, excat_1");
  EXPECT_EQ(text("toast/message"), tr("CHOCOLATE_TOO_FEW_COINS"))
      << "the isles are closed, so no coins can be won";

  play("go_home, sleep 3d, wait 1");
  EXPECT_GE(letters("The fruit catch's ranking"), 1);
}

TEST_F(FeastTest, AnEndlessRunGoesOnUntilAStageIsLost) {
  details("fruit").set("challenge_times", 100);
  walkTo("chocolate_fruits_main");
  play("challege_btn2, chocolate_fruits_graphic/close");
  // If the bombs end the first stage, the player tries again.
  for (int run = 1, cleared = 0; cleared == 0; ++run) {
    ASSERT_LT(run, 20);
    if (run > 1) play("chocolate_fruits_result/close_limit, challege_btn2");
    const int prize = tables::misc->activityChocolateLimitLessItem;
    const int64_t before = held(prize);
    play("until chocolate_fruits_result 900");
    cleared = asked(mid::CHOCOLATE_FRUIT_END).back()["wave_nums"].toInt();
    EXPECT_EQ(held(prize), before + 3 * cleared);
  }
}

TEST_F(FeastTest, ARunThatBreaksOffBringsItsPoints) {
  walkTo("chocolate_fruits_start");
  for (int moment = 0; moment < 24; ++moment) {
    play(moment % 2 == 0 ? "drag touch_area -300 0" : "drag touch_area -500 0");
    passTime(1);
  }
  const int score = Value(text("chocolate_fruits_catch/score_txt")).toInt();
  const int64_t before = details("fruit")["point"].integer();
  restart();
  play("activity_page 1177, chocolate_main, fruit_btn");
  EXPECT_EQ(details("fruit")["point"].integer(), before + score);
  EXPECT_FALSE(details("fruit").has("run"));
}

TEST_F(FeastTest, ARunWhoseEndTheServerRefusedCountsBeforeTheNextOne) {
  walkTo("chocolate_fruits_start");
  play("refuse CHOCOLATE_FRUIT_END");
  int score = 0;
  for (int wait = 0; isOpen("chocolate_fruits_catch"); ++wait) {
    ASSERT_LT(wait, 600);
    score = Value(text("chocolate_fruits_catch/score_txt")).toInt();
    passTime(0.1);
  }
  EXPECT_TRUE(details("fruit").has("run"));
  const int64_t before = details("fruit")["point"].integer();
  play("challege_btn1, wait 1");
  EXPECT_FALSE(details("fruit").has("run"));
  EXPECT_EQ(details("fruit")["point"].integer(), before + score);
}

TEST_F(FeastTest, APaidRunWhoseStartIsntConfirmedIsStillPlayed) {
  walkTo("chocolate_fruits_main");
  const int64_t baskets = held(basket);
  play("lose_reply CHOCOLATE_FRUIT_START, challege_btn1, alert_green/right");
  play("until common_alert, common_alert/left, wait 1");
  EXPECT_FALSE(isOpen("chocolate_fruits_catch"));
  play("challege_btn1, until chocolate_fruits_catch");
  EXPECT_EQ(held(basket), baskets - 1);
}

TEST_F(FeastTest, APotIsDrawnEmptyAndLeadsToTheNext) {
  play("given cocoa_pool 10 12");
  walkTo("chocolate_award_pools");
  EXPECT_EQ(text("award_num"), "12/30");
  play("excat_10, summon_out, return");
  EXPECT_EQ(text("award_num"), "2/30");
  EXPECT_EQ(text("xiaofei20"), "X10");
  play("excat_1, summon_out, return");
  EXPECT_FALSE(isShown("several")) << "a single draw stands alone";
  play("excat_1, summon_out, return, excat_1");
  EXPECT_EQ(text("toast/message"), tr("ACTIVITY_CHOCOLATE_POOL_TIP2"));

  const int64_t pots = held(pot);
  play("next_pool, chocolate_award_go_next/sure_btn, wait 1");
  EXPECT_EQ(text("pool_num"), "11");
  EXPECT_EQ(text("award_num"), "30/30");
  EXPECT_EQ(held(pot), pots - 1);
  EXPECT_NE(errorCodeOf(mid::CHOCOLATE_GO_NEXT), 0) << "the pool's grand prize isn't drawn yet";
}

TEST_F(FeastTest, PlayersWithoutCoinsOrPotsAreLedToWhereTheyAre) {
  play("given cocoa_pool 10 0");
  keep(pot, 0);
  keep(coin, 7);
  walkTo("chocolate_award_pools");
  play("next_pool");
  EXPECT_EQ(text("cost_tip_txt"), tr("ACTIVITY_CHOCOLATE_AWARD_TIP17"));
  play("chocolate_award_go_next/sure_btn, until chocolate_fruits_main");
  EXPECT_FALSE(isOpen("chocolate_award_pools"));

  play("prepare cocoa_pool 3 30, chocolate_fruits_main/close, collect_btn");
  EXPECT_EQ(text("xiaofei20"), "X50");
  play("excat_10, common_alert/right, until school_story_talk");
}

TEST_F(FeastTest, ASpinWhoseReplyIsLostIsntAskedForAgain) {
  walkTo("chocolate_slot_machine");
  play("btn_one, lose_reply CHOCOLATE_SLOT, btn_confirm, until common_alert 30, common_alert/left");
  EXPECT_EQ(text("toast/message"), tr("CHOCOLATE_SLOT_STUCK"));
  EXPECT_FALSE(isOpen("chocolate_slot_machine_raise"));
}

TEST_F(FeastTest, TheReelsTakeCoinsOrCrystalsAndDoubleEveryPrize) {
  keep(biscuit, 10);
  walkTo("chocolate_slot_machine");
  const int64_t crystals = selfPlayer().crystal;
  play("btn_ten, btn_confirm, wait 8, chocolate_slot_machine_award/close");
  EXPECT_EQ(held(biscuit), 0);
  EXPECT_EQ(selfPlayer().crystal, crystals);
  EXPECT_EQ(text("one_txt"), "X10") << "the price is in crystals now";
  play("click_on, btn_one, btn_confirm, wait 8, chocolate_slot_machine_award/close");
  EXPECT_EQ(selfPlayer().crystal, crystals - 18);
  play("btn_one, btn_click, chocolate_slot_machine_raise/close");
  EXPECT_TRUE(isShown("doubling/gou")) << "the option ticked in the dialog is ticked here, too";

  EXPECT_EQ(details("chocolate_slot")["award_times"].integer(), 11);
  play("box");
  EXPECT_EQ(text("toast/message"), tr("ACTIVITY_CHOCOLATE_SLOT_TIP16", 9));
  play("go_home, prepare cocoa_spins 41");
  walkTo("chocolate_slot_machine");
  play("box, see_awards");
  EXPECT_EQ(details("chocolate_slot")["award_times"].integer(), 21);
  EXPECT_EQ(text("txt_chest"), tr("ACTIVITY_CHOCOLATE_SLOT_TIP13", 1));
}

}  // namespace
}  // namespace vyn
