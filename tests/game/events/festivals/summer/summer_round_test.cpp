#include "game/events/festivals/summer/summer.h"
#include "game/events/festivals/summer/summer_tables.h"
#include "names/Activities.h"
#include "tests/fixtures/event_round.h"

namespace vyn {
namespace {

class SummerRoundTest : public EventRoundTest {
 protected:
  static constexpr int paperNet = 50'178'001, silkNet = 50'178'002;
  SummerRoundTest() : EventRoundTest(Activities::Summer) {
    keep(paperNet, 0);
    keep(silkNet, 0);
  }
  void fish() {
    play("summer_main, to_pond, pond, wait 2");
    while (held(paperNet) > 0) play("passer_1, wait 0.7, see_awards");
    play("net[2]");
    while (held(silkNet) > 0) play("passer_2, wait 0.7, see_awards");
    play("go_home, activity_page 1392");
  }
  void climb() {
    play("summer_main, to_quiz, until summer_quiz");
    while (!Summer::isOver(summer_.climb())) {
      if (Summer::bossAt(summer_.nowPos()) != 0) {
        play("fight, wait 1");
        if (summer_.nowPos() == 6) play("list_layer[1], list_layer[2], list_layer[3]");
        play("button_battle, fight_out, until battle_win, btn_return, until summer_quiz, wait 1");
      } else {
        const int right = tables::activitySummerQuiz->answer(summer_.climb()["question"].integer());
        play("answers[" + std::to_string(right) + "], wait 2");
      }
    }
    play("go_home, activity_page 1392");
  }
  Summer& summer_ = model<Summer>();
};

TEST_F(SummerRoundTest, AWeekAtThePondAndOnTheStair) {
  skipToStart();
  for (int day = 1; day <= 7; ++day) {
    simulateBusyDay();
    takeAll();
    fish();
    if (day == 2) climb();
    if (day < 7) nextDay();
    if (day == 2) EXPECT_EQ(letters("The quiz stair"), 1);
  }
  skipToEnd();
  EXPECT_GE(letters("The Goldfish Pond"), 1) << "the gifts of errands, and a prize in easy weeks";
  skipToNextRound();
  EXPECT_EQ(summer_.totalPoint(), 0);
}

}  // namespace
}  // namespace vyn
