#include <gmock/gmock.h>

#include <cmath>

#include "base/names/constants.h"
#include "base/text/text.h"
#include "game/arenas/peak/peak_arena_old.h"
#include "game/arenas/peak/peak_tables.h"
#include "game/arenas/records/fight_reports.h"
#include "game/state/player/self_player.h"
#include "server/fights.h"
#include "tests/fixtures/veteran_test.h"

namespace vyn {
namespace {

TEST(BestOfThree, EndsWithTheSecondWinOrLoss) {
  struct Case {
    std::vector<int> stars;
    std::optional<bool> isWon;
  };
  for (const Case& one : {Case{{1, 1}, true}, Case{{0, 2, 0}, false}, Case{{0, 3, 1}, true},
                          Case{{1, 0}, std::nullopt}}) {
    BestOfThree match;
    bool goesOn = true;
    for (int round = 0; const int stars : one.stars) {
      EXPECT_TRUE(goesOn);
      goesOn = match.setBattleResult(++round, stars);
    }
    match.clear();
    EXPECT_EQ(match.getTotalResult(), one.isWon);
    EXPECT_EQ(match.isHasNextRound(), !one.isWon.has_value());
  }
}

TEST(BestOfThree, CountsNothingBehindAGap) {
  BestOfThree match;
  match.setBattleResult(2, 3);
  EXPECT_TRUE(match.setBattleResult(3, 3));
  EXPECT_EQ(match.getWinScore(), 0);
  EXPECT_FALSE(match.setBattleResult(1, 0));
  EXPECT_TRUE(match.setBattleResult(1, std::nullopt));
}

class PeakTest : public VeteranTest {
 protected:
  // Against the weakest of those on offer, with the teams that defend.
  void challenge() {
    play("challenge_btn, enemy_3/challenge_btn, button_battle, watch_match");
    play("until peak_arena_result");
  }
  void claimMail(const std::string& title) {
    play("go_home, home mail");
    int row = 1;
    while (text(format("mails[%d]/subject", row)) != title) ++row;
    play(format("mails[%d]/read, claim, wait 1", row));
  }
  static PeakArena& peak() { return model<PeakArena>(); }
};

TEST_F(PeakTest, AWinClimbsPaysAndCanBeReplayed) {
  walkTo("peak_arena");
  const int64_t coins = selfPlayer().top_coin;
  const int before = peak().rank;
  challenge();
  EXPECT_EQ(text("peak_arena_result/outcome"), "Victory");
  EXPECT_EQ(text("change"), format("From rank %d to rank %d", before, peak().rank));
  EXPECT_EQ(peak().rank, peak().enemyMatched["rank_info"]["rank"].toInt());
  EXPECT_EQ(selfPlayer().top_coin, coins + 30);
  play("ok_btn");
  EXPECT_EQ(text("peak_arena/left_times"), "9");

  play("record_btn, list[1]/replay_btn, peak_arena_report/replay_btn, watch_match");
  play("until peak_arena_report, rounds[2]/watch_btn, watch_match, until peak_arena_report");
  EXPECT_FALSE(isOpen("peak_arena_result"));
  play("peak_arena_report/close, list[1]/share_btn, world_btn");
  EXPECT_EQ(asked(mid::PEAK_FIGHT_RESULT).size(), 1u);

  restart();
  EXPECT_FALSE(model<FightReports>().peakArenaRedMarkEnable);
  const int64_t letters = std::ssize(player()["mails"]);
  sleep(OneDaySec);
  play("home peak_arena");
  EXPECT_GT(std::ssize(player()["mails"]), letters);
  EXPECT_EQ(text("peak_arena/left_times"), "10");
}

TEST_F(PeakTest, ALostLastRoundPromisesNoOther) {
  walkTo("battle_lose.peak");
  EXPECT_TRUE(text("txt_hint").ends_with(tr("DEFEAT_GOES_ON")));
  play("btn_return, wait 1, until battle_top, fight_out, wait 3");
  EXPECT_TRUE(text("txt_hint").ends_with(tr("DEFEAT_MATCH_OVER")));
}

// Shown after its first round, it would give away how the match ends.
TEST_F(PeakTest, WhatAMatchBringsIsShownAfterItsLastRound) {
  static constexpr int ticket = 50001013;
  walkTo("select_team_peak");
  wire().interceptOnce(mid::PEAK_FIGHT_RESULT, [this](const auto& ask) {
    HttpReply reply = ask();
    keep(ticket, held(ticket) + 1);
    const Value won = Value::list({{{"item_id", ticket}, {"item_num", 1}}});
    reply.body = toJson(engine::parseJson(reply.body)->set("items", won));
    return reply;
  });
  play("button_battle, until battle_top, fight_out, wait 3");
  EXPECT_FALSE(isOpen("alert_award"));
  do {
    play("btn_return, until battle_top, fight_out, wait 1");
  } while (isOpen("battle_win") || isOpen("battle_lose"));
  EXPECT_TRUE(isOpen("battle_award_items")) << whereAmI();
}

TEST_F(PeakTest, ALossAtTheSummitCostsPointsAndTheWaitCanBeSkipped) {
  play("given peak_rank 3 1500, home peak_arena");
  challenge();
  EXPECT_EQ(text("peak_arena_result/outcome"), "Defeat");
  EXPECT_LT(peak().point, 1500);
  play("ok_btn, record_btn, list[1]/replay_btn, peak_arena_report/replay_btn, watch_match");
  play("until peak_arena_report");
  EXPECT_EQ(peak().getTotalResult(), false);
  play("peak_arena_report/close, arena_record/close, challenge_btn, @OK, wait 1, challenge_btn");
  EXPECT_TRUE(isOpen("change_enemy"));
}

TEST_F(PeakTest, TwoPromotionMatchesLeadToTheNextLevel) {
  play("given peak_promotion, home peak_arena, challenge_btn, change_btn");
  EXPECT_EQ(asked(mid::MATCH_ENEMIES).size(), 1u);
  play("change_enemy/close");
  // After losing two of three, the player may try again.
  for (int match = 0; match < 30 && peak().level == 1; ++match) {
    if (!peak().isInPromotion()) play("go_home, prepare peak_promotion, home peak_arena");
    challenge();
    play("ok_btn, sleep 601s, wait 2");
  }
  EXPECT_EQ(peak().level, 2);
  EXPECT_EQ(peak().leftTimes, 10);
}

TEST_F(PeakTest, TheFirstBuysNoChallengesThatNobodyCouldMeet) {
  play("given peak_rank 1 1, given peak_used 10, home peak_arena, challenge_btn");
  EXPECT_TRUE(isShown("change_enemy/greeter"));
}

TEST_F(PeakTest, APromotionRunsOutWhileTheHallIsOpen) {
  play("given peak_promotion, home peak_arena, sleep 86390s, wait 15");
  EXPECT_EQ(text("peak_arena/goal"), tr("PEAK_GOAL_NEAR"));
  EXPECT_EQ(text("peak_arena/promotion_end"), "");
}

TEST_F(PeakTest, AWeekAtTheSummitBringsItsGiftAndFreshChallenges) {
  play("given peak_rank 3 1590, given peak_attack 50, given peak_used 10, home peak_arena");
  play("sleep 7d, wait 2");
  EXPECT_EQ(text("peak_arena/left_times"), "10");
  const int64_t coins = selfPlayer().top_coin, crystals = selfPlayer().crystal;
  claimMail("A gift from the summit");
  EXPECT_EQ(selfPlayer().crystal, crystals + 600);
  claimMail("Your peak prize");
  EXPECT_EQ(selfPlayer().top_coin, coins + 7 * 450);
}

TEST_F(PeakTest, TheServerTakesOnlyTheMatchThatWasFought) {
  walkTo("select_team_peak");
  play("refuse PEAK_FIGHT_RESULT, button_battle, wait 8");
  ASSERT_FALSE(isOpen("battle_loading"));
  EXPECT_EQ(player()["peak_used"].toInt(), 0);
  const Value honest = asked(mid::PEAK_FIGHT_RESULT).at(0);
  const auto codeOf = [this](const Value& request) {
    return world().ask(mid::PEAK_FIGHT_RESULT, request)["error_code"].toInt();
  };
  const Value first = honest["reports"][0];
  for (const Value& forged :
       {Value(honest).set("reports", Value::list({first, first})),
        Value(honest).set("reports", Value::list({first, "{"})),
        Value(honest).set("stars", Value::list({0, 0})),
        Value(honest).set("team1", honest["team2"]).set("team2", honest["team1"])}) {
    EXPECT_EQ(codeOf(forged), server::implausibleResult);
  }
  play("button_battle, watch_match, until peak_arena_result");
  EXPECT_EQ(asked(mid::PEAK_FIGHT_RESULT).at(1)["reports"], honest["reports"]);
  EXPECT_NE(codeOf(honest), 0);
}

TEST_F(PeakTest, AChosenHeroLeavesHisOtherTeam) {
  walkTo("select_team_peak.defense");
  const Ref<Hero> best = peak().teams[0].heros[0];
  play("round_3, list_layer[2], wait 1, button_ok");
  play("until peak_arena");
  EXPECT_THAT(peak().teams[2].heros, testing::Contains(best));
  EXPECT_THAT(peak().teams[0].heros, testing::Not(testing::Contains(best)));
}

TEST_F(PeakTest, ASavedTeamsHeroesLeaveTheirOtherTeamsToo) {
  walkTo("select_team_peak.defense");
  play("button_preset, list_layer[1]/btn_use, wait 1, button_ok, until peak_arena");
  EXPECT_FALSE(isOpen("select_team_peak")) << whereAmI();
}

TEST_F(PeakTest, AnAttackIsNewsUntilItsRecordWasSeen) {
  play("given peak_rank 3 1400, given peak_attack 2, home peak_arena");
  EXPECT_LT(peak().point, 1400);
  EXPECT_TRUE(isShown("peak_arena/red_point"));
  play("record_btn");
  EXPECT_FALSE(isShown("peak_arena/red_point"));
  play("list[1]/share_btn, world_btn, go_home, chat_icon, wait 1, tag_btn0, wait 1");
  play("lines[3]/chat_content, until peak_arena_report, peak_arena_report/replay_btn, watch_match");
  EXPECT_TRUE(isOpen("peak_arena_report"));
  restart();
  EXPECT_FALSE(model<FightReports>().peakArenaRedMarkEnable);
}

TEST_F(PeakTest, TheFiguresOfADefenceBeginWithTheDefenders) {
  walkTo("battle_result_data.peak");
  const Value report = *parseJson(player()["peak"]["records"][0]["kept"]["reports"][0].view());
  const double harms = std::ceil(report["fighter"]["B|1"]["harms"].number());
  EXPECT_EQ(text("battle_result_data/list[1]/label"),
            num2ThousandsStr(static_cast<int64_t>(harms)));
}

TEST_F(PeakTest, TheOldPeakPaysPointsCountsDownAndReplays) {
  walkTo("peak_arena_old");
  challenge();
  const PeakArenaOld& old = model<PeakArenaOld>();
  EXPECT_EQ(old.defense()[0].force(), peak().teams[0].force());
  EXPECT_GT(old.point, 1000);
  EXPECT_EQ(peak().leftTimes, 10);
  play("ok_btn, record_btn, list[1]/replay_btn, peak_arena_report/replay_btn, watch_match");
  play("until peak_arena_report, peak_arena_report/close, arena_record/close");
  EXPECT_EQ(text("peak_arena_old/challenge_btn"), "Skip the wait");
  answer(mid::OLD_PEAK_LOAD_INFO, {{"self_info", {{"left_time", 3}, {"challenge_times", 4}}}});
  model<PeakArenaOld>().loadPeakArena();
  passTime(0.1);
  EXPECT_EQ(old.getCoolTimeStr(), "00:03");
  play("wait 4");
  EXPECT_EQ(text("peak_arena_old/challenge_btn"), "Challenge");
}

TEST_F(PeakTest, TheOldPeaksWaitGoesOnInThePocket) {
  walkTo("peak_arena_old");
  challenge();
  play("ok_btn");
  EXPECT_EQ(text("peak_arena_old/challenge_btn"), "Skip the wait");
  play("sleep 10m");
  EXPECT_EQ(text("peak_arena_old/challenge_btn"), "Challenge");
}

TEST_F(PeakTest, DefenceTextsLoseEmptyTeamsAndUnknownHeroes) {
  walkTo("peak_arena");
  answer(mid::LOAD_PEAK_ARENA, {{"defense", Value::list({"", "5|999|6@2"})}});
  model<PeakArena>().loadPeakArena();
  passTime(0.1);
  ASSERT_EQ(peak().teams.size(), 1u);
  EXPECT_EQ(peak().getTeam(1)->text(), "5|6@2");
  peak().changeTeam({peak().teams[0], {}});
  EXPECT_TRUE(asked(mid::PEAK_CHANGE_TEAMS).empty());
  for (const auto& [rank, id] : {std::pair(0, 0), {3, 2}, {29, 4}, {30, 5}, {31, 0}}) {
    EXPECT_EQ(tables::legendKuafuGift->getID(rank), id) << rank;
  }
}

}  // namespace
}  // namespace vyn
