#include "engine/widgets/button.h"
#include "game/events/specials/tutor/tutor.h"
#include "game/events/specials/tutor/tutor_tables.h"
#include "game/state/player/self_player.h"
#include "names/Activities.h"
#include "tests/fixtures/event_round.h"

namespace vyn {
namespace {

class ExamRoundTest : public EventRoundTest {
 protected:
  ExamRoundTest() : EventRoundTest(Activities::Tutor) {}
  Tutor& tutor() { return model<Tutor>(); }

  // Every exam that is open, from the hall and back there, with the heroes who are lent for it.
  void sitAll(const char* mode) {
    play(mode);
    for (int exam : tables::activityTutorCampaign->ids()) {
      if (!exams::isOpen(tutor().campaignInfos(), exam, tutor().getMode())) break;
      play(format("exams[%d], btn_start", exam));
      for (int hero = 1; hero <= 5; ++hero) play(format("list_layer[%d]", hero));
      play("button_battle, fight_out, wait 2, btn_return, until tutor_exam_detail, close");
    }
    play("tutor_exam/return_btn");
  }
};

TEST_F(ExamRoundTest, AWeekFromTheFirstSumToTheCertificate) {
  keep(Tutor::book(), 0);
  keep(Tutor::seniorBook(), 0);
  skipToStart();
  const int64_t coins = selfPlayer().tutorCoin;
  for (int day = 1; day <= 7; ++day) {
    if (day > 1) nextDay();
    takeAll();
    play("tutor_sub");
    if (day == 1) {
      play("btn_hard, exams[1]");
      EXPECT_FALSE(isOpen("tutor_exam_detail")) << "the normal exam has to be passed first";
      play("tutor_exam/return_btn, btn_normal, exams[1], btn_reset, common_alert/right, wait 1");
      EXPECT_FALSE(node("btn_reset").as<Button>()->isEnabled())
          << "the lent heroes can be swapped only once a day";
      play("close, tutor_exam/return_btn");
    }
    sitAll(day < 3 ? "btn_normal" : "btn_hard");
  }
  EXPECT_GE(details()["handed_in"].integer(), 15) << "borrowed heroes can pass without any notes";
  EXPECT_GE(selfPlayer().tutorCoin, coins + 400);

  skipToEnd();
  EXPECT_EQ(letters("Your certificate"), 1);
  skipToNextRound();
  EXPECT_EQ(tutor().score(), 0);
  play("tutor_sub, btn_normal, exams[2]");
  EXPECT_FALSE(isOpen("tutor_exam_detail")) << "the first one has to be passed again";
}

}  // namespace
}  // namespace vyn
