#include "game/events/minigames/fish/gambling/fish_gambling.h"
#include "base/names/constants.h"

#include <cmath>

#include "base/text/format.h"
#include "game/events/minigames/fish/fights/fish_table.h"
#include "game/state/backpack/item_count.h"
#include "game/state/player/self_player.h"
#include "server/answers/events/minigames/fish/league.h"
#include "tests/fixtures/veteran_test.h"
#include "tests/game/activities/centre/activity_test.h"

namespace vyn {
namespace {

using namespace fishCalendar;

class FishGamblingTest : public VeteranTest {
 protected:
  // While bets are taken on the first match.
  FishGamblingTest() { play("at 07:00, given event 1226 0"); }

  static constexpr int64_t hour = 3600;
  static FishGambling& league() { return model<FishGambling>(); }
  static int64_t silver() { return league().silver(); }
  // What the letter of a match brought; 0 without one.
  int64_t mailed(const std::string& match) {
    for (const Value& mail : player()["mails"]) {
      if (mail["title"].text().starts_with(match)) return mail["attach"][0]["num"].integer();
    }
    return 0;
  }
};

TEST_F(FishGamblingTest, AWonBetPaysByItsOdds) {
  walkTo("fish_gambling_main.picked");
  const int64_t coins = silver();
  play("increase_button, increase_button, btn_bet, @OK, wait 1");
  EXPECT_EQ(silver(), coins - 3);
  EXPECT_EQ(text("left_silver_num"), "3");
  play("right_hero_container, btn_bet, @OK, wait 1");
  EXPECT_EQ(text("bet_num_txt"), "Your stake: 1");
  sleep(8 * hour);
  play("wait 2, arrange_btn, wait 1");
  const int winner = league().winner(1);
  ASSERT_NE(winner, 0);
  const auto [left, right] = league().odds(1);
  const double odds = std::round(100 * (winner == 1 ? left : right)) / 100;
  const int stake = winner == 1 ? 3 : 1;
  EXPECT_EQ(mailed("Heat 1"), std::floor(stake * odds + 1e-6));
  const Value& kept = player()["activities"]["1226"]["details"];
  EXPECT_EQ(kept["win"].integer() - kept["lose"].integer(), mailed("Heat 1") - 4);
}

TEST_F(FishGamblingTest, OneCoinNeverTurnsTheOddsOver) {
  const server::League& fights = server::League::of(20'000 * OneDaySec);
  for (int match = 1; match <= matches; ++match) {
    const auto side = [&](int number, int64_t own) {
      return Side{fights.fish(match, number, INT64_MAX),
                  fights.pool(match, number, opens(match)) + own};
    };
    EXPECT_NEAR(odds(side(1, 0), side(2, 0)).first, odds(side(1, 1), side(2, 0)).first, 0.02);
  }
}

TEST_F(FishGamblingTest, AChosenStakeStaysUntilTheCoinsChange) {
  walkTo("fish_gambling_main.picked");
  const int64_t coins = silver();
  play("increase_button, increase_button, refresh, wait 1");
  EXPECT_EQ(text("txt_num"), format("3/%d", coins));
  play("btn_buy, sell_button, @OK, wait 1");
  EXPECT_EQ(text("txt_num"), format("1/%d", coins + 1));
}

TEST_F(FishGamblingTest, TheServerTakesNoBetTooLateTooEarlyOrForNothing) {
  walkTo("fish_gambling_main");
  auto bet = [&](int round, int stage, int side, int64_t coins) {
    return errorCodeOf(mid::FISH_FIGHT_BET,
                       {{"round", round}, {"stage", stage}, {"side", side}, {"bet", coins}});
  };
  EXPECT_NE(bet(1, 2, 1, 5), 0) << "bets on this fight open later";
  EXPECT_NE(bet(1, 5, 1, 5), 0) << "the fish of this fight aren't drawn yet";
  EXPECT_NE(bet(1, 1, 3, 5), 0);
  EXPECT_NE(bet(4, 1, 1, 5), 0);
  EXPECT_NE(bet(1, 1, 1, 0), 0);
  EXPECT_NE(bet(1, 1, 1, silver() + 1), 0);
  sleep(1 * hour);
  EXPECT_NE(bet(1, 1, 1, 5), 0) << "bets on this fight have closed";
  EXPECT_EQ(errorCodeOf(mid::FISH_FIGHT_BET_INFO), 0);
}

TEST_F(FishGamblingTest, APlayerWhoIsWatchingIsOfferedTheReplayOnceAFightIsDecided) {
  walkTo("fish_gambling_main");
  sleep(static_cast<double>(closes(1) + untilResult - league().now() - 2));
  play("wait 1");
  EXPECT_FALSE(isOpen("common_alert"));
  play("until common_alert 10, wait 1");
  EXPECT_NE(league().winner(1), 0);
  play("common_alert/right, until fight_fish_battle, return_btn, until main_scene_top");
  EXPECT_FALSE(isOpen("fish_gambling_main"));
}

TEST_F(FishGamblingTest, NoCoinsAreSoldAfterTheLastBet) {
  play("at 23:29, given event 1226 -6");
  walkTo("fish_gambling_main");
  EXPECT_TRUE(node("btn_buy").as<Button>()->isEnabled());
  play("sleep 2m, wait 2");
  EXPECT_FALSE(node("btn_buy").as<Button>()->isEnabled());
}

TEST_F(FishGamblingTest, APlayerWhoComesBackLaterSeesWhoHasWon) {
  walkTo("fish_gambling_main");
  play("sleep 36m, wait 2");
  EXPECT_TRUE(isShown("watch_match"));
  EXPECT_TRUE(isShown("left_word_win") || isShown("left_word_lose"));
}

TEST_F(FishGamblingTest, GoldAndSilverCoinsChangeHandsOnBothSides) {
  const auto gold = [] { return itemCount(tables::fishMisc->goldCoin); };
  walkTo("fish_gambling_shop");
  const int64_t before = gold();
  play("list[1], ok, wait 1, list[6], ok, wait 1");
  EXPECT_EQ(gold(), before - 60 - 250);
  EXPECT_EQ(itemCount(120096001), 1);

  walkTo("fish_gambling_sell_detail.pledge");
  const int64_t coins = silver();
  play("increase_button, sell_button, @OK, wait 1");
  EXPECT_EQ(silver(), coins + 2 * 5) << "two lantern cakes";
  walkTo("fish_gambling_sell_detail");
  const int64_t crystals = selfPlayer().crystal;
  play("increase_button, sell_button, @OK, wait 1");
  EXPECT_EQ(silver(), coins + 10 + 2);
  EXPECT_EQ(selfPlayer().crystal, crystals - 4);
}

// A match that was bet on can be watched, and is the fight that was paid for.
TEST_F(FishGamblingTest, TheReplayHasTheSameWinner) {
  walkTo("fish_gambling_record");
  const int64_t start = league().record()["start_time"].integer();
  for (int match = 1; match <= matches; ++match) {
    const server::League& fights = server::League::of(start);
    const Value report = *parseJson(fights.report(match));
    EXPECT_EQ(report["isWin"].toInt() == 1 ? 1 : 2, fights.winner(match, INT64_MAX));
    EXPECT_EQ(report["fighterATableID"].toInt(), fights.fish(match, 1, INT64_MAX));
  }
}

TEST_F(FishGamblingTest, SemiFinalistsAreKnownOnceTheirHeatsAreDecided) {
  const server::League& fights = server::League::of(20'000 * OneDaySec);
  const int64_t secondHeat = closes(2) + untilResult;
  EXPECT_EQ(fights.fish(5, 2, secondHeat - 1), 0);
  EXPECT_EQ(fights.fish(5, 2, secondHeat), fights.fish(2, fights.winner(2, secondHeat), 0));
  EXPECT_EQ(fights.fish(6, 1, secondHeat), 0);
  EXPECT_EQ(fights.fish(8, 1, closes(7)), 0) << "the next cup";
  EXPECT_EQ(fights.winner(2, secondHeat - 1), 0);
}

// Betting the same on every fish loses the commission and little more, and nobody grows rich by
// always following the crowd, or by always going against it.
TEST_F(FishGamblingTest, TheOddsAreFair) {
  double all = 0, favourites = 0, outsiders = 0;
  constexpr int leagues = 40;
  for (int year = 0; year < leagues; ++year) {
    const server::League& fights = server::League::of(year * OneDaySec);
    for (int match = 1; match <= matches; ++match) {
      auto side = [&](int number) {
        return Side{fights.fish(match, number, INT64_MAX),
                    fights.pool(match, number, closes(match))};
      };
      const auto [left, right] = odds(side(1), side(2));
      const int winner = fights.winner(match, INT64_MAX);
      const double paid = winner == 1 ? left : right;
      all += paid / 2;
      (paid <= (winner == 1 ? right : left) ? favourites : outsiders) += paid;
    }
  }
  constexpr double bets = leagues * matches;
  EXPECT_NEAR(all / bets, 0.97, 0.08);
  EXPECT_NEAR(favourites / bets, 0.97, 0.12);
  EXPECT_NEAR(outsiders / bets, 0.97, 0.2);
}

TEST_F(FishGamblingTest, OddsFollowTheScoresFirstAndThenThePools) {
  const int64_t first = tables::fishMisc->initialGold;
  const double ratio =
      std::pow(tables::activityFish->score(10) / tables::activityFish->score(14), 6);
  EXPECT_NEAR(odds({14, first}, {10, first}).first, 1 + ratio, 1e-9);
  const auto [left, right] = odds({14, 1000}, {10, 3000});
  const double paid = 1 - tables::fishMisc->commision;
  EXPECT_NEAR(left, 1 + 3 * paid, 1e-9);
  EXPECT_NEAR(right, 1 + paid / 3, 1e-9);
  EXPECT_EQ(odds({0, 1000}, {10, 3000}), std::pair(0.0, 0.0));
  EXPECT_EQ(odds({14, 0}, {10, 3000}), std::pair(0.0, 0.0));
}

TEST_F(FishGamblingTest, EachMomentHasItsMatch) {
  const struct {
    int64_t now;
    std::optional<int> match, running;
  } cases[] = {{0, {}, {}},
               {1, 1, 1},
               {closes(1) + untilHistory - 1, 1, 1},
               {closes(1) + untilHistory, 2, {}},
               {opens(2) + 1, 2, 2},
               {closes(7) + untilHistory, 8, {}},
               {closes(21) + untilHistory, {}, {}}};
  for (const auto& one : cases) {
    EXPECT_EQ(current(one.now), one.match) << one.now;
    EXPECT_EQ(current(one.now, true), one.running) << one.now;
  }
  EXPECT_EQ(std::pair(roundOf(7), stageOf(7)), std::pair(1, 7));
  EXPECT_EQ(std::pair(roundOf(8), stageOf(8)), std::pair(2, 1));
  EXPECT_EQ(matchOf(3, 7), 21);
}

using LeagueRepliesTest = ActivityTest;

TEST_F(LeagueRepliesTest, ABetOutlastsTheReplyToAnOlderRequest) {
  const Value sides = json("[[[{'fish_id':1,'bet':1000},{'fish_id':2,'bet':1000}]]]");
  run({timed(Activities::FISH)});
  int asked = 0;
  server.on(mid::ACTIVITY_FISHING_GET_INFO, [&]() -> Value {
    const Value stakes = json(++asked > 2 ? "[[[5,0]]]" : "[[[0,0]]]");
    return {{"start_time", now()},
            {"fish_fight_info", {{"base_info", sides}, {"player_info", stakes}}}};
  });
  server.on(mid::FISH_FIGHT_BET, sides);
  FishGambling& league = model<FishGambling>();
  league.loadInfo({});
  passTime(0.1);
  auto& network = static_cast<FakeHttp&>(http());
  network.delay = 1;
  league.loadInfo({});
  passTime(0.1);
  EXPECT_FALSE(isOpen("loading")) << "the player has asked for nothing";
  network.delay = 0;
  league.bet(1, 1, 5, {});
  passTime(3);
  EXPECT_EQ(league.stake(1, 1), 5);
}

}  // namespace
}  // namespace vyn
