#include "game/tasks/sign_in/sign_in.h"

#include "base/time/calendar.h"
#include "game/activities/centre/activity_marks.h"
#include "game/home/daily_popup.h"
#include "names/Activities.h"
#include "tests/fixtures/veteran_test.h"

namespace vyn {
namespace {

using SignInTest = VeteranTest;

TEST_F(SignInTest, OnceADayAndFromTheStartEachMonth) {
  const auto dayOfMonth = [this] {
    return ServerCalendar(server::startOfDay(server::dayOf(world().now()))).day();
  };
  while (dayOfMonth() > 26) sleep(OneDaySec);  // two more are to come
  walkTo("sign_in");
  const int before = model<SignIn>().signTimes;
  play("sign_btn, see_awards");
  EXPECT_FALSE(isShown("sign_btn"));
  EXPECT_FALSE(activityMarks().getRedMarkMap(Activities::DailySignIn).state &
               ActivityMarks::GET_AWARD_STATE);
  EXPECT_TRUE(world().ask(mid::SIGN, asked(mid::SIGN)[0]).has("error_code"));

  play("sleep 2d, wait 1, sign_btn, see_awards");
  EXPECT_EQ(text("times"), "Sign-ins this month: " + std::to_string(before + 2));
  play("sleep 31d, wait 1");
  EXPECT_EQ(text("times"), "Sign-ins this month: 0");
}

TEST_F(SignInTest, AnAwardThatTheReplyLacksIsStillGranted) {
  player().edit("sign_in").set("times", 1);
  walkTo("sign_in");
  wire().interceptOnce(mid::SIGN, [](const auto& ask) {
    ask();
    return HttpReply{200, "{}"};
  });
  play("sign_btn, wait 2");
  expectSameBelongings();
}

TEST_F(SignInTest, TheMonthsHeroComesOnItsDay) {
  player().edit("sign_in").set("times", 20);
  walkTo("sign_in");
  EXPECT_EQ(model<SignIn>().signHeroPos, 21);
  play("sign_btn, wait 1");
  EXPECT_EQ(model<SignIn>().signTimes, 21);
  EXPECT_TRUE(isOpen("summon_hero"));
}

TEST_F(SignInTest, EachGreetingContinuesWhenItHasClosedOrHasNothingToShow) {
  play("wait 0");
  auto greet = [this](DailyPopup::Order order, const char* steps) {
    int handedOn = 0;
    for (const DailyPopup& popup : Registered<DailyPopup>::all()) {
      if (popup.order == order) popup.show([&] { ++handedOn; });
    }
    play("wait 1");
    EXPECT_EQ(handedOn, *steps ? 0 : 1) << order;
    if (*steps) play(steps);
    EXPECT_EQ(handedOn, 1) << order;
  };
  greet(DailyPopup::SignIn, "see_awards, sign_in/close");
  greet(DailyPopup::SignIn, "");
  greet(DailyPopup::Welfare, "walfare_activities/close");
  greet(DailyPopup::SevenDayLogin, "");
}

}  // namespace
}  // namespace vyn
