#include "base/tables/translation.h"
#include "engine/scene/input.h"
#include "game/activities/quizzes/bell_quiz.h"
#include "game/activities/quizzes/quiz_tables.h"
#include "game/state/player/self_player.h"
#include "tests/fixtures/veteran_test.h"

namespace vyn {
namespace {

class BellQuizTest : public VeteranTest {
 protected:
  BellQuiz& quiz() { return model<BellQuiz>(); }
  void answer(bool right) {
    const int correct = tables::subject->correct(quiz().question());
    play("answer_" + std::to_string(right ? correct : correct % 4 + 1) + ", wait 1.3");
  }
};

TEST_F(BellQuizTest, FifteenQuestionsThenAChoice) {
  play("at 7:35, activity_page 1041, subject_quiz");
  const int64_t gold = selfPlayer().mana;
  answer(true);
  answer(false);
  EXPECT_EQ(text("right_num"), "1");
  EXPECT_EQ(text("answer_num"), "13/15");
  EXPECT_EQ(selfPlayer().mana, gold + 190 + 40);
  for (int i = 0; i < 13; ++i) answer(true);
  EXPECT_TRUE(isOpen("extra_award_wnd"));
  EXPECT_FALSE(isOpen("subject_quiz"));
  play("button_1");
  EXPECT_TRUE(isOpen("extra_award_wnd")) << "nothing is chosen yet";
  const int64_t crystals = selfPlayer().crystal;
  play("cell_3, button_1, see_awards");
  EXPECT_EQ(selfPlayer().crystal, crystals + 2);
  EXPECT_NE(errorCodeOf(mid::ACTIVITY_SELECT_AWARD, {{"index", 1}}), 0);
  EXPECT_NE(errorCodeOf(mid::ACTIVITY_ANSWER_QUESTION, {{"ans_id", 1}}), 0);
  play("go_home, activity_page 1041");
  EXPECT_NE(text("status"), tr("QUIZ_NOW")) << "all are answered";

  play("sleep 15:00, wait 1, go_home, activity_page 1041, subject_quiz");
  EXPECT_EQ(text("answer_num"), "15/15") << "a new quiz has begun";
  play("sleep 1h, wait 1");
  EXPECT_FALSE(isOpen("subject_quiz"));
}

TEST_F(BellQuizTest, TheOpenPageChangesWhenTheBellRings) {
  play("at 7:29, activity_page 1041, subject_quiz, sleep 50s, wait 3");
  EXPECT_FALSE(isOpen("subject_quiz")) << "too early";
  EXPECT_NE(text("status"), tr("QUIZ_NOW"));
  play("wait 9");
  EXPECT_EQ(text("status"), tr("QUIZ_NOW"));
}

TEST_F(BellQuizTest, AQuizClosesDuringASleep) {
  play("at 7:35, activity_page 1041, subject_quiz, sleep 6:00, wait 1");
  EXPECT_FALSE(isOpen("subject_quiz"));
}

TEST_F(BellQuizTest, AnAwardThatWasntChosenWaits) {
  play("at 7:35, activity_page 1041, subject_quiz");
  for (int i = 0; i < 15; ++i) answer(false);
  play("extra_award_wnd/close, wait 1, subject_quiz");
  EXPECT_TRUE(isOpen("extra_award_wnd"));
  play("extra_award_wnd/close, sleep 5d, wait 1");
  EXPECT_GE(letters("The Bell-Tower Quiz"), 1);
}

class TestPaperTest : public VeteranTest {
 protected:
  const Value& info() { return player()["activities"]["1452"]["details"]["base_info"]; }
  int rightAnswer() {
    const auto question = static_cast<size_t>(info()["quiz_count"].toInt() - 1);
    return tables::activityTextPaperQuiz->answer(info()["quiz_ids"][question].integer());
  }
  // The answers are in another order each time, so they are found by their texts.
  std::string buttonOf(int answer) {
    const auto question = static_cast<size_t>(info()["quiz_count"].toInt() - 1);
    const std::string wanted =
        tables::activityTextPaperQuiz->getAnswer(info()["quiz_ids"][question].toInt(), answer);
    for (int place = 1; place <= 4; ++place) {
      const std::string button = "answer_" + std::to_string(place);
      if (text(button + "/text").substr(2) == wanted) return button;
    }
    throw Error("no answer says " + wanted);
  }
  void tap(int answer) { play(buttonOf(answer) + ", wait 0.5"); }
};

TEST_F(TestPaperTest, ADoubleTapAnswersOneQuestion) {
  walkTo("text_paper_quiz");
  const Point place = node(buttonOf(rightAnswer()))->worldBounds().middle();
  for (int taps = 0; taps < 2; ++taps) {
    input().touchBegan(theFinger, place);
    input().touchEnded(theFinger, place);
    passTime(0.25);
  }
  EXPECT_EQ(info()["quiz_count"].toInt(), 2);
}

TEST_F(TestPaperTest, PaysForWhatWasRight) {
  walkTo("text_paper_quiz");
  const int64_t gold = selfPlayer().mana;
  for (int question = 1; question <= 10; ++question) {
    const bool isRight = question != 4;
    tap(isRight ? rightAnswer() : rightAnswer() % 4 + 1);
    EXPECT_EQ(isShown("next_btn"), !isRight) << question;
    if (!isRight) play("next_btn");
  }
  EXPECT_EQ(text("award_txt2"), "9");
  EXPECT_EQ(text("award_txt"), "GoldX5,400");
  EXPECT_EQ(selfPlayer().mana, gold + 5400);
  play("close_btn, wait 1");
  EXPECT_FALSE(isShown("text_paper_quiz")) << "the paper is done, so its button is gone";
  EXPECT_NE(errorCodeOf(mid::TEXT_PAPER_QUIZ_ANSWER, {{"answer_id", 1}}), 0);
  play("sleep 1d, wait 1, text_paper_quiz");
  EXPECT_EQ(text("question_txt"), "1/10");
}

}  // namespace
}  // namespace vyn
