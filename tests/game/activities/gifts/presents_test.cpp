#include "base/names/constants.h"
#include "names/mid.h"
#include "server/deeds.h"
#include "tests/fixtures/veteran_test.h"

namespace vyn {
namespace {

class PresentsTest : public VeteranTest {
 protected:
  int64_t taken(int event) {
    return player()["activities"][std::to_string(event)]["details"]["is_awarded"].integer();
  }
};

TEST_F(PresentsTest, EachFriendGetsOneADayAndThreeBringAThankYou) {
  play("activity_page 1396, send_chocolates, people_list/people[1]/act, wait 1");
  EXPECT_FALSE(node("people_list/people[1]/act").as<Button>()->isEnabled());
  const Value friendID = asked(mid::GET_ACTIVITY_REWARD).at(0)["player_id"];
  const auto give = [this](const Value& friendID) {
    return errorCodeOf(mid::GET_ACTIVITY_REWARD,
                       {{"activity_id", 1396}, {"player_id", friendID}, {"gift_index", 1}});
  };
  EXPECT_NE(give(friendID), 0);
  EXPECT_NE(give(1), 0) << "the player isn't a friend";
  play("people_list/people[2]/act, wait 1, people_list/people[3]/act, wait 1");
  play("activity_page 1396, awards[1]/claim, wait 1");
  EXPECT_EQ(taken(1396), 1);
}

TEST_F(PresentsTest, TheOwlThanksForJoiningTwice) {
  play("activity_page 1425, @ACTIVITY_GO_FUNDING, fundings[1]/btn, wait 1");
  play("\"Start one\", fundings[1]/btn, wait 1, go_home, activity_page 1425");
  play("awards[1]/claim, see_awards");
  EXPECT_EQ(taken(1425), 1);
}

TEST_F(PresentsTest, TheGoalOfAWeekPaysOnceTheWeekIsOver) {
  play("activity_page 1377");
  server::countDeed(player(), {.name = deed::fightWon, .kind = 1, .count = 50});
  const Value claim{{"activity_id", 1377}, {"award_id", 1}};
  EXPECT_NE(errorCodeOf(mid::GET_ACTIVITY_REWARD, claim), 0);
  sleep(7 * OneDaySec);
  restart();
  play("activity_page 1377, awards[1]/claim, wait 1");
  EXPECT_EQ(taken(1377), 1);
}

TEST_F(PresentsTest, ChoosingAFriendForAWeekNeedsAConfirmation) {
  const auto chosen = [this] { return player()["activities"]["1312"]["details"]["hero"].toInt(); };
  play("activity_page 1312, awards[2]/claim, wait 1");
  EXPECT_EQ(chosen(), 0);
  play("@OK, wait 1");
  EXPECT_NE(chosen(), 0);
}

}  // namespace
}  // namespace vyn
