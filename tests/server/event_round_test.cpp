#include <gtest/gtest.h>

#include "base/tables/misc.h"
#include "engine/core/singleton.h"
#include "engine/files/files.h"
#include "engine/files/paths.h"
#include "game/activities/centre/activity.h"
#include "names/Activities.h"
#include "names/mid.h"
#include "server/answers/activities/activity_rounds.h"
#include "server/belongings.h"
#include "server/deeds.h"
#include "server/veteran.h"

namespace server {
namespace {

class EventRoundTest : public testing::Test {
  struct Tables {
    Tables() { engine::files().setSearchFolders({engine::contentFolder()}); }
  } tables_;

 protected:
  ~EventRoundTest() override { engine::endRun(); }
  void sleep(int days) {
    world.moveClock(days * OneDaySec);
    world.passTime();
  }
  int errorCodeOf(Value& (*details)(World&, int)) {
    try {
      details(world, vyn::Activities::FISH);
      return 0;
    } catch (const Refusal& refusal) {
      return refusal.code;
    }
  }
  int64_t counted() {
    countDeed(world.player, {.name = "test_deed"});
    return activityRecord(world, vyn::Activities::FISH)["details"]["test_count"].integer();
  }

  World world{{.now = [] { return int64_t{1'798'400'000}; }}};
};

// The reef's league is played for seven days, and has one more for spending.
TEST_F(EventRoundTest, TheClosingDaysCountNothingAndOnlyLetSpend) {
  const vyn::Registered<vyn::Activity> counts{
      {.id = vyn::Activities::FISH, .counts = {{"test_count", "test_deed"}}}};
  makeVeteran(world);
  prepare(world, "event", Value::list({vyn::Activities::FISH}));
  EXPECT_EQ(errorCodeOf(playableDetails), 0);
  sleep(6);
  EXPECT_EQ(counted(), 1);
  sleep(1);
  EXPECT_EQ(counted(), 1);
  EXPECT_EQ(errorCodeOf(playableDetails), eventIsOver);
  EXPECT_EQ(errorCodeOf(activityDetails), 0);
  sleep(1);
  EXPECT_EQ(errorCodeOf(activityDetails), eventIsOver);
}

// The lake with its candles asks each morning whether the term has begun.
TEST_F(EventRoundTest, AnEventHasOneFirstDayAlsoWhenAnotherAsksAboutIt) {
  const vyn::Registered<vyn::Activity> counts{
      {.id = vyn::Activities::NewTerms, .counts = {{"test_days", deed::daysPassed}}}};
  makeVeteran(world);
  prepare(world, "event", Value::list({vyn::Activities::NewCandle}));
  prepare(world, "event", Value::list({vyn::Activities::NewTerms, 1}));
  activityRecord(world, vyn::Activities::NewCandle);
  sleep(1);
  EXPECT_EQ(activityRecord(world, vyn::Activities::NewTerms)["details"]["test_days"].integer(), 1);
  sleep(1);
  EXPECT_EQ(activityRecord(world, vyn::Activities::NewTerms)["details"]["test_days"].integer(), 2);
}

// The clock of the machine was behind for a moment.
TEST_F(EventRoundTest, ADayThatEndsTwicePaysOnce) {
  makeVeteran(world);
  prepare(world, "event", Value::list({vyn::Activities::HeroSelling}));
  prepare(world, "charged_for_heroes");
  for (const int days : {-40, 40}) {
    world.moveClock(days * OneDaySec);
    world.passTime();
    activityRecord(world, vyn::Activities::HeroSelling);
  }
  const auto& mails = world.player["mails"].items();
  EXPECT_EQ(std::ranges::count(mails, Value("A Hero a Day"),
                               [](const Value& letter) { return letter["title"]; }),
            1);
}

TEST_F(EventRoundTest, ABeginnerWhoBuysCrystalsGetsTheNetsForThemWhenOldEnough) {
  const int net = vyn::tables::misc->summerGoldFishNetItem;
  prepare(world, "event", Value::list({vyn::Activities::Summer}));
  const Value session{{"token", world.ask(vyn::mid::RETRIEVE_TOKEN)["token"]}};
  activityRecord(world, vyn::Activities::Summer);
  charge(world.player, vyn::tables::misc->summerGoldFishRechargeCost);
  world.ask(vyn::mid::LOAD_BACKPACK, session);
  EXPECT_EQ(itemCount(world.player, net), 0);
  world.player.set("lev", 30);
  world.ask(vyn::mid::LOAD_BACKPACK, session);
  EXPECT_EQ(itemCount(world.player, net), vyn::tables::misc->summerGoldFishRechargeNum);
}

}  // namespace
}  // namespace server
