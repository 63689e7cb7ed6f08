#include "game/activities/centre/activity.h"
#include "names/Activities.h"
#include "tests/game/activities/centre/activity_test.h"

namespace vyn {
namespace {

using UnknownTriesTest = ActivityTest;

TEST_F(UnknownTriesTest, PagesOfGamesShowNoTriesBeforeTheServerSendsThem) {
  for (int game : {Activities::CARD_MATCH, Activities::FlappyBird, Activities::Sandbag}) {
    run({timed(game)});
    for (const Activity* row : Activity::rowsOf(game)) {
      if (row->status) EXPECT_EQ(row->status(activityList().details(game)), "") << game;
    }
  }
}

}  // namespace
}  // namespace vyn
