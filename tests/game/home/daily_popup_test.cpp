#include "base/names/constants.h"
#include "game/activities/centre/welfare.h"
#include "names/GuideStoryType.h"
#include "tests/fixtures/veteran_test.h"

namespace vyn {
namespace {

using DailyPopups = VeteranTest;

TEST_F(DailyPopups, EachWaitsForTheOneBeforeAndAllComeOnceInARun) {
  play("log_in, until pic_notice, wait 3");
  EXPECT_TRUE(asked(mid::SIGN).empty());
  play("pic_notice/close, until sign_in");
  goHome();
  play("fight 317001, go_home, wait 2");
  EXPECT_EQ(asked(mid::GET_PIC_NOTICE_INFO).size(), 1u);
  EXPECT_EQ(asked(mid::SIGN).size(), 1u);
}

TEST_F(DailyPopups, ThePostersAreNoNewsTomorrow) {
  play("log_in, until pic_notice");
  sleep(OneDaySec);
  kill();
  play("log_in, until sign_in");
}

TEST_F(DailyPopups, NoticesThatFailAreNothingToShow) {
  play("to_login, refuse GET_PIC_NOTICE_INFO, login/start, until sign_in");
  goHome();
}

TEST_F(DailyPopups, NoneFollowsThePlayerIntoAFight) {
  play("log_in, until pic_notice, fight 317001, wait 2");
  EXPECT_TRUE(asked(mid::SIGN).empty());
}

TEST_F(DailyPopups, NoneComesWhileTheFirstGuideLeads) {
  player().set("guide_id", GuideStoryType::GUIDE_CAMPAIGN_START);
  play("log_in, wait 3");
  EXPECT_TRUE(asked(mid::GET_PIC_NOTICE_INFO).empty());
}

TEST_F(DailyPopups, OnlyTheNewerGiftsOfTheFirstDaysAreOfferedByThemselves) {
  logIn();
  onOpenSevenDayLogin();
  play("until walfare_activities");
  EXPECT_FALSE(isOpen("seven_day_login"));
}

}  // namespace
}  // namespace vyn
