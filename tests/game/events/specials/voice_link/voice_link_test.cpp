#include "engine/device/sound.h"
#include "engine/widgets/button.h"
#include "game/events/specials/voice_link/cv_link.h"
#include "names/Activities.h"
#include "tests/fixtures/event_round.h"
#include "tests/game/activities/centre/kept_reply.h"

namespace vyn {
namespace {

struct VoiceLinkTest : EventRoundTest {
  VoiceLinkTest() : EventRoundTest(Activities::CvLink) {}
};

TEST_F(VoiceLinkTest, AnAnswerADay) {
  walkTo("cv_link");
  EXPECT_NE(world()
                .answer({.method = "GET", .path = "/voices", .headers = {}, .body = {}})
                .body.find("Hollis Grey"),
            std::string::npos);
  EXPECT_TRUE(model<CvLink>().url().ends_with("/voices"));
  const auto home = [] { return node("cv_link/name_2")->position(); };
  const Point before = home();
  play("drag name_1 0 250");
  EXPECT_GT(node("cv_link/name_1")->position().y, before.y);
  play("drag name_2 -174 250");  // the hero has a name
  EXPECT_EQ(home(), before);
  EXPECT_FALSE(node("cv_link/answer_btn").as<Button>()->isEnabled());

  play("name_voices 2, answer_btn, wait 1, sure_btn, wait 1, see_awards, wait 1");
  EXPECT_EQ(text("cv_link/result_txt"), "2");
  EXPECT_EQ(text("cv_link/award_txt"), "");
  const std::vector<int> today = model<CvLink>().dailyIDs();
  const CvLink::Answer given = model<CvLink>().given();
  EXPECT_NE(errorCodeOf(mid::CV_LINK_ANSWER, {{"ids", given.ids}, {"names", given.names}}), 0);

  play("sleep 1d, wait 1");
  EXPECT_NE(model<CvLink>().dailyIDs(), today);
  const std::vector<std::string> sixTimes(6, given.names[0]);
  EXPECT_NE(
      errorCodeOf(mid::CV_LINK_ANSWER, {{"ids", model<CvLink>().dailyIDs()}, {"names", sixTimes}}),
      0);
  play("name_voices 6, answer_btn, wait 1, sure_btn, wait 1, see_awards, wait 1");
  EXPECT_EQ(text("cv_link/award_txt"), "1");
  restart();
  walkTo("cv_link");
  EXPECT_EQ(text("cv_link/result_txt"), "6");
  EXPECT_FALSE(isShown("cv_link/name_1"));
}

TEST_F(VoiceLinkTest, AnAnswerThatMidnightHasOvertakenIsNotSent) {
  walkTo("cv_link_confirm");
  play("sleep 1d, wait 2, sure_btn, wait 1");
  EXPECT_EQ(details()["base_info"]["is_daily_answer"].toInt(), 0);
  EXPECT_FALSE(node("answer_btn").as<Button>()->isEnabled());
}

TEST_F(VoiceLinkTest, AWeekOfVoices) {
  skipToStart();
  for (int day = 1; day <= 7; ++day) {
    if (day > 1) nextDay();
    play("cv_link, name_voices 6, answer_btn, wait 1, sure_btn, wait 1, see_awards");
    EXPECT_EQ(text("cv_link/result_txt"), "6") << "day " << day;
  }
  skipToEnd();
  skipToNextRound();
  EXPECT_EQ(details()["base_info"]["is_daily_answer"].toInt(), 0);
}

TEST_F(VoiceLinkTest, TheMusicIsSilentWhileAHeroSpeaks) {
  auto* heard = new engine::SilentSound;
  engine::setSound(std::unique_ptr<engine::Sound>(heard));
  walkTo("cv_link");
  play("hero_1/start");
  EXPECT_EQ(heard->musicVolume, 0);
  EXPECT_TRUE(isShown("cv_link/hero_1/pause"));
  play("hero_2/start, wait 4.2");
  EXPECT_EQ(heard->musicVolume, 1);
  EXPECT_TRUE(isShown("cv_link/hero_2/start"));
  play("hero_3/start, go_home, wait 0.5");
  EXPECT_EQ(heard->musicVolume, 1);
}

TEST(VoiceAnswerTest, YesterdaysIsNotTodays) {
  const auto namesOn = [](int isAnswered) {
    const Value base{{"is_daily_answer", isAnswered}, {"record", R"({"ids":[1],"names":["A"]})"}};
    return CvLink::answerIn({{"base_info", base}}).names.size();
  };
  EXPECT_EQ(namesOn(1), 1u);
  EXPECT_EQ(namesOn(0), 0u);
}

const KeptReply voiceReplies[] = {{"TodaysAnswer",
                                   Activities::CvLink,
                                   {{"base_info", {{"is_daily_answer", 0}}}},
                                   mid::CV_LINK_ANSWER,
                                   {{"base_info", {{"is_daily_answer", 1}}}},
                                   [] { model<CvLink>().answer({1}, {"A"}); },
                                   [] { return model<CvLink>().isAnswered(); },
                                   true}};
INSTANTIATE_TEST_SUITE_P(Voices, ReplyKeptTest, testing::ValuesIn(voiceReplies), nameOfKept);

}  // namespace
}  // namespace vyn
