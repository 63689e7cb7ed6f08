#include "game/events/anniversaries/fourth/claw/claw.h"

#include "game/events/anniversaries/fourth/claw/claw_tables.h"
#include "game/state/player/self_player.h"
#include "server/veteran.h"
#include "tests/fixtures/server_alone.h"
#include "tests/fixtures/veteran_test.h"
#include "tests/game/events/anniversaries/fourth/claw/claw_player.h"

namespace vyn {
namespace {

// -- Steering

TEST(ClawTest, TheRockerHasNineDirections) {
  const std::pair<Point, int> pushes[] = {
      {{0, 0}, 4},   {{0, 40}, 1},  {{0, -40}, 4},  {{0, -41}, 7}, {{40, 0}, 4},
      {{-40, 0}, 4}, {{41, 50}, 2}, {{-41, 50}, 0}, {{-80, 0}, 3}, {{99, -99}, 8}};
  for (const auto& [push, direction] : pushes) {
    EXPECT_EQ(Claw::directionOf(push), direction) << push.x << ", " << push.y;
  }
}

TEST(ClawTest, ItReachesEveryDollButNeverTheChute) {
  constexpr int awayFromPlayer = 1, left = 3, right = 5, towardsPlayer = 7, downLeft = 6;
  Claw claw(240);
  const auto steer = [&claw](int direction, int steps) {
    for (; steps > 0; --steps) claw.steer(direction);
    return claw.slot();
  };
  EXPECT_EQ(steer(Claw::still, 1), 9);
  EXPECT_EQ(steer(left, 100), 8);
  EXPECT_FLOAT_EQ(claw.place().x, -120);
  EXPECT_EQ(steer(right, 100), 12);
  EXPECT_EQ(steer(awayFromPlayer, 100), 7);
  EXPECT_EQ(steer(left, 100), 1);
  EXPECT_EQ(steer(towardsPlayer, 100), 1) << "the chute is there";
  EXPECT_DOUBLE_EQ(claw.scale(), 0.63);

  claw.goHome();
  steer(downLeft, 1);
  EXPECT_NEAR(claw.place().x, -8 / std::sqrt(2), 1e-4);
}

// -- Ten minutes of it

class ClawGamesTest : public server::ServerAlone {
 protected:
  ClawGamesTest() { server::prepare(world, "event", Value::list({1324})); }
};

TEST_F(ClawGamesTest, EverybodyCatchesSomethingAndAGoodEyeBringsMore) {
  const ClawPlayer careless{.reaction = 0.45, .hesitation = 1, .choosesWell = false};
  constexpr int games = 400;  // of which 95 and 71 % end with a doll
  const ClawResult first = playClaw(world, token, careless, games);
  const ClawResult good = playClaw(world, token, {}, games);
  for (const ClawResult& player : {first, good}) {
    EXPECT_GE(player.caught, 0.62 * games) << "most games end with a doll";
    EXPECT_GE(player.grabs, 1.8 * games) << "most games take more than one grab";
  }
  EXPECT_GE(good.worth, 2 * first.worth);
  EXPECT_LE(good.worth / good.games, 0.022) << "less than half of what the crystals are worth";
}

// -- By taps

class ClawMachineTest : public VeteranTest {
 protected:
  const Value& machine() { return player()["activities"]["1324"]["details"]["act_catch"]; }
  // Until the game is over.
  void grabAndGrab() {
    for (int i = 0; i < 40 && !isOpen("alert_award"); ++i) {
      play("wait 1");
      if (!isOpen("alert_award")) tap("btn_one");
    }
  }
};

TEST_F(ClawMachineTest, AGameEndsWithADollOrAConsolation) {
  walkTo("fourth_anni_ufocatcher");
  const int64_t coins = held(tables::clawMisc->coin);
  for (int game = 1; game <= 4; ++game) {
    play("btn_one, common_alert/right, wait 1, hold rocker, wait 0.5");
    release();
    EXPECT_EQ(text("btn_one"), tr("ACTIVITY_ANNI_UFOCATCHER_TIP9"));
    EXPECT_NE(errorCodeOf(mid::FOURTH_ANNI_UFOCATCHER_START_CATCH), 0) << "one game at a time";
    grabAndGrab();
    play("see_awards, wait 1");
    EXPECT_EQ(machine()["is_catching"].toInt(), 0);
    EXPECT_EQ(machine()["award_times"].toInt(), game);
  }
  EXPECT_EQ(held(tables::clawMisc->coin), coins - 4);
  EXPECT_NE(errorCodeOf(mid::FOURTH_ANNI_UFOCATCHER_CATCH, {{"idx", 3}, {"sub_id", 1}}), 0);
}

TEST_F(ClawMachineTest, ADollIsCaughtByHand) {
  const auto isCaught = [this] {
    return std::ranges::any_of(wire().exchanges, [](const Wire::Exchange& exchange) {
      return exchange.mid == mid::FOURTH_ANNI_UFOCATCHER_CATCH &&
             exchange.reply["is_success"].toInt() == 1;
    });
  };
  keep(tables::clawMisc->coin, 60);
  walkTo("fourth_anni_ufocatcher");
  for (int game = 1; !isCaught(); ++game) {
    ASSERT_LT(game, 60);
    play("play_claw, see_awards, wait 1");
  }
}

TEST_F(ClawMachineTest, TimeThatRunsOutBringsTheConsolation) {
  walkTo("fourth_anni_ufocatcher.playing");
  const int64_t gold = selfPlayer().mana;
  sleep(200);
  play("wait 4, see_awards");
  EXPECT_EQ(selfPlayer().mana, gold + 1000);
  EXPECT_TRUE(isShown("btn_reset"));
}

TEST_F(ClawMachineTest, AGameThatBreaksOffGoesOn) {
  walkTo("fourth_anni_ufocatcher.playing");
  restart();
  play("home activities, activity_page 1324, fourth_anni_main, game_btn, wait 1");
  EXPECT_EQ(text("btn_one"), tr("ACTIVITY_ANNI_UFOCATCHER_TIP9"));
  restart();
  sleep(200);
  const int64_t gold = player()["mana"].integer();
  play("home activities, activity_page 1324, fourth_anni_main, game_btn, wait 3, see_awards");
  EXPECT_EQ(player()["mana"].integer(), gold + 1000)
      << "the consolation comes even after the game's time has run out";
}

TEST_F(ClawMachineTest, AGameIsPlayedWhenTheReplyToItsStartIsLost) {
  walkTo("fourth_anni_ufocatcher");
  const int64_t coins = held(tables::clawMisc->coin);
  play("lose_reply FOURTH_ANNI_UFOCATCHER_START_CATCH, btn_one, common_alert/right, wait 1");
  play("until common_alert, common_alert/left, wait 1, btn_one, wait 1");
  EXPECT_EQ(text("btn_one"), tr("ACTIVITY_ANNI_UFOCATCHER_TIP9"));
  EXPECT_EQ(held(tables::clawMisc->coin), coins - 1);
}

TEST_F(ClawMachineTest, ACaughtDollIsKeptWhenTheReplyIsLost) {
  keep(tables::clawMisc->coin, 60);
  walkTo("fourth_anni_ufocatcher");
  for (int game = 1, hasCaught = 0; !hasCaught; ++game) {
    ASSERT_LT(game, 60);
    play("wait 1, btn_one, common_alert/right, wait 1, hold rocker, wait 0.5");
    release();
    play(
        "lose_reply FOURTH_ANNI_UFOCATCHER_CATCH, btn_one, until common_alert, common_alert/left, "
        "wait 3");
    hasCaught = machine()["is_catching"].toInt() == 0;
    if (!hasCaught) sleep(200);
    play("wait 16, see_awards");  // while the phone finds its network, requests repeat themselves
  }
  EXPECT_EQ(text("btn_one"), tr("ACTIVITY_ANNI_UFOCATCHER_TIP7"));
}

TEST_F(ClawMachineTest, TicketsCatchWithoutFailAndFillTheChest) {
  walkTo("fourth_anni_ufocatcher");
  const int64_t tickets = held(tables::clawMisc->ticket);
  play("modes[2], btn_ten, common_alert/right, wait 8, see_awards");
  EXPECT_EQ(held(tables::clawMisc->ticket), tickets - 10);
  play("btn_one, common_alert/right, wait 1");
  EXPECT_FALSE(node("btn_switch").as<Button>()->isEnabled()) << "while the claw moves";
  play("wait 8, see_awards");
  EXPECT_EQ(text("txt_gift"), "11/10");
  play("btn_switch, wait 1, gift, see_awards");
  EXPECT_EQ(text("txt_gift"), "1/10");
  const Value asked = this->asked(mid::FOURTH_ANNI_UFOCATCHER_CATCH_GET_EXTRA).back();
  EXPECT_EQ(asked["sub_id"].toInt(), 2);

  // What an animation hasn't shown yet is shown when the window closes.
  play("btn_one, common_alert/right, wait 1, top_sidebar/return_btn, common_alert/right, wait 1");
  EXPECT_TRUE(isOpen("alert_award"));
  play("see_awards");
}

TEST_F(ClawMachineTest, NewDollsGetDearerAndNeverFree) {
  EXPECT_EQ(clawRefreshPrice(0), 10);
  EXPECT_EQ(clawRefreshPrice(8), 50);
  EXPECT_EQ(clawRefreshPrice(9), 50);
  EXPECT_EQ(clawRefreshPrice(5000), 50);
  walkTo("fourth_anni_ufocatcher");
  const int64_t crystals = selfPlayer().crystal;
  play("btn_reset, common_alert/right, wait 1");
  EXPECT_EQ(selfPlayer().crystal, crystals - 10);
  EXPECT_EQ(machine()["refresh_times"].toInt(), 1);
}

}  // namespace
}  // namespace vyn
