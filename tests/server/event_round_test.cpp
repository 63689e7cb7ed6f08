#include <gtest/gtest.h>

#include "engine/core/singleton.h"
#include "engine/files/files.h"
#include "engine/files/paths.h"
#include "game/activities/centre/activity.h"
#include "names/Activities.h"
#include "server/answers/activities/running.h"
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
    game.moveClock(days * 86'400);
    game.passTime();
  }
  int refusalOf(Value& (*details)(Game&, int)) {
    try {
      details(game, vyn::Activities::FISH);
      return 0;
    } catch (const Refusal& refusal) {
      return refusal.code;
    }
  }
  int64_t counted() {
    countDeed(game.player, {.name = "test_deed"});
    return activityRecord(game, vyn::Activities::FISH)["details"]["test_count"].integer();
  }

  Game game{{.now = [] { return int64_t{1'798'400'000}; }}};
};

// The reef's league is played for seven days, and has one more for spending.
TEST_F(EventRoundTest, TheClosingDaysCountNothingAndOnlyLetSpend) {
  const vyn::Registered<vyn::Activity> counts{
      {.id = vyn::Activities::FISH, .counts = {{"test_count", "test_deed"}}}};
  makeVeteran(game);
  prepare(game, "event", Value::list({vyn::Activities::FISH}));
  EXPECT_EQ(refusalOf(playedDetails), 0);
  sleep(6);
  EXPECT_EQ(counted(), 1);
  sleep(1);
  EXPECT_EQ(counted(), 1);
  EXPECT_EQ(refusalOf(playedDetails), eventIsOver);
  EXPECT_EQ(refusalOf(activityDetails), 0);
  sleep(1);
  EXPECT_EQ(refusalOf(activityDetails), eventIsOver);
}

}  // namespace
}  // namespace server
