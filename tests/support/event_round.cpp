#include "tests/support/event_round.h"

#include "base/time/server_time.h"
#include "game/activities/centre/activity_list.h"
#include "game/activities/centre/award_list.h"
#include "game/activities/centre/season_table.h"
#include "names/CampaignType.h"
#include "server/deeds.h"

namespace vyn {

void EventRoundTest::turnToPage() { play("activity_page " + std::to_string(event_)); }

void EventRoundTest::takeAll() {
  for (size_t place = 1; place <= stepsOf(event_).size(); ++place) {
    const AwardStep step = stepsOf(event_)[place - 1];
    if (step.state() != AwardStep::Ready || !step.isFree()) continue;
    play("awards[" + std::to_string(place) + "]/claim, see_awards");
  }
}

void EventRoundTest::beBusy() {
  const auto count = [this](std::string_view name, int64_t times) {
    server::countDeed(player(), {.name = name, .kind = CampaignType::NORMAL, .count = times});
  };
  count(deed::fightWon, 20);
  count(deed::spentEnergy, 120);
  count(deed::missionClaimed, 8);
  count(deed::skillRaised, 8);
  turnToPage();
  play("wait 2, go_home");  // past what the deeds have brought besides
  turnToPage();
}

void EventRoundTest::hearOfIt() {
  const std::string event = std::to_string(event_);
  const bool isAnnounced = tables::season->size(event_) != "small";
  play("given event " + event + (isAnnounced ? " 2" : " 0") + ", activity_page " + event);
  if (isAnnounced) {
    EXPECT_NE(text("time").find("Begins in"), std::string::npos) << text("time");
    nextDay(2);
  }
  EXPECT_NE(text("time").find("Ends in"), std::string::npos) << text("time");
}

void EventRoundTest::nextDay(int days) {
  play("go_home");
  for (int day = 0; day < days; ++day) play("sleep 00:00, sleep 12:00");
  play("wait 1");
  turnToPage();
}

void EventRoundTest::seeItEnd() {
  const int64_t left =
      activityList().getActivityInfo(event_)["end_time"].integer() - serverTime().getServerTime();
  nextDay(static_cast<int>((left + 86'399) / 86'400));
  EXPECT_EQ(text("time"), tr("ACTIVITY_FINISHED"));
}

void EventRoundTest::seeItBeginAnew() {
  nextDay(2);
  EXPECT_NE(text("time").find("Ends in"), std::string::npos) << text("time");
}

const Value& EventRoundTest::details() {
  return std::as_const(player())["activities"][std::to_string(event_)]["details"];
}

}  // namespace vyn
