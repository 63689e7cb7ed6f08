#include "base/phone/identity.h"
#include "base/text/text.h"
#include "engine/widgets/list_view.h"
#include "game/arenas/champions/champions_league.h"
#include "game/arenas/champions/league_tables.h"
#include "game/arenas/records/fight_reports.h"
#include "game/state/backpack/item_count.h"
#include "game/state/player/self_player.h"
#include "server/answers/arenas/region.h"
#include "server/people.h"
#include "tests/fixtures/veteran_test.h"

namespace vyn {
namespace {

class ChampionsTest : public VeteranTest {
 protected:
  ChampionsTest() { play("given league_runs"); }

  static int64_t cubes() { return itemCount(leagueCube()); }
  static int shownRank() { return model<ChampionsLeague>().oldRank.value_or(0); }
  static std::string row(int rank) { return "list_rank[" + std::to_string(rank) + "]"; }

  // Asks the server directly, without ending the client's session.
  Value ask(int mid, Value request = {}) {
    const Value session = player()["token_md5"];
    const Value reply = world().ask(mid, request.set("token", world().newToken()));
    player().set("token_md5", session);
    return reply;
  }
  // The first rank from this one on whose holder is protected, or isn't.
  int firstRank(int from, bool isProtected) {
    const LeagueInfo info(ask(mid::CHAMPIONS_LEAGUE_GET_INFO));
    for (const LeagueInfo::Enemy& enemy : info.enemies) {
      const int64_t left = protectionLeft(enemy.lastAttacked, info.serverTime);
      if (enemy.rank >= from && enemy.rank != info.rank && (isProtected ? left > 60 : left == 0)) {
        return enemy.rank;
      }
    }
    return 0;
  }
  void chooseTeam(int rank, int heroes) {
    play(row(rank) + ", until champions_rank, wait 1, btn_challage, until champions_select_team");
    for (int i = 1; i <= heroes; ++i) play("list_layer[" + std::to_string(i) + "], wait 0.5");
  }
  void watch(const std::string& ending) {
    play("until battle_top, fight_out, until " + ending + ", wait 3");
    if (isOpen("alert_award")) play("see_awards, wait 1");
    play("btn_return, wait 1");
  }
};

TEST_F(ChampionsTest, WhatAFightHasWonComesOnceWhenTheLoginIsLoadedDuringIt) {
  play("at 3h, given league_rank 45, home champions_league");
  const int64_t before = cubes();
  chooseTeam(firstRank(42, false), 5);
  play("button_battle, until battle_top");
  backend().markOutOfDate();
  play("wait 1");
  watch("battle_win");
  EXPECT_EQ(cubes(), before + 2);
}

TEST_F(ChampionsTest, AWinClimbsOpensTheBoxAndCanBeReplayed) {
  play("at 3h, given league_rank 45, home champions_league");
  const int64_t before = cubes();
  EXPECT_EQ(shownRank(), 45);
  chooseTeam(firstRank(42, false), 5);
  play("button_battle");
  watch("battle_win");
  play("until champions_league, wait 2");
  EXPECT_LT(shownRank(), 45);
  EXPECT_TRUE(isShown("my_rank"));
  EXPECT_EQ(text("num_win_rate"), "100%");
  EXPECT_EQ(cubes(), before + 2);
  EXPECT_FALSE(isOpen("champions_rank"));

  play("btn_record, until champions_record");
  EXPECT_TRUE(text("inner[1]/note").starts_with("+"));
  play("inner[1]/replay_btn");
  watch("battle_win");
  play("until champions_league, wait 1");
  EXPECT_FALSE(isOpen("champions_record"));
  EXPECT_EQ(cubes(), before + 2);

  play("refuse CHAMPIONS_GET_DAILY_AWARD, box_touch, wait 4");
  EXPECT_EQ(node("icon_cover")->rotation(), 0);
  play("box_touch, wait 2");
  EXPECT_EQ(cubes(), before + 22);
  EXPECT_EQ(ask(mid::CHAMPIONS_GET_DAILY_AWARD)["error_code"].toInt(), 20'002);
}

TEST_F(ChampionsTest, APlayerWhoHasClimbedToTheTopIsSeenThere) {
  play("at 3h, given league_rank 6, home champions_league");
  const auto scrolled = [] { return node("list_rank").as<ListView>()->scrolled(); };
  EXPECT_GT(scrolled(), 0);
  chooseTeam(firstRank(3, false), 5);
  play("button_battle");
  watch("battle_win");
  play("until champions_league, wait 1");
  EXPECT_LE(shownRank(), 4);
  EXPECT_EQ(scrolled(), 0);
}

TEST_F(ChampionsTest, ALossCostsPointsAndProtectsTheWinner) {
  play("at 3h, given league_rank 6, home champions_league");
  const int rank = firstRank(1, false);
  chooseTeam(rank, 1);
  play("button_battle");
  watch("battle_lose");
  play("until champions_league, wait 1");
  EXPECT_GT(shownRank(), 6);
  EXPECT_EQ(text("num_win_rate"), "0%");
  EXPECT_EQ(firstRank(1, true), 1);
  play("list_rank[1], until champions_rank, wait 1, btn_challage");
  EXPECT_FALSE(isOpen("champions_select_team"));
  play("go_home, home champions_league, btn_record, until champions_record, inner[1]/replay_btn");
  watch("battle_lose");
}

TEST_F(ChampionsTest, AnOpponentCanBeChallengedOnceTheProtectionHasEnded) {
  play("at 3h, home champions_league");
  play(row(firstRank(1, true)) + ", until champions_rank, wait 1, btn_challage, wait 1");
  EXPECT_FALSE(isOpen("champions_select_team"));
  play("wait 600, btn_challage, wait 1");
  EXPECT_TRUE(isOpen("champions_select_team"));
}

TEST_F(ChampionsTest, ARefusedFightReloadsTheListAndCanBeTriedAgain) {
  play("at 3h, home champions_league");
  chooseTeam(firstRank(42, false), 5);
  play("refuse CHAMPIONS_LEAGUE_FIGHT, button_battle, wait 1");
  EXPECT_EQ(asked(mid::CHAMPIONS_LEAGUE_GET_INFO).size(), 2u);
  // What the win has brought is the player's also without watching it.
  play("button_battle, until battle_top, wait 2, btn_pause, wait 1, btn_exit, wait 5");
}

TEST_F(ChampionsTest, AFightIsAskedForUntilItIsReady) {
  play("at 3h, home champions_league");
  chooseTeam(firstRank(42, false), 3);
  answer(mid::CHAMPIONS_LEAGUE_FIGHT, {{"error_code", 31005}});
  play("button_battle, wait 0.3");
  EXPECT_EQ(text("toast/message"), tr("CHANGE_SEAL_HERO_TIPS"));
  EXPECT_EQ(asked(mid::CHAMPIONS_LEAGUE_GET_INFO).size(), 1u);

  for (const Value& notYet : {Value(""), Value::list()}) {
    answer(mid::CHAMPIONS_LEAGUE_FIGHT, {{"report_key", notYet}});
    const size_t before = asked(mid::CHAMPIONS_LEAGUE_FIGHT).size();
    play(notYet.isText() ? "wait 3, button_battle, button_battle, wait 1" : "wait 3");
    EXPECT_EQ(asked(mid::CHAMPIONS_LEAGUE_FIGHT).size(), before + 1);
  }
  play("champions_select_team/return_btn");
  watch("battle_win");
  const std::vector<Value> sent = asked(mid::CHAMPIONS_LEAGUE_FIGHT);
  ASSERT_EQ(sent.size(), 4u);
  EXPECT_EQ(sent[3]["formation"], sent[1]["formation"]);
  play("until champions_league, wait 2, go_home, via arena_select_team");
  EXPECT_NE(text("zhandouli"), "0");
}

TEST_F(ChampionsTest, ADamagedReportLeadsBackToAFreshList) {
  play("at 3h, home champions_league");
  chooseTeam(firstRank(42, false), 5);
  wire().interceptOnce(mid::CHAMPIONS_LEAGUE_FIGHT, [](const auto& ask) {
    return HttpReply{200, toJson(parseJson(ask().body)->set("battle_report", "{"))};
  });
  play("button_battle, wait 5");
  EXPECT_FALSE(isOpen("champions_select_team"));
  EXPECT_FALSE(isOpen("champions_rank"));
  EXPECT_TRUE(isShown("list_rank"));
  EXPECT_EQ(asked(mid::CHAMPIONS_LEAGUE_GET_INFO).size(), 2u);
}

TEST_F(ChampionsTest, PlayersOfOtherServersHaveCardsThatAgree) {
  play("wait 1");
  std::vector<Value> people;
  for (const Value& entry : ask(mid::CHAMPIONS_GET_SEASON_TOP))
    people.push_back(entry["player_info"]);
  people.push_back(server::region::rival(1));
  for (int level : {20, 57, 100}) {
    people.push_back(server::neighbourOfLevel(level, level));
    EXPECT_EQ(people.back()["lev"].toInt(), level);
  }
  for (const Value& person : people) {
    const Value card =
        ask(mid::GET_PLAYER_CARD_INFO, {{"to_player_id", person["player_id"]}})["player_info"];
    for (const char* field : {"player_id", "player_name", "lev", "region", "guild_name"}) {
      EXPECT_TRUE(card[field] == person[field] || !person.has(field)) << field;
    }
    EXPECT_EQ(getPlayerRegion(person["player_id"]), person["region"].toInt());
  }
  EXPECT_NE(people[0]["region"], people[1]["region"]);
}

TEST_F(ChampionsTest, RivalsTakePointsFromOneAnother) {
  play("at 07:00, wait 1");
  const auto points = [this] {
    std::map<int64_t, double> byID;
    const Value info = ask(mid::CHAMPIONS_LEAGUE_GET_INFO);
    for (const Value& row : info["enemy_info"]) {
      byID[row["player_id"].integer()] = row["point"].number();
    }
    return byID;
  };
  const auto before = points();
  EXPECT_EQ(points(), before);
  world().moveClock(6 * 3600);
  EXPECT_NE(points(), before);
  EXPECT_EQ(points().at(selfPlayer().playerID), before.at(selfPlayer().playerID));
}

TEST_F(ChampionsTest, OnlyTenPlacesBelowCanBeReached) {
  play("given league_rank 5, home champions_league, list_rank[16], wait 1, list_rank[5], wait 1");
  EXPECT_TRUE(asked(mid::CHAMPIONS_LEAGUE_GET_ENEMY).empty());
  play("list_rank[15], until champions_rank, wait 1");
  tapAt(node("champions_rank/txt_name")->toWorld({5, 5}));
  play("wait 1");
  EXPECT_TRUE(isOpen("champions_rank"));
  tapAt({200, 100});
  play("wait 1");
  EXPECT_FALSE(isOpen("champions_rank"));
  EXPECT_FALSE(isOpen("champions_select_team"));
  const Value far = ask(mid::CHAMPIONS_LEAGUE_GET_INFO)["enemy_info"][15]["player_id"];
  const Value reply = ask(mid::CHAMPIONS_LEAGUE_FIGHT, {{"enemy_id", far}, {"formation", "1"}});
  EXPECT_EQ(reply["error_code"].toInt(), 74'903);
}

TEST_F(ChampionsTest, ThePartyShortensTheProtectionThatIsRunning) {
  play("at 06:58, given league_attack 1, home champions_league, wait 2");
  EXPECT_TRUE(text("txt_myprotect").starts_with("Protected: 09:"));
  EXPECT_FALSE(isShown("txt_party"));
  play("wait 125");
  EXPECT_TRUE(text("txt_myprotect").starts_with("Protected: 01:"));
  EXPECT_TRUE(isShown("kuangre"));
  play("wait 120");
  EXPECT_FALSE(isShown("txt_myprotect"));
}

TEST_F(ChampionsTest, RivalsAttackTheChosenDefence) {
  play("given league_win, given league_attack 1, home champions_league, btn_record, wait 1, close");
  EXPECT_FALSE(isShown("champions_league/red_point"));
  play("pos_team[3], until champions_select_team, list_layer[1], wait 1, button_ok, wait 1");
  ASSERT_EQ(asked(mid::CHAMPIONS_SET_DEFENSE_INFO).size(), 1u);
  EXPECT_EQ(asked(mid::CHAMPIONS_SET_DEFENSE_INFO)[0]["pet_id"], Value(1));
  EXPECT_NE(player()["champions"]["defense"].size(), 0u);
  for (int i = 0; i < 10 && player()["champions"]["records"].size() < 2; ++i) {
    play("sleep 4h, wait 3");
  }
  EXPECT_TRUE(isShown("champions_league/red_point"));
  play("btn_record, until champions_record");
  EXPECT_FALSE(model<FightReports>().championsRedMarkEnable);
}

TEST_F(ChampionsTest, AnAttackShowsInTheOpenWindow) {
  play("at 3h, home champions_league");
  const std::string points = text("num_my_score");
  play("prepare league_attack 1, wait 3");
  EXPECT_NE(text("num_my_score"), points);
  EXPECT_TRUE(isShown("txt_myprotect"));
}

TEST_F(ChampionsTest, APlayerWhoHasRisenChoosesTheRankThatTheSeasonPays) {
  play("given level 80, given league_rank 45, given league_risen, home champions_league");
  play("btn_wait, wait 1, list_rank[60], until champions_switch, btn_choose_before, wait 1");
  EXPECT_FALSE(model<ChampionsLeague>().isChangeGroup);
  play("go_home, prepare level 100, home champions_league, wait 1");
  EXPECT_FALSE(isOpen("champions_switch")) << "One can choose only once.";
  play("rule, until champions_rule");
  EXPECT_TRUE(isShown("\"Amethyst group, rank 45. Keep it, and the season pays:\""));
  const int end = tables::crossArenaScheduleTable->lastDay(*model<ChampionsLeague>().seasonCount);
  const int year = end / 10'000, month = end / 100 % 100;
  EXPECT_TRUE(
      isShown(format("\"Season: %dY%dM1D-%dY%dM%dD\"", year, month, year, month, end % 100)));

  play("go_home, prepare league_rest, home champions_league, btn_change, wait 1");
  EXPECT_TRUE(isShown("bg_hero"));
  EXPECT_FALSE(isOpen("champions_shop"));
  EXPECT_NE(toJson(player()).find("You finished the season at rank 45."), std::string::npos);
}

TEST_F(ChampionsTest, ASeasonThatBeginsShowsInTheOpenWindow) {
  play("given league_rest, home champions_league");
  EXPECT_FALSE(isShown("standing"));
  for (int day = 0; day < 30 && !isShown("standing"); ++day) play("sleep 1d, wait 2");
  EXPECT_TRUE(isShown("standing"));
  EXPECT_TRUE(isShown("list_rank[1]"));
  play("btn_record, until champions_record");
}

TEST_F(ChampionsTest, CubesBuyInTheShop) {
  walkTo("champions_shop");
  const int64_t before = cubes();
  EXPECT_FALSE(isShown("refresh_button"));
  play("list[1], until shop_detail_window, ok, wait 1");
  EXPECT_EQ(text("champions_shop/txt_eco_val_1"), num2ThousandsStr(before - 200));
}

TEST_F(ChampionsTest, ProtectionFollowsTheHoursOfTheParty) {
  play("wait 1");
  constexpr int64_t party = 1704888000;  // 20:00 at UTC+8, for an hour
  const int64_t cases[][3] = {{-1000, -900, 500}, {-100, 30, 90},    {-550, 20, 30},
                              {-550, 60, 0},      {100, 130, 90},    {3590, 3600, 110},
                              {3590, 3601, 589},  {-800, -900, 600}, {-5000, -900, 0}};
  for (const auto& [attacked, now, left] : cases) {
    EXPECT_EQ(protectionLeft(party + attacked, party + now), left) << attacked << " " << now;
  }
  EXPECT_EQ(protectionLeft(0, party), 0);
}

TEST_F(ChampionsTest, AwardsAndFiguresAreFoundAtTheirEdges) {
  play("wait 1");
  const int gifts[][3] = {{2, 1, 90149021},    {2, 2, 90149022},  {2, 10, 90149023},
                          {2, 5000, 90149024}, {0, 15, 90149001}, {2, 0, 90149001}};
  for (const auto& [group, rank, gift] : gifts) {
    EXPECT_EQ(ChampionsLeague::getAwardPreviewInfo(group, rank), gift);
  }
  EXPECT_EQ(tables::championsLeagueRankAward->getItemsIdByInfo(1, 5000).nums, std::vector{60});
  for (const auto& [season, first, last] :
       {std::tuple(1, 20231201, 20231229), {3, 20240201, 20240227}, {200, 20400701, 20400729}}) {
    EXPECT_EQ(tables::crossArenaScheduleTable->firstDay(season), first);
    EXPECT_EQ(tables::crossArenaScheduleTable->lastDay(season), last);
  }
  const std::tuple<int, int, std::string> rates[] = {
      {0, 0, "0%"}, {1, 3, "33.34%"}, {2, 3, "66.67%"}, {7, 100, "7%"}, {1, 8, "12.5%"}};
  for (const auto& [wins, fights, rate] : rates) {
    const LeagueInfo info(Value{{"base_info", {{"win_fight", wins}, {"total_fight", fights}}}});
    EXPECT_EQ(info.winRate(), rate);
  }
}

}  // namespace
}  // namespace vyn
