#include "base/names/constants.h"
#include "base/tables/misc.h"
#include "base/text/progress.h"
#include "base/text/text.h"
#include "engine/widgets/list_view.h"
#include "game/activities/centre/activity_fields.h"
#include "game/events/anniversaries/third/fair.h"
#include "game/events/anniversaries/third/hammer/mole_game.h"
#include "game/state/player/deed_names.h"
#include "names/Activities.h"
#include "server/deeds.h"
#include "tests/fixtures/event_round.h"

namespace vyn {
namespace {

class FoundersFairTest : public EventRoundTest {
 protected:
  FoundersFairTest() : EventRoundTest(Activities::ThirdAnniversary) {}
  // The run may end in the meantime.
  void strikeMoles() {
    constexpr int blows = 12 * MoleGame::holes;
    for (int blow = 0; blow < blows && !isOpen("third_diglett_result"); ++blow) {
      play(format("third_diglett_hammer/hole_%d, wait 0.05", 1 + blow % MoleGame::holes));
    }
  }
};

TEST_F(FoundersFairTest, AWeakenedGuestShowsAnotherFigure) {
  const struct {
    int64_t left, limit;
    int stage;
  } cases[] = {{100, 100, 1}, {61, 100, 1}, {60, 100, 2}, {26, 100, 2},
               {25, 100, 3},  {0, 100, 3},  {5, 0, 1}};
  for (const auto& [left, limit, stage] : cases) {
    EXPECT_EQ(fair::bossStage(left, limit), stage) << left << " of " << limit;
  }
}

TEST_F(FoundersFairTest, AFightWithTheGuestCountsAndTakesADrumstick) {
  const int drumstick = tables::misc->thirdAnniversaryBossTicket;
  keep(drumstick, 2);
  walkTo("third_anniversary_boss");
  play("drag claims[2] 0 200, wait 1");
  const auto goals = [] { return node("third_anniversary_boss/claims").as<ListView>(); };
  const float place = goals()->scrolled();
  EXPECT_GT(place, 0);
  play("btn_battle");
  const int64_t before = details()["boss_info"]["self_damage"].integer();
  play("list_layer[1], list_layer[2], list_layer[3], list_layer[4], list_layer[5], button_battle");
  play("fight_out, until third_anniversary_boss_over");
  const int64_t damage = details()["boss_info"]["self_damage"].integer() - before;
  // Who stands there changes with the day and the hour. The school clock takes the least damage.
  EXPECT_GT(damage, 30'000);
  EXPECT_LT(damage, 1'000'000);
  EXPECT_EQ(held(drumstick), 1);
  EXPECT_EQ(text("third_anniversary_boss_over/damage"), num2ThousandsStr(damage));
  play("btn_return, until third_anniversary_boss");
  EXPECT_FLOAT_EQ(goals()->scrolled(), place);

  // A player who leaves a fight also sees what it has brought.
  play("btn_battle, button_battle, wait 12, btn_pause, btn_exit");
  play("until third_anniversary_boss_over, btn_return, until third_anniversary_boss");
}

TEST_F(FoundersFairTest, ThePoolTakesACoinForAWishAndGivesBack) {
  const int coin = tables::misc->activityAnniversaryWishCoin;
  keep(coin, 3);
  walkTo("third_anni_wish");
  for (int wish = 0; wish < 3; ++wish) {
    play("type third_anni_wish/wish a-hat-for-the-mole, btn_wish, wait 3");
  }
  EXPECT_EQ(held(coin), 0);
  EXPECT_EQ(text("wishes[1]/wish"), "a-hat-for-the-mole");
  play("claims[1]/claim, see_awards");
  EXPECT_EQ(fieldAt(details(), "wish_info.awarded.1").integer(), 1);
}

TEST_F(FoundersFairTest, CoinsTurnUpWhileThePlayerWaitsByThePool) {
  const int coin = tables::misc->activityAnniversaryWishCoin;
  keep(coin, 0);
  walkTo("third_anni_wish");
  play("btn_coin, see_awards, sleep 11:59");
  EXPECT_EQ(text("coins_there"), tr("THIRD_ANNI_NO_COINS_THERE", "17:00"));
  play("wait 65, btn_coin, see_awards");
  EXPECT_EQ(held(coin), 3);
}

TEST_F(FoundersFairTest, OneBagADayAndItsLuckIsTheServers) {
  walkTo("third_anni_bags");
  play("cells[2], see_awards");
  EXPECT_EQ(details()["bag_info"]["opened"].toInt(), 2);
  EXPECT_NE(errorCodeOf(mid::LUCKYBAG_AWARD, {{"bag", 1}}), 0);
  sleep(OneDaySec);
  play("go_home, activity_page 1408, third_anni_main, bag_btn, cells[1], see_awards");
  EXPECT_EQ(details()["bag_info"]["opened"].toInt(), 1);
}

TEST_F(FoundersFairTest, ActionsBringWordsAndWholePartsOfTheSentenceBringGifts) {
  walkTo("third_anni_main");
  server::countDeed(player(), {.name = deed::fightWon, .count = 5});
  const int64_t before = fair::allWordsHad(details());
  play("go_home, activity_page 1408, third_anni_main, diary_btn, claims[1]/claim, see_awards");
  EXPECT_EQ(fair::allWordsHad(details()), before + 1);
  EXPECT_EQ(text("third_anni_diary/score"), tr("THIRD_ANNI_WORD_SCORE", before + 1));
}

TEST_F(FoundersFairTest, HelpingHandsCountWhatWasJustWonAtTheFair) {
  walkTo("third_anni_main");
  server::countDeed(player(), {.name = deed::fightWon, .count = 7});
  play("mission_btn");
  const int64_t won = fieldAt(details(), "mission_list.1.count").integer();
  EXPECT_EQ(text("claims[1]/progress"), progressText(won, 20));
}

TEST_F(FoundersFairTest, TenDaysFromTheFirstCakeToThePrizes) {
  skipToStart();
  play("awards[1]/claim, see_awards, third_anni_main, bag_btn, cells[3], see_awards");
  play("third_anni_bags/close, wish_btn, btn_coin, see_awards, type wish rain, btn_wish, wait 1");
  play("third_anni_wish/close, boss_btn, btn_battle, list_layer[1], list_layer[2], list_layer[3]");
  play("button_battle, fight_out, until third_anniversary_boss_over, btn_return");
  play("until third_anniversary_boss, third_anniversary_boss/claims[1]/claim, see_awards");

  server::countDeed(player(), {.name = deed::fightWon, .count = 20});
  nextDay(3);
  play("awards[2]/claim, see_awards, third_anni_main, mission_btn, claims[1]/claim, see_awards");
  play("third_anni_missions/close, hammer_btn, challege_btn1, alert_green/right");
  play("until third_diglett_hammer, wait 4");
  strikeMoles();
  play("until third_diglett_result 60, double_btn, alert_green/right, wait 0.5");
  play("common_alert/middle, third_diglett_result/close");
  play(
      "third_diglett_main/exchange_btn, goods[2]/buy, count/ok, see_awards, "
      "third_diglett_shop/close");
  play("challege_btn2, until third_diglett_hammer, wait 4");
  strikeMoles();
  play("until third_diglett_result 300, close_limit, prepare fair_damage 2500000");
  EXPECT_GT(details()["diglett_info"]["inf_score"].integer(), 0);
  player()
      .edit("activities")
      .edit("1408")
      .edit("details")
      .edit("diglett_info")
      .set("inf_score", 4000);

  skipToEnd();
  EXPECT_EQ(letters("The guests of the founders' fair"), 1);
  EXPECT_EQ(letters("The moles of the founders' fair"), 1);
  EXPECT_EQ(letters("Founders' Fair"), 2)
      << "one brings the cakes of the other days, one what the points still buy";
  skipToNextRound();
  EXPECT_EQ(details()["boss_info"]["self_damage"].integer(), 0);
}

// -- The moles

// Plays as somebody who needs `reaction` steps to see a mole and hit it.
int playRun(MoleGame& game, int reaction, int maxSeconds) {
  std::array<int, MoleGame::holes> seen{};
  int steps = 0, untilFree = 0;
  while (!game.step() && steps < maxSeconds * MoleGame::stepsPerSecond) {
    ++steps;
    --untilFree;
    for (int hole = 1; hole <= MoleGame::holes; ++hole) {
      int& since = seen[static_cast<size_t>(hole - 1)];
      const MoleGame::Mole& mole = game.mole(hole);
      since = mole.kind != 0 && !mole.isHit ? since + 1 : 0;
      if (since < reaction || untilFree > 0) continue;
      game.strike(hole);
      untilFree = 6;
    }
  }
  return steps / MoleGame::stepsPerSecond;
}

TEST_F(FoundersFairTest, AnOrdinaryThumbHitsManyMolesAndTheServerAcceptsIt) {
  Dice dice;
  dice.setSeed(5);
  MoleGame run(MoleGame::Normal, dice);
  EXPECT_EQ(playRun(run, 12, 600), 45);
  EXPECT_GT(run.points(), 700);
  EXPECT_TRUE(MoleGame::isPossible(MoleGame::Normal, 45, run.points(), 0));
  EXPECT_FALSE(MoleGame::isPossible(MoleGame::Normal, 10, 20'000, 0));

  MoleGame endless(MoleGame::Unlimit, dice);
  const int seconds = playRun(endless, 12, 600);
  EXPECT_GT(seconds, 60);
  EXPECT_LT(seconds, 240);
  EXPECT_TRUE(MoleGame::isPossible(MoleGame::Unlimit, seconds, endless.points(), endless.stage()));
  EXPECT_FALSE(MoleGame::isPossible(MoleGame::Unlimit, seconds, endless.points(), 30));
}

TEST_F(FoundersFairTest, WhatTheHammerHitsIsPaidInPoints) {
  walkTo("third_diglett_hammer");
  const int64_t before = details()["diglett_info"]["point"].integer();
  strikeMoles();
  const std::string score = text("third_diglett_hammer/score");
  EXPECT_NE(score, "0");
  play("until third_diglett_result 60");
  EXPECT_GE(details()["diglett_info"]["point"].integer() - before, Value(score).integer());
}

TEST_F(FoundersFairTest, AHelmetTakesTheFirstBlow) {
  Dice dice;
  dice.setSeed(7);
  MoleGame run(MoleGame::Normal, dice);
  constexpr int helmetMole = 2;
  for (int step = 0; step < 40 * MoleGame::stepsPerSecond; ++step) {
    run.step();
    for (int hole = 1; hole <= MoleGame::holes; ++hole) {
      if (run.mole(hole).kind != helmetMole) continue;
      EXPECT_EQ(run.strike(hole).blow, MoleGame::Blow::OnHelmet);
      EXPECT_EQ(run.points(), 0);
      EXPECT_EQ(run.strike(hole).blow, MoleGame::Blow::Hit);
      EXPECT_GT(run.points(), 0);
      EXPECT_EQ(run.strike(hole).blow, MoleGame::Blow::Missed);
      return;
    }
  }
  FAIL() << "no mole with a helmet has come up";
}

}  // namespace
}  // namespace vyn
