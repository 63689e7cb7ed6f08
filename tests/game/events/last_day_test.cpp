#include "base/tables/translation.h"
#include "tests/fixtures/veteran_test.h"

// On an event's last day nobody is asked to wait for the next one.
namespace vyn {
namespace {

using LastDayTest = VeteranTest;

TEST_F(LastDayTest, ShopsAndGamesPromiseNothingForTomorrow) {
  play("given event 1388 -3, given event 1232 -9, given board 18 0");
  play("activity_page 1388, discount_shop");
  EXPECT_EQ(text("discount_shop/note"), tr("CELLAR_NOTE_ON_LAST_DAY"));
  play("go_home, activity_page 1232, fifth_anni_monopoly");
  EXPECT_EQ(text("txt_chat"), tr("FIFTH_ANNI_LAST_THROW"));
}

TEST_F(LastDayTest, NoClockRunsTowardsWhatComesAfterTheEnd) {
  play("given event 1392 -6, given event 1408 -9");
  play("activity_page 1408, third_anni_main, wish_btn, sleep 23:00, btn_coin, see_awards");
  EXPECT_EQ(text("coins_there"), tr("THIRD_ANNI_LAST_COIN_GONE"));
  play("go_home, activity_page 1408, third_anni_main, boss_btn, btn_battle");
  EXPECT_EQ(text("toast/message"), tr("THIRD_ANNI_GUESTS_BEATEN"));
  play("go_home, activity_page 1392, summer_main");
  EXPECT_EQ(text("quiz_note"), tr("SUMMER_QUIZ_NOTE", 0, 18));
  play("to_quiz");
  EXPECT_FALSE(isShown("summer_quiz/time"));
}

}  // namespace
}  // namespace vyn
