#include "tests/game/activities/centre/kept_reply.h"

#include "game/activities/centre/award_list.h"

namespace vyn {

TEST_P(ReplyKeptTest, IsTheStateFromThenOn) {
  const KeptReply& row = GetParam();
  run({timed(row.activity, row.before)});
  ASSERT_NE(toJson(row.read()), toJson(row.then));
  server.on(row.mid, row.reply);
  row.ask();
  server.answer();
  EXPECT_EQ(toJson(row.read()), toJson(row.then));
}

namespace {

class ClaimTest : public ActivityTest {
 protected:
  static AwardStep::State stateOfStep(size_t place) {
    return stepsOf(Activities::Charge).at(place).state();
  }
  void claimSecond() { activityList().claim(Activities::Charge, stepsOf(Activities::Charge)[1]); }
  static Value recordWith(const char* taken) {
    return timed(Activities::Charge, {{"charge_count", 100'000}, {"is_awards", taken}});
  }
};

TEST_F(ClaimTest, AClaimedAwardIsTaken) {
  run({recordWith("0|0|0|0|0|0")});
  server.on(mid::GET_ACTIVITY_REWARD, {{"awards", Value::list()}});
  claimSecond();
  server.answer();
  EXPECT_EQ(stateOfStep(0), AwardStep::Ready);
  EXPECT_EQ(stateOfStep(1), AwardStep::Taken);
}

TEST_F(ClaimTest, AGiftWithoutAFlagIsNeitherReadyNorClaimed) {
  run({timed(Activities::TwoYears, {{"base_info", {{"stars", 8}}}})});
  const std::vector<Claim> gifts = claimsOf(Activities::TwoYears, "two_years_stars");
  EXPECT_TRUE(gifts.at(1).isReady());
  EXPECT_FALSE(gifts.at(2).isReady() || gifts.at(2).isClaimed);
  EXPECT_EQ(stateOf(Activities::TwoYears), 0)
      << "it isn't known whether the gift was claimed, so nothing is marked";
}

TEST_F(ClaimTest, AnEmptyMapMayComeAsAList) {
  run({timed(Activities::SuperRich, Value::list())});
  activityList().mergeDetails(Activities::SuperRich, {{"base_info", Value::list()}});
  activityList().mergeDetails(Activities::SuperRich, {{"base_info.stamps", 40}});
  EXPECT_EQ(activityList().details(Activities::SuperRich)["base_info"]["stamps"].toInt(), 40);
}

TEST_F(ClaimTest, AListThatWasOvertakenByAClaimIsLoadedAgain) {
  run({recordWith("0|0|0|0|0|0")});
  server.on(mid::ACTIVITIES, [this](const Value&) -> Value {
    return {{"list", std::exchange(records, {recordWith("0|1|0|0|0|0")})}};
  });
  server.on(mid::GET_ACTIVITY_REWARD, {{"awards", Value::list()}});
  auto& network = static_cast<FakeHttp&>(http());
  network.delay = 1;
  activityList().loadActivities();
  network.delay = 0;
  claimSecond();
  passTime(2);
  EXPECT_EQ(stateOfStep(1), AwardStep::Taken);
}

}  // namespace
}  // namespace vyn
