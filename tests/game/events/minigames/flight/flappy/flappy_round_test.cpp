#include "game/events/minigames/flight/flappy/flappy_bird.h"
#include "game/state/player/self_player.h"
#include "tests/fixtures/marks.h"
#include "tests/fixtures/veteran_test.h"
#include "tests/game/activities/centre/kept_reply.h"

namespace vyn {
namespace {

class FlappyRoundTest : public VeteranTest {
 protected:
  FlappyBird& bird() { return model<FlappyBird>(); }
  // A scored flight through this many gates, from the main window and back there.
  void fly(int gates) {
    play("btn_start, fly " + std::to_string(gates) +
         ", return_btn, until flappy_bird_result, flappy_bird_result/close, until "
         "flappy_bird_main");
  }
  const Value* letter(std::string_view title) {
    for (const Value& mail : player()["mails"]) {
      if (mail["title"].text() == title) return &mail;
    }
    return nullptr;
  }
};

TEST_F(FlappyRoundTest, TenDaysFromTheFirstFlightToThePrizes) {
  play("given event 1404 1, activity_page 1404, sleep 1d, wait 1, go_home");
  play("activity_page 1404, flappy_bird_main");
  for (int flight = 0; flight < 3; ++flight) fly(6);
  EXPECT_EQ(text("text_left_times"), "Flights left today: 0");
  EXPECT_GE(bird().rankInfo()["score"].integer(), 600);
  EXPECT_GT(bird().rankInfo()["self_rank"].toInt(), 0);
  play("btn_start");
  EXPECT_EQ(text("toast/message"), "No flights are left today. Practice is always free.");

  // Three games unlock the second partner for nothing.
  EXPECT_FALSE(bird().isUnlocked(2));
  const int64_t crystals = selfPlayer().crystal;
  play("list_hero[2], list_hero[2]");
  EXPECT_TRUE(bird().isUnlocked(2));
  EXPECT_EQ(bird().heroIndex, 2);
  EXPECT_EQ(selfPlayer().crystal, crystals);

  EXPECT_TRUE(isMarked("btn_mission"));
  // What is done leaves the list, so the next one moves up.
  play("btn_mission, daily_list[1], daily_list[1], daily_list[1]");
  EXPECT_EQ(bird().place().points, 40);
  play("pages[2], btn_buy_level");
  EXPECT_NE(text("common_alert/text").find("20 crystals"), std::string::npos);
  play("common_alert/right");
  EXPECT_EQ(selfPlayer().crystal, crystals - 20);
  EXPECT_EQ(text("flappy_bird_mission/lev_txt"), "1");
  EXPECT_TRUE(isMarked("pages[2]"));
  const int64_t gold = selfPlayer().mana;
  play("btn_one_key_get, see_awards");
  EXPECT_EQ(selfPlayer().mana, gold + 15'000);
  EXPECT_FALSE(isMarked("pages[2]"));
  EXPECT_NE(errorCodeOf(mid::FLAPPY_BIRD_POINT_AWARD), 0);

  // The captain's wings open the second row, also for levels that were reached before.
  play("btn_jinjie_unlock, bags[1], buy_btn, @OK, wait 2, see_awards, vip_recharge/close");
  play("btn_mission, pages[2], btn_one_key_get, see_awards");
  EXPECT_EQ(bird().place().awardStepSpecial, 1);
  EXPECT_EQ(selfPlayer().mana, gold + 15'000 + 20'000);
  play("flappy_bird_mission/close");

  play("sleep 1d, wait 1");
  EXPECT_EQ(text("text_left_times"), "Flights left today: 3");
  play("go_home, sleep 9d, wait 1");
  const Value* prize = letter("Wings over the Isles");
  EXPECT_TRUE(prize);
  play("sleep 2d, wait 1, activity_page 1404, flappy_bird_main");
  EXPECT_EQ(bird().place().points, 0);
  EXPECT_TRUE(bird().isUnlocked(2)) << "she flies in the next season, too";
}

TEST_F(FlappyRoundTest, AFlightWhoseStartGetsNoReplyCountsOnce) {
  play("activity_page 1404, flappy_bird_main, lose_reply FLAPPY_BIRD_START_GAME, btn_start");
  play("common_alert/left, wait 1");
  EXPECT_EQ(text("text_left_times"), "Flights left today: 2");
  fly(2);
  EXPECT_EQ(text("text_left_times"), "Flights left today: 2");
  EXPECT_GT(bird().rankInfo()["score"].integer(), 0);
  fly(2);
  EXPECT_EQ(text("text_left_times"), "Flights left today: 1");
}

// What no thumb can have done is refused, and doesn't count.
TEST_F(FlappyRoundTest, TheServerAcceptsOnlyWhatTheFlightTimeAllows) {
  play("activity_page 1404, flappy_bird_main");
  auto end = [this](int score, int gates) {
    return errorCodeOf(
        mid::FLAPPY_BIRD_END_GAME,
        {{"hero_idx", 1}, {"score", score}, {"cross_num", gates}, {"skill_num", 0}, {"coin", 0}});
  };
  EXPECT_NE(end(100, 1), 0) << "no flight was begun";
  EXPECT_NE(errorCodeOf(mid::FLAPPY_BIRD_START_GAME, {{"hero_idx", 3}}), 0)
      << "the partner is locked";
  EXPECT_EQ(errorCodeOf(mid::FLAPPY_BIRD_START_GAME, {{"hero_idx", 1}}), 0);
  play("wait 12");
  EXPECT_NE(end(100, 60), 0);
  EXPECT_NE(end(90'000, 3), 0);
  EXPECT_NE(end(-1, 0), 0);
  EXPECT_EQ(end(300, 3), 0);
  EXPECT_NE(end(300, 3), 0) << "a flight has only one result";
  restart();
}

FlappyBird& flappy() { return model<FlappyBird>(); }
Value flappyPoints() { return flappy().place().points; }
const Value season{
    {"base_info", {{"challenge_times", 1}, {"points", 1}, {"status", std::vector{1, 0, 0, 0}}}},
    {"mission_list", Value::list({{{"mission_id", 1}, {"is_award", 0}}})},
    {"rank_info", {{"score", 1}}}};
KeptReply inTheAir(const char* name, int mid, Value reply, std::function<void()> ask,
                   std::function<Value()> read, Value then) {
  return {name,           Activities::FlappyBird, season,         mid, std::move(reply),
          std::move(ask), std::move(read),        std::move(then)};
}

const KeptReply flappyReplies[] = {
    inTheAir(
        "FlightsLeft", mid::FLAPPY_BIRD_GET_INFO, {{"base_info", {{"challenge_times", 3}}}},
        [] { flappy().getInfo(); }, [] { return flappy().challengeTimes(); }, 3),
    inTheAir(
        "TheRankAfterAFlight", mid::FLAPPY_BIRD_END_GAME,
        {{"points", 1}, {"mission_list", Value::list()}, {"rank_info", {{"score", 9}}}},
        [] { flappy().endGame(1, 9, 9, 0, 0); }, [] { return flappy().rankInfo()["score"]; }, 9),
    inTheAir(
        "ThePointsAfterAFlight", mid::FLAPPY_BIRD_END_GAME, {{"points", 5}},
        [] { flappy().endGame(1, 9, 9, 0, 0); }, flappyPoints, 5),
    inTheAir(
        "ClaimedLevels", mid::FLAPPY_BIRD_POINT_AWARD,
        {{"awards", Value::list()}, {"award_step_n", 2}, {"award_step_s", 0}},
        [] { flappy().getPointAward(); }, [] { return flappy().place().awardStepNormal; }, 2),
    inTheAir(
        "BoughtPoints", mid::FLAPPY_BIRD_POINT_BUY, {{"points", 5}}, [] { flappy().buyPoint(4); },
        flappyPoints, 5),
    inTheAir(
        "ANewPartner", mid::FLAPPY_BIRD_UNLOCK_HERO, {{"status", std::vector{1, 1, 0, 0}}},
        [] { flappy().unlockHero(2); }, [] { return flappy().isUnlocked(2); }, true),
    inTheAir(
        "PointsOfAMission", mid::FLAPPY_BIRD_GET_AWARD, {{"points", 5}},
        [] { flappy().getAward(1); }, flappyPoints, 5),
    inTheAir(
        "AClaimedMission", mid::FLAPPY_BIRD_GET_AWARD, {{"points", 5}},
        [] { flappy().getAward(1); }, [] { return flappy().missions().at(0).isAwarded; }, true)};
INSTANTIATE_TEST_SUITE_P(FlappyBird, ReplyKeptTest, testing::ValuesIn(flappyReplies), nameOfKept);

}  // namespace
}  // namespace vyn
