#include "base/tables/misc.h"
#include "base/text/text.h"
#include "game/events/anniversaries/fourth/fourth_anniversary.h"
#include "names/Activities.h"
#include "server/answers/activities/activity_rounds.h"
#include "tests/fixtures/veteran_test.h"

namespace vyn {
namespace {

constexpr int spicedCocoa = 50001002;

class GoldMineTest : public VeteranTest {
 protected:
  Value& record() {
    return player()
        .edit("activities")
        .edit(std::to_string(Activities::FourthAnniversary))
        .edit("details")
        .edit("mine_info");
  }
  void enterMine() { play("home activities, activity_page 1324, fourth_anni_main, gold_btn"); }
  // From the first countdown on. An even rhythm could meet the hook at the same place each time.
  void dig(double seconds) {
    passTime(6);
    double pause = 1.1;
    for (double passed = 0; passed < seconds && !isOpen("gold_result"); passed += pause) {
      if (!isOpen("gold_start")) tap("touchNode");
      pause = pause < 2 ? 2.3 : 1.1;
      passTime(pause);
    }
  }
};

TEST_F(GoldMineTest, ARoundFromItsAnnouncementToItsPrizes) {
  play("given event 1324 1, home activities, activity_page 1324");
  EXPECT_FALSE(activityList().isActivityOpen(Activities::FourthAnniversary));

  play("sleep 1d, wait 1, go_home, home activities, activity_page 1324, awards[1]/claim");
  play("see_awards, fourth_anni_main, gold_btn, challege_btn1, alert_green/right");
  play("gold_graphic/close");
  dig(600);
  const int64_t score = record()["last"].integer();
  EXPECT_GT(score, 0);
  EXPECT_EQ(record()["point"].integer(), score);
  EXPECT_EQ(text("gold_result/score_txt"), num2ThousandsStr(score));
  EXPECT_EQ(errorCodeOf(mid::FOURTH_ANNIVERSARY_GOLD_END, {{"score", 100}}), 20'002)
      << "ended twice";
  play("double_btn, alert_green/right, common_alert/middle, gold_result/close");
  EXPECT_EQ(record()["point"].integer(), 10 * score);
  EXPECT_EQ(text("tip_txt2"), tr("ACTIVITY_CHOCOLATE_FRUIT_TEXT11", 4));

  // An endless run is free after five others, and ranked.
  record().set("challenge_times", 5);
  play("go_home, sleep 1d, wait 1");
  enterMine();
  play("challege_btn2");
  dig(8);
  play("gold_catch/close, common_alert/right, gold_result/close_limit");
  EXPECT_EQ(record()["challenge_times"].integer(), 0);
  record().set("inf_score", 6'000);

  play("go_home, sleep 10d, wait 1");
  enterMine();
  play("challege_btn1");
  EXPECT_EQ(text("toast/message"), tr("SAKURA_CLOSED"));
  EXPECT_EQ(errorCodeOf(mid::FOURTH_ANNIVERSARY_GOLD_START, {{"bt_type", 1}}), server::eventIsOver);

  play("go_home, sleep 3d, wait 1");
  EXPECT_GE(letters("The gold mine's ranking"), 1);
}

TEST_F(GoldMineTest, AnEndlessRunGoesOnUntilALevelIsLost) {
  record().set("challenge_times", 100);
  walkTo("gold_main");
  play("challege_btn2, gold_graphic/close");
  // If the first level is lost, the player tries again.
  for (int run = 1; text("gold_catch/level_txt") != "2"; ++run) {
    ASSERT_LT(run, 20);
    if (run > 1) play("gold_result/close_limit, challege_btn2");
    while (!isOpen("gold_result") && text("gold_catch/level_txt") != "2") {
      if (!isOpen("gold_start")) tap("touchNode");
      passTime(0.7);
    }
  }
  const int64_t cocoas = held(spicedCocoa);
  play("until gold_result 60");
  EXPECT_EQ(asked(mid::FOURTH_ANNIVERSARY_GOLD_END).back()["wave_nums"].toInt(), 1);
  EXPECT_EQ(held(spicedCocoa), cocoas + 1);
}

TEST_F(GoldMineTest, ARunThatBreaksOffBringsItsPoints) {
  walkTo("gold_start");
  dig(20);
  const int64_t before = record()["point"].integer();
  const int score = Value(text("gold_catch/money_txt")).toInt();
  ASSERT_GT(score, 0);
  restart();
  enterMine();
  EXPECT_EQ(record()["point"].integer(), before + score);
  EXPECT_FALSE(record().has("run"));
}

// They arrive with the run's last step.
TEST_F(GoldMineTest, PointsOnTheirWayWhenTimeIsUpOutlastALostEnd) {
  walkTo("gold_catch");
  const int64_t before = record()["point"].integer();
  play("lose FOURTH_ANNIVERSARY_GOLD_END, dig, until common_alert");
  const int64_t score = asked(mid::FOURTH_ANNIVERSARY_GOLD_END).back()["score"].integer();
  EXPECT_EQ(text("gold_catch/money_txt"), num2ThousandsStr(score));
  restart();
  enterMine();
  EXPECT_EQ(record()["point"].integer(), before + score);
}

TEST_F(GoldMineTest, ANewRunWaitsUntilTheKeptOneHasEnded) {
  walkTo("gold_start");
  dig(20);
  const int64_t before = record()["point"].integer();
  const int score = Value(text("gold_catch/money_txt")).toInt();
  restart();
  play("lose FOURTH_ANNIVERSARY_GOLD_END");
  enterMine();
  play("common_alert/left, wait 1, lose FOURTH_ANNIVERSARY_GOLD_END, challege_btn1");
  play("common_alert/left, wait 1");
  EXPECT_FALSE(isOpen("alert_green"));
  play("challege_btn1, until alert_green");
  EXPECT_EQ(record()["point"].integer(), before + score);
}

TEST_F(GoldMineTest, APaidRunOutlastsAnAppThatDiedBeforeItBegan) {
  walkTo("gold_main");
  const int64_t tickets = held(tables::misc->activityAnni4thGoldResetItem);
  play("lose_reply FOURTH_ANNIVERSARY_GOLD_START, challege_btn1, alert_green/right");
  play("until common_alert");
  restart();
  enterMine();
  play("challege_btn1, until gold_catch");
  EXPECT_EQ(held(tables::misc->activityAnni4thGoldResetItem), tickets - 1);
}

}  // namespace
}  // namespace vyn
