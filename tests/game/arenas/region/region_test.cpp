#include "server/answers/arenas/region.h"
#include "base/names/constants.h"
#include "base/requests/push.h"
#include "engine/scene/input.h"
#include "game/arenas/region/playoffs.h"
#include "game/arenas/region/region_arena.h"
#include "game/arenas/region/region_casual_arena.h"
#include "game/arenas/region/region_rules.h"
#include "game/battle/scene/battle_scene.h"
#include "game/state/player/self_player.h"
#include "game/ui/icons/narrow_name.h"
#include "names/CampaignType.h"
#include "names/NoticeType.h"
#include "names/RegionArenaMode.h"
#include "tests/fixtures/game_test.h"
#include "tests/fixtures/veteran_test.h"

namespace vyn {
namespace {

// -- Against a server that says what a test wants

using RegionRulesTest = GameTest;

TEST_F(RegionRulesTest, StarsMakeTheLevel) {
  for (const auto& [stars, level] : {std::pair{0, 1}, {3, 1}, {4, 2}, {10, 3}, {24, 6}, {45, 6}}) {
    EXPECT_EQ(tables::regionArenaLevel->getPlayerArenaLevel(stars), level) << stars;
  }
  EXPECT_EQ(tables::regionArenaLevel->getLevelStarType(), (std::vector{3, 4, 5}));
}

TEST_F(RegionRulesTest, SeasonsFollowOneAnother) {
  constexpr int64_t secondSeason = 1705899600;  // Monday, 2024-01-22 05:00 UTC
  const RegionSeason last(secondSeason - 1), next(secondSeason);
  EXPECT_EQ(std::tuple(last.number(), last.day(), last.isArenaClosed()), std::tuple(1, 14, true));
  EXPECT_EQ(std::tuple(next.number(), next.day(), next.isArenaClosed()), std::tuple(2, 1, false));
  EXPECT_EQ(next.timeOf(PlayoffStage::Final) - last.timeOf(PlayoffStage::Final), 14 * OneDaySec);
}

TEST_F(RegionRulesTest, RivalsGatherPointsAndChangePlacesUntilTheQualifyingEnds) {
  using server::region::RivalRanking;
  const RegionSeason season(1'800'000'000);
  const auto best = [](const RivalRanking& standing) { return standing.ranking({}, 0, 50); };
  const RivalRanking first(season.start()), later(season.start() + 5 * OneDaySec);
  EXPECT_GT(later.rankOf(1300), first.rankOf(1300));
  EXPECT_FALSE(std::ranges::equal(best(first).items(), best(later).items(), [](auto& a, auto& b) {
    return a["player_id"] == b["player_id"];
  }));
  for (int rank = 1; const Value& rival : best(later)) {
    EXPECT_LE(later.rankOf(rival["point"].toInt()), rank++);
  }
  EXPECT_EQ(best(RivalRanking(season.timeOf(PlayoffStage::Qualifying))),
            best(RivalRanking::atEnd()));
}

TEST_F(RegionRulesTest, TheRankIsRoundedUpAndARefusalStillReportsTheClosing) {
  RegionArena& region = model<RegionArena>();
  EXPECT_EQ(region.getRankPercent(), 100);
  server.on(mid::GET_REARENA_INFO, {{"my_rank", 1}, {"total", 3}});
  region.getRegionArenaInfo();
  passTime(1);
  EXPECT_EQ(region.getRankPercent(), 34);
  server.on(mid::GET_REARENA_INFO, {{"error_code", 74801}, {"is_close", 1}});
  region.getRegionArenaInfo();
  passTime(1);
  EXPECT_EQ(region.isClose, 1);
  EXPECT_EQ(region.getPlayerRank(), 1);
}

TEST_F(RegionRulesTest, OnlyARankedStartCountsEvenWhenItFails) {
  RegionArena& region = model<RegionArena>();
  server.on(mid::REARENA_START_FIGHT, {{"error_code", 74803}});
  region.startFight(RegionArenaMode::PRACTISE);
  region.startFight(std::nullopt);
  region.startFight(RegionArenaMode::RANKED);
  passTime(1);
  EXPECT_EQ(region.dailyFightTimes, 1);
}

TEST_F(RegionRulesTest, ABoostTakesThePlaceOfTheSameHerosLast) {
  RegionArena& region = model<RegionArena>();
  for (const auto& [hero, stars] : {std::pair{7, 1}, {8, 1}, {7, 2}}) {
    server.on(mid::GET_EXCHANGE_AWARD, {{"award", {{"table_id", hero}, {"add_star", stars}}}});
    region.getExchangeAwards({{"exchange_type", 2}});
    passTime(1);
  }
  ASSERT_EQ(region.awards.size(), 2u);
  EXPECT_EQ(region.awards[0]["add_star"].toInt(), 2);
  EXPECT_EQ(region.exchangeTimes, (std::array{0, 3, 0}));
}

TEST_F(RegionRulesTest, TheSearchGrowsSixDotsAndBeginsAgain) {
  open("finding_enemy", {{"message", "Wait"}});
  std::string longest;
  while (text("finding_txt").size() >= longest.size()) {
    longest = text("finding_txt");
    passTime(0.25);
  }
  EXPECT_EQ(longest, "Wait......");
  EXPECT_EQ(text("finding_txt"), "Wait");
}

// -- Against the local server

class RegionTest : public VeteranTest {
 protected:
  RegionTest() { play("given region_runs"); }
  void watch(const std::string& ending) {
    play("until battle_top, fight_out, until " + ending + ", wait 3, btn_return, wait 1");
  }
  // Returns how many of its rounds the player's side has won, and how many lost.
  std::pair<int, int> watchMatch(int campaignType) {
    int won = 0, lost = 0;
    while (std::max(won, lost) < 2) {
      play("until battle_top");
      EXPECT_EQ(BattleCreate::running()->fight().params["campaignType"].toInt(), campaignType);
      play("fight_out, wait 4");
      ++(isOpen("battle_win") ? won : lost);
      play("btn_return, wait 1");
    }
    return {won, lost};
  }
  // Both draft a match whose end no luck and no detail of the fight's rules can turn: the loser
  // has one weak hero and no pet.
  void draftToWin() {
    Value& rival = player().edit("region_room").edit("rival");
    rival.set("team", Value::list().add(Value(rival["team"][0]).set("star", 1))).remove("pet");
    play("draft_until 8");
  }
  void draftToLose() {
    play("draft_until 6 weakest");
    Value& room = player().edit("region_room");
    room.set("heros", Value::list().add(room["heros"][0]));
    play("draft_until 8 weakest");
  }
  void leaveOneHero() {
    for (int slot = 0; slot < 4; ++slot) play("slots[1], wait 0.6");
  }
  std::vector<std::string> mailTitles() {
    std::vector<std::string> titles;
    for (const Value& mail : player()["mails"]) titles.push_back(mail["title"].text());
    return titles;
  }
  bool hasMail(const std::string& title) { return std::ranges::count(mailTitles(), title) == 1; }
  static RegionArena& region() { return model<RegionArena>(); }
};

TEST_F(RegionTest, AWinBringsAStarAndARankAndCanBeReplayed) {
  walkTo("region_arena");
  EXPECT_EQ(text("wins"), "0");
  const int rank = region().getPlayerRank();
  play("match_btn, until select_team_rearena, button_battle");
  watch("battle_win");
  play("until region_arena_result, wait 1");
  EXPECT_EQ(text("region_arena_result/level_name"), "Golden shield");
  play("ok_btn");
  EXPECT_LT(region().getPlayerRank(), rank);
  EXPECT_EQ(text("region_arena/left"), "Ranked fights left today: 9/10");

  play("scores_btn, tabs[2]");
  for (int time = 0; time < 2; ++time) {
    play("until battle_scores, fights[1]/replay_btn");
    watch("battle_win");
  }
  EXPECT_EQ(asked(mid::REARENA_FIGHT_REPORT).size(), 1u);
  EXPECT_TRUE(isOpen("region_arena"));
  EXPECT_FALSE(isOpen("region_arena_result"));

  play("sleep 1d, go_home, home region_arena, scores_btn, tabs[2]");
  EXPECT_TRUE(hasMail("Your region arena prize"));
  EXPECT_TRUE(text("fights[1]/note").starts_with("Defence"));
}

TEST_F(RegionTest, APlayerWhoIsThereAsThePlayoffsBeginSeesThem) {
  play("given playoffs 1 -100, home region_arena");
  EXPECT_TRUE(isShown("match_btn"));
  play("sleep 5m, wait 5");
  EXPECT_TRUE(isShown("groups"));
}

TEST_F(RegionTest, APlayerWhoFightsAsThePlayoffsBeginSeesThemAfterwards) {
  play("given playoffs 1 -100, home region_arena, match_btn, until select_team_rearena");
  play("button_battle, until battle_top, sleep 5m");
  watch("battle_win");
  play("wait 3");
  EXPECT_TRUE(isShown("groups"));
}

TEST_F(RegionTest, ALossCostsAStarAndPoints) {
  play("given region_points 1790, home region_arena, match_btn, until select_team_rearena");
  leaveOneHero();
  play("button_battle, until battle_top, fight_out, until battle_lose");
  EXPECT_EQ(text("txt_hint"), tr("DEFEAT_EQUAL_HEROES"));
  play("wait 3, btn_return, wait 1");
  play("until region_arena_result");
  EXPECT_TRUE(isShown("lost"));
  EXPECT_EQ(region().getStar(), 9);
  EXPECT_LT(region().kingPoint, 1790);
  play("ok_btn, scores_btn, tabs[2], fights[1]/replay_btn");
  watch("battle_lose");
}

TEST_F(RegionTest, APracticeIsFoughtOnTheDeviceAndChangesNothing) {
  play("home region_arena, practice_btn, until select_team_rearena, button_battle");
  watch("battle_win");
  play("until region_arena_result");
  EXPECT_EQ(asked(mid::REARENA_FIGHT).size() + asked(mid::REARENA_END_FIGHT).size(), 0u);
  EXPECT_EQ(region().getStar(), 10);
  EXPECT_EQ(region().fightsLeft(), 10);
}

TEST_F(RegionTest, TheServerTakesTheDevicesReportOnceAndOnlyForItsOwnOpponent) {
  play("given has region_fights_on_device 1, home region_arena, match_btn");
  play("until select_team_rearena, button_battle");
  watch("battle_win");
  EXPECT_EQ(region().getStar(), 11);
  Value again = asked(mid::REARENA_END_FIGHT).at(0);
  EXPECT_EQ(world().ask(mid::REARENA_END_FIGHT, again)["error_code"].toInt(), 74803);
  player().edit("region_arena").set("point", 1790);
  again.set("enemy_id", world().ask(mid::REARENA_MATCH_ENEMY, again)["enemy_info"]["player_id"]);
  EXPECT_EQ(world().ask(mid::REARENA_END_FIGHT, again)["error_code"].toInt(), 30013);
}

TEST_F(RegionTest, AReportThatIsRefusedLeadsBackToTheTeam) {
  play("given has region_fights_on_device 1, home region_arena, match_btn");
  play("until select_team_rearena, refuse REARENA_END_FIGHT, button_battle, wait 8, button_battle");
  watch("battle_win");
  EXPECT_EQ(region().getStar(), 11);
}

TEST_F(RegionTest, AFightWhoseReportIsDamagedCountsAndLeadsBackToTheArena) {
  walkTo("select_team_rearena");
  wire().interceptOnce(mid::REARENA_FIGHT, [](const auto& ask) {
    ask();
    return HttpReply{.status = 200, .body = R"({"battle_report": "{"})"};
  });
  play("button_battle, wait 8");
  EXPECT_FALSE(isOpen("select_team_rearena"));
  EXPECT_EQ(text("region_arena/left"), "Ranked fights left today: 9/10");
}

TEST_F(RegionTest, ARoundOfThePlayoffsCanBeSeenTwice) {
  play("given playoffs 2 100, home region_arena, groups[1]/title, players[1]/match_btn");
  play("matches[1]/replay_btn");
  const int rounds = model<Playoffs>().totalRound;
  for (int round = 1; round <= rounds; ++round) {
    play("until battle_top, fight_out, wait 4, btn_replay, wait 1, until battle_top");
    play("fight_out, wait 4, btn_return, wait 1");
  }
  play("until region_arena");
  EXPECT_EQ(asked(mid::PLAYOFFS_BATTLE).size(), static_cast<size_t>(rounds));
}

TEST_F(RegionTest, AFightThatWasLeftIsNotLostAndKeepsItsOpponent) {
  walkTo("found_enemy");
  const std::string enemy = text("enemy_name");
  play("until select_team_rearena, return_btn, wait 1");
  EXPECT_EQ(text("region_arena/left"), "Ranked fights left today: 10/10");
  play("match_btn, until found_enemy");
  EXPECT_EQ(text("enemy_name"), enemy);
}

TEST_F(RegionTest, AfterTheDaysFightsOnlyPracticeIsLeft) {
  play("given has region_fights 10, home region_arena, match_btn, wait 3");
  EXPECT_FALSE(isOpen("finding_enemy") || isOpen("found_enemy"));
  play("practice_btn, until found_enemy");
}

TEST_F(RegionTest, MissionsPayForAHeroWhoThenDefends) {
  play("given has king_coin 170, given region_mission 1 0, given region_fought 1");
  play("home region_arena, boosts_btn, offers[1]/buy_btn, close");
  EXPECT_TRUE(region().awards.empty());
  EXPECT_TRUE(isShown("missions_mark"));
  play("missions_btn, list[1]/claim_btn, close, boosts_btn, offers[1]/buy_btn, close");
  EXPECT_EQ(selfPlayer().kingCoin, 0);
  const int called = region().awards[0]["table_id"].toInt();
  play("defence_btn, slots[1], wait 1");
  const std::string name = Hero::uncollected(called)->getName();
  const bool hasRoom = isShown("\"" + name + "\"");
  play("\"" + (hasRoom ? name : shortNameOf(name)) + "\", wait 1, button_ok");
  restart();
  EXPECT_EQ(std::ranges::count(region().getDefenceFormation().integers(), called), 1);
}

TEST_F(RegionTest, OneMissionADayCanBeSwapped) {
  play("home region_arena, missions_btn");
  const std::string first = text("list[1]/desc");
  play("list[1]/give_up_btn, @OK, wait 1");
  for (const std::string row : {"list[1]", "list[2]", "list[3]"}) {
    EXPECT_NE(text(row + "/desc"), first);
    EXPECT_FALSE(isShown(row + "/give_up_btn"));
  }
}

TEST_F(RegionTest, ACasualMatchIsDraftedWonAndReplayed) {
  walkTo("region_arena.casual");
  play("match_btn, until playoffs_vs_ready, ready_btn, until sync_select_team");
  EXPECT_FALSE(model<RegionCasualArena>().isMatching);
  draftToWin();
  EXPECT_EQ(watchMatch(CampaignType::REGION_CASUAL).first, 2);
  play("until region_arena, wait 1");
  EXPECT_EQ(text("region_arena/point"), "1,030");
  EXPECT_EQ(region().getStar(), 10);

  play("record_btn, list[1]/share_btn");
  EXPECT_FALSE(isOpen("record_share_menu"));
  play("list[1]/replay_btn");
  const std::string side =
      text("attacker_name") == selfPlayer().playerName ? "attacker" : "defender";
  EXPECT_TRUE(isShown("region_casual_report/" + side + "_won"));
  play("rounds[1]/replay_btn, until battle_top, fight_out, wait 4, btn_return");
  play("until region_arena, wait 1");
  EXPECT_TRUE(isShown("record_btn"));
}

TEST_F(RegionTest, ACasualMatchIsLostOnSideBAndItsFiguresShowThePlayersTeamFirst) {
  play("given casual_points 1790");
  walkTo("playoffs_vs_ready");
  player().edit("region_room").set("is_A", false);
  play("ready_btn, until sync_select_team");
  draftToLose();
  for (int round = 1; round <= 2; ++round) {
    play("until battle_top, fight_out, until battle_lose, wait 3, btn_data, wait 1");
    // The sides take turns in the list, and the player's has no second line.
    EXPECT_FALSE(isShown("list[3]/avatar"));
    EXPECT_TRUE(isShown("list[4]/avatar"));
    play("close, btn_return, wait 1");
  }
  play("until region_arena, wait 1");
  EXPECT_EQ(text("region_arena/point"), "1,780");
}

TEST_F(RegionTest, APlayerWhoCancelsOrIsNotReadyIsNotMatched) {
  walkTo("region_arena.searching");
  play("cancel_btn, wait 10");
  EXPECT_FALSE(isOpen("playoffs_vs_ready"));
  play("match_btn, until playoffs_vs_ready, wait 25");
  EXPECT_FALSE(isOpen("playoffs_vs_ready"));
  EXPECT_TRUE(isShown("match_btn"));
  EXPECT_FALSE(player().has("region_room") || player().has("region_casual"));
}

TEST_F(RegionTest, ASearchGoesOnAfterThePhoneHasSlept) {
  walkTo("region_arena.searching");
  play("sleep 2m, until playoffs_vs_ready");
}

TEST_F(RegionTest, ASearchEndsWithThePageThatBeganIt) {
  walkTo("region_arena");
  const std::array fingers{node("btn_playoffs")->worldBounds(),
                           node("practice_btn")->worldBounds()};
  for (int finger = 0; const Rect& place : fingers) {
    input().touchBegan(finger++, {place.x + place.width / 2, place.y + place.height / 2});
  }
  for (int finger : {0, 1})
    input().touchEnded(finger, {fingers[finger].x + 20, fingers[finger].y + 20});
  play("wait 5");
  EXPECT_FALSE(isOpen("finding_enemy"));
}

TEST_F(RegionTest, TheServerChoosesForAPlayerWhoDoesNot) {
  walkTo("sync_select_team");
  play("until region_arena_loading 150");
  EXPECT_EQ(player()["region_casual"]["total_fight"].toInt(), 1);
}

TEST_F(RegionTest, ARoundThatCannotBeFetchedLeadsBackToTheArena) {
  walkTo("sync_select_team");
  play("draft_until 8, until battle_top, fight_out, wait 4");
  play("refuse REGION_CASUAL_GET_FIGHT_REPORT, btn_return, until region_arena, wait 1");
  EXPECT_TRUE(isShown("record_btn"));
}

TEST_F(RegionTest, ALiveMatchDoesNotBreakIntoABattle) {
  play(
      "home region_arena, practice_btn, until select_team_rearena, button_battle, until "
      "battle_top");
  for (int isOpen : {0, 1}) {
    handlePush(Push::Notice, NoticeType::PLAYOFFS, {{"is_open", isOpen}, {"stage", 0}});
    play("wait 3");
  }
  EXPECT_FALSE(isOpen("playoffs_vs_ready") || isOpen("playoffs_vs_round") ||
               isOpen("sync_select_team"));
  EXPECT_EQ(asked(mid::PLAYOFFS_CONFIRM_SELECT_TEAM).size(), 2u);
}

TEST_F(RegionTest, ThePlayoffsAreWonLiveLostLiveAndPaid) {
  play("given playoffs_points 1800, given playoffs 2 -120, home region_arena, btn_ranked");
  EXPECT_TRUE(isShown("groups"));
  play("declare_btn, type text Onward, ok_btn");
  Playoffs& playoffs = model<Playoffs>();
  EXPECT_EQ(playoffs.playerOf(selfPlayer().playerID)["dec"].text(), "Onward");

  const auto winsCounted = [this] {
    return player()["achievements"]["100001"]["progress"].toInt();
  };
  const int wins = winsCounted(), season = region().getSeasonCount();
  play("prepare playoffs 2 -1, until playoffs_vs_ready, ready_btn, until sync_select_team");
  draftToWin();
  EXPECT_EQ(watchMatch(CampaignType::PLAYOFFS).first, 2);
  play("until region_arena");
  EXPECT_EQ(text("standing"), "You are in the running. Be here for your next match!");

  play("prepare playoffs 3 -1, until playoffs_vs_ready, ready_btn, until sync_select_team");
  draftToLose();
  const auto score = watchMatch(CampaignType::PLAYOFFS);
  EXPECT_EQ(score.second, 2);
  EXPECT_EQ(winsCounted(), wins + 1) << "a match counts once, and only the one that was won";
  play("until region_arena, own_btn, matches[1]/replay_btn");
  EXPECT_EQ(watchMatch(CampaignType::PLAYOFFS_RECORD), score);

  play("until region_arena, go_home, prepare playoffs 6 100, home region_arena");
  EXPECT_TRUE(text("standing").ends_with("is the champion!"));
  const int64_t coins = selfPlayer().kingCoin;
  play("go_home, prepare playoffs 7 1, home region_arena");
  EXPECT_TRUE(hasMail("The playoffs are over") && hasMail("The region arena's season is over"));
  EXPECT_EQ(text("season"), format("Season %d, day 1", season + 1));
  EXPECT_EQ(std::pair(region().kingPoint, region().getStar()), std::pair(1040, 3));
  play("go_home, home mail, claim_all, wait 2");
  EXPECT_EQ(selfPlayer().kingCoin, coins + 400);
}

TEST_F(RegionTest, ThePlayoffsEndWithoutThePlayerToo) {
  play("given playoffs_points 1800, home region_arena, sleep 20d, go_home, home region_arena");
  EXPECT_TRUE(hasMail("The playoffs are over"));
  EXPECT_GT(region().kingPoint, 1000);
}

TEST_F(RegionTest, OpenPagesShowWhatAStageHasDecided) {
  play("given playoffs 2 -10, home region_arena, groups[1]/title, wait 15");
  EXPECT_FALSE(isShown("players[1]/support_btn") && isShown("players[2]/support_btn"));
  play("playoffs_group/close, matches_btn, prepare playoffs 3 -10, wait 15");
  EXPECT_TRUE(isShown("matches[5]/replay_btn"));
  play("playoffs_matches/close, prepare playoffs 4 -10, refuse PLAYOFFS_GET_PLAYOFF_INFO, wait 13");
  EXPECT_EQ(text("region_arena/next"), "") << "a watcher has no match";

  resetAll();
  play("given region_runs, given playoffs_points 1800, given playoffs 2 -10, home region_arena");
  play("until playoffs_vs_ready, leave_btn, wait 1");
  EXPECT_EQ(text("region_arena/next"), tr("PLAYOFFS_BATTLING"));
  play("wait 30");
  EXPECT_NE(text("region_arena/next"), tr("PLAYOFFS_BATTLING"));
}

TEST_F(RegionTest, AWatcherMovesOneVoteAndIsPaidForIt) {
  play("given playoffs 2 -600, home region_arena, groups[2]/title");
  Playoffs& playoffs = model<Playoffs>();
  EXPECT_FALSE(playoffs.hasJoin());
  const auto fans = [&](size_t place) {
    return playoffs.playerOf(playoffs.group_info[1][place])["fans"].toInt();
  };
  const std::pair before{fans(0), fans(1)};
  play("players[1]/support_btn, players[2]/support_btn");
  EXPECT_EQ(std::pair(fans(0), fans(1)), std::pair(before.first, before.second + 1));

  play("prepare playoffs 6 100, go_home, home region_arena, groups[1]/title");
  EXPECT_FALSE(isShown("players[1]/support_btn"));
  EXPECT_TRUE(hasMail("Thank you for your support"));
  play("players[2]/match_btn, matches[1]/replay_btn");
  watchMatch(CampaignType::PLAYOFFS_RECORD);
  play("until region_arena, matches_btn");
  EXPECT_EQ(playoffs.matchList()["fight_list"].size(), 31u);
}

}  // namespace
}  // namespace vyn
