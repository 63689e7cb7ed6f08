#include "base/tables/translation.h"
#include "game/activities/centre/activity_list.h"
#include "names/Activities.h"
#include "server/belongings.h"
#include "server/people.h"
#include "tests/fixtures/veteran_test.h"

namespace vyn {
namespace {

class RecallTest : public VeteranTest {
 protected:
  const Value& info() { return activityList().details(Activities::Recall)["base_info"]; }
};

TEST_F(RecallTest, APlayerIsWelcomedBackAfterFourteenDaysAndNotBefore) {
  play("log_in, sleep 13d, wait 1");
  EXPECT_EQ(info()["recall_time"].integer(), 0);
  play("sleep 14d, wait 1");
  EXPECT_GT(info()["recall_time"].integer(), 0);
  play("go_home, activity_page 1368, activity_recall");
  EXPECT_TRUE(isShown("activity_recall/pages[2]/red_point")) << "the window begins on another page";
  play("pages[2], activity_recall/awards[1]/claim, see_awards");
  EXPECT_FALSE(isShown("activity_recall/pages[2]/red_point"));
  // The missions also last fourteen days. After that, the player is like all others.
  for (int day = 0; day < 14; ++day) play("sleep 1d, wait 1");
  EXPECT_EQ(info()["recall_time"].integer(), 0);
  EXPECT_FALSE(isShown("activity_recall/pages[3]"));
  EXPECT_NE(text("activity_recall/down_time_txt"), "");
}

TEST_F(RecallTest, TheDayOfTheReturnCountsOnce) {
  const auto daysHere = [] {
    return activityList().details(Activities::Recall)["mission_info"]["counts"]["5"].integer();
  };
  play("log_in, sleep 5d, wait 1, sleep 14d, wait 1");
  EXPECT_EQ(daysHere(), 1);
  play("sleep 1d, wait 1");
  EXPECT_EQ(daysHere(), 2);
  play("sleep 16d, wait 1");
  EXPECT_EQ(daysHere(), 1) << "a new absence begins a new round";
  EXPECT_GT(info()["recall_time"].integer(), 0);
}

TEST_F(RecallTest, OneCallerIsNamedOnce) {
  walkTo("activity_recall.search");
  play("type typed lamplighter, search_btn, wait 0.3");
  EXPECT_EQ(text("toast/message"), tr("SEARCH_NONE_TEXT")) << "it is the player's own name";
  const Value caller = server::neighbour(5);
  play("type typed " + std::to_string(caller["player_id"].integer()) + ", search_btn, wait 1");
  EXPECT_EQ(text("people[1]/name_txt"), caller["player_name"].text());
  play("people[1]/sure_btn, wait 1");
  EXPECT_EQ(text("edit_desc"), caller["player_id"].text());
  EXPECT_FALSE(isShown("search_btn"));
  EXPECT_EQ(errorCodeOf(mid::RECALL_PLAYER_SURE,
                        {{"recalled_player", server::neighbour(6)["player_id"]}}),
            server::notPossible);
}

}  // namespace
}  // namespace vyn
