#include <algorithm>

#include "engine/files/files.h"
#include "engine/files/paths.h"
#include "game/events/minigames/flight/sandbag/throw_sandbag.h"
#include "names/Activities.h"
#include "tests/fixtures/event_round.h"
#include "tests/game/activities/centre/kept_reply.h"
#include "walks/features/sandbag_pilot.h"

namespace vyn {
namespace {

struct Evening {
  int survived = 0;  // of a hundred games
  int caught = 0;
};
// Played by somebody careful who sees everything `late` steps late.
Evening play(size_t late) {
  Evening evening;
  for (uint64_t seed = 0; seed < 100; ++seed) {
    engine::Dice dice;
    dice.setSeed(seed);
    SandbagField field({.gifts = {11, 11, 13, 11, 12}, .event = 3}, dice);
    std::vector<float> wishes(late + 1, SandbagField::laneY(1));
    while (!field.isOver()) {
      std::rotate(wishes.begin(), wishes.begin() + 1, wishes.end());
      wishes.back() = laneToDodge(field);
      field.follow(wishes.front());
      field.step();
    }
    evening.survived += field.secondsLeft() <= 0;
    evening.caught += static_cast<int>(field.caught().size());
    EXPECT_LE(field.score(), SandbagField::maxPoints);
  }
  return evening;
}

TEST(SandbagFieldTest, ThereIsAlwaysAWayOut) {
  files().setSearchFolders({contentFolder()});
  EXPECT_GE(play(0).survived, 95);
  const Evening ordinary = play(9);  // 0.15 seconds, for somebody who looks ahead
  EXPECT_TRUE(ordinary.survived >= 50 && ordinary.survived <= 90) << ordinary.survived;
  EXPECT_GE(ordinary.caught, 300);
  endRun();
}

struct SandbagRoundTest : EventRoundTest {
  SandbagRoundTest() : EventRoundTest(Activities::Sandbag) {}
};

TEST_F(SandbagRoundTest, AnEveningWithAFriend) {
  play("activity_page 1405, throw_sandbag, btn_friend, people_list/people[1]/act");
  ThrowSandbag& sandbag = model<ThrowSandbag>();
  EXPECT_NE(sandbag.inviteFriendID, 0);
  play("btn_start, dodge 5");
  EXPECT_EQ(sandbag.inviteFriendID, 0);
  EXPECT_NE(sandbag.gameFriendID, 0);
  const Value crowned{{"score", 100}, {"balls", Value::List(8, 11)}};
  EXPECT_NE(errorCodeOf(mid::SANDBAG_RESULT, crowned), 0) << "fewer balls have flown by";
  play("dodge 40, wait 2, see_awards");
  EXPECT_EQ(sandbag.gameFriendID, 0);
  EXPECT_EQ(text("throw_sandbag/left_times"), "Games left today: 2");
  EXPECT_GT(sandbag.baseInfo()["best_score"].integer(), 0);
  for (int game = 0; game < 2; ++game) play("btn_start, dodge 40, wait 2, see_awards");
  play("btn_start");
  EXPECT_EQ(text("toast/message"), "The pillows are worn out for today.");
  EXPECT_NE(errorCodeOf(mid::SANDBAG_ENTER), 0);
  play("sleep 1d, wait 1");
  EXPECT_EQ(text("throw_sandbag/left_times"), "Games left today: 3");
}

TEST_F(SandbagRoundTest, AGameWhoseStartGetsNoReplyCountsOnce) {
  for (const char* request : {"SANDBAG_ENTER", "SANDBAG_START"}) {
    play("go_home, activity_page 1405, throw_sandbag");
    const int left = model<ThrowSandbag>().gamesLeft();
    play(std::string("lose_reply ") + request + ", btn_start, common_alert/left, wait 1");
    play("btn_start, dodge 40");
    EXPECT_NE(text("throw_sandbag/event_text").find("points, and"), std::string::npos);
    play("wait 2, see_awards");
    EXPECT_EQ(model<ThrowSandbag>().gamesLeft(), left - 1) << request;
    EXPECT_FALSE(details().has("game"));
  }
}

TEST_F(SandbagRoundTest, ThePillowsThatFlyWhenTheWeekEndsStillCount) {
  skipToStart();
  for (int day = 1; day <= 6; ++day) {
    play("throw_sandbag, btn_start, dodge 40, wait 2, see_awards");
    nextDay();
  }
  EXPECT_GT(details()["base_info"]["best_score"].integer(), 0);
  play("throw_sandbag, btn_start, dodge 5, sleep 1d, field, wait 45, see_awards");
  EXPECT_FALSE(details().has("game")) << "its result was taken";
  skipToEnd();
  skipToNextRound();
  EXPECT_EQ(details()["base_info"]["best_score"].integer(), 0);
}

ThrowSandbag& pillows() { return model<ThrowSandbag>(); }
Value gamesToday() { return pillows().baseInfo()["daily_count"]; }
Value friendsComing() { return pillows().friendInfos()[0]["invited_time"]; }
const Value evening{
    {"base_info", {{"daily_count", 0}}},
    {"friend_infos",
     Value::list({{{"player_info", {{"player_id", 100'007}}}, {"invited_time", 0}}})}};
KeptReply withPillows(const char* name, int mid, Value reply, std::function<void()> ask,
                      std::function<Value()> read) {
  return {name,           Activities::Sandbag, evening, mid, std::move(reply),
          std::move(ask), std::move(read),     1};
}

const KeptReply sandbagReplies[] = {
    withPillows(
        "GamesOfTheDay", mid::SANDBAG_INFO,
        {{"base_info", {{"daily_count", 1}}}, {"friend_infos", Value::list()}},
        [] { pillows().loadInfo(); }, gamesToday),
    withPillows(
        "ABegunGame", mid::SANDBAG_ENTER, Value::record(), [] { pillows().beginGame({}); },
        gamesToday),
    withPillows(
        "AFriendWhoComes", mid::SANDBAG_ENTER, Value::record(),
        [] {
          pillows().inviteFriendID = 100'007;
          pillows().beginGame({});
        },
        friendsComing),
    withPillows(
        "AllFriends", mid::SANDBAG_FRIEND_INFO, Value::list({{{"invited_time", 1}}}),
        [] { pillows().refreshFriendList({}); }, friendsComing)};
INSTANTIATE_TEST_SUITE_P(Sandbag, ReplyKeptTest, testing::ValuesIn(sandbagReplies), nameOfKept);

}  // namespace
}  // namespace vyn
