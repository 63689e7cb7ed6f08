#include "game/guild/war/guild_war.h"
#include "base/names/constants.h"

#include "engine/widgets/gauge.h"
#include "game/guild/members/self_guild.h"
#include "game/guild/war/war_tables.h"
#include "game/guild/war/war_view.h"
#include "names/GuildWarStep.h"
#include "names/PathWinType.h"
#include "names/RankType.h"
#include "tests/fixtures/game_test.h"

namespace vyn {
namespace {

class GuildWarTest : public GameTest {
 protected:
  static constexpr int64_t now = 1'800'000'000;
  static constexpr int won = PathWinType::WIN, lost = PathWinType::LOSE,
                       running = PathWinType::NOT_END;

  GuildWarTest() {
    db::setFolder(db::inMemory);
    db::init();
    serverTime().resetServerTime(now);
    model<SelfGuild>().guild_id = 3001;
  }
  // Of the first round, unless `more` says otherwise.
  void load(int step, const Value& more = {}, const Value& pathWin = {}) {
    Value info{{"is_in_war", true},      {"is_enroll", 1},       {"step_id", step},
               {"start_time", now - 50}, {"end_time", now + 50}, {"location", 1}};
    for (const auto& [name, value] : more.fields()) info.set(name, value);
    server.on(mid::GUILD_WAR_INFO, {{"base_info", info}, {"step_info", {{"path_win", pathWin}}}});
    server.on(mid::GUILD_WAR_RED_POINT, info);
    war.loadGuildWarInfo();
    server.answer();
    server.forgetSent();
  }
  auto loads() { return std::ranges::count(server.mids(), mid::GUILD_WAR_INFO); }
  Point at(const char* name) { return node(name)->position(); }

  GuildWar& war = model<GuildWar>();
};

TEST_F(GuildWarTest, TheResultIsKnownOnceEveryPathHasEnded) {
  const struct {
    std::vector<int> paths;
    std::optional<int> win;
    int stars, enemyStars;
  } cases[] = {{{won, won, lost}, 1, 2, 1},
               {{won, lost, running}, {}, 1, 1},
               {{lost, lost, lost}, 0, 0, 3},
               {{won, lost}, -1, 1, 1}};
  for (const auto& [paths, win, stars, enemyStars] : cases) {
    load(GuildWarStep::FIGHT, {}, paths);
    EXPECT_EQ(std::tuple(war.guildWarWin, war.guildWarStar, war.guildWarStarEn),
              std::tuple(win, stars, enemyStars));
  }
  load(GuildWarStep::MATCH);
  EXPECT_FALSE(war.guildWarWin);
}

TEST_F(GuildWarTest, AGuildsPartInTheWarIsSentAsANumberOrAsTrue) {
  for (const Value& yes : {Value(true), Value(1), Value("1")}) {
    load(GuildWarStep::FIGHT, {{"is_in_war", yes}});
    EXPECT_TRUE(war.isInWar) << yes.text();
    load(GuildWarStep::FIGHT, {{"is_in_war", 0}});
    EXPECT_FALSE(war.isInWar);
  }
}

TEST_F(GuildWarTest, TheQueuesArePairedByKindAndPosition) {
  auto entry = [](int team, int type, int isWin = -1) {
    return Value{{"team_id", team}, {"type", type}, {"is_win", isWin}};
  };
  server.on(
      mid::GUILD_WAR_FIGHT_LIST,
      {{"enemy_queue",
        Value::list({entry(1, 1, 1), entry(1, 1, 0), entry(2, 0), entry(3, -1), entry(4, -1)})},
       {"self_queue", Value::list({entry(11, 1, 0), entry(12, 0), entry(13, 0), entry(14, -1)})},
       {"enemy_team_num", 4},
       {"self_team_num", 4}});
  war.guildWarFightListUpdate({{"path", 1}}, {});
  server.answer();
  auto told = [](const std::vector<GuildWar::Pair>& pairs) {
    std::string text;
    for (const auto& [mine, enemy] : pairs) {
      text += mine["team_id"].text() + ":" + enemy["team_id"].text() + " ";
    }
    return text;
  };
  EXPECT_EQ(told(war.guildWarFinishList), "11:1 :1 ");
  EXPECT_EQ(told(war.guildWarFightList), "12:2 13: ");
  EXPECT_EQ(told(war.guildWarWaitList), "14:3 :4 ");
  EXPECT_EQ(war.guildWarEnemyLeft, 3);

  open("guild_war_path_state", {{"path", 1}});
  tap("history_btn");
  EXPECT_FALSE(isShown("list[2]/vs"));
}

TEST_F(GuildWarTest, ThePreparationsRanksComeBeforeTheFighters) {
  Value reply{{"battle_rank", {{"rank_list", Value::list()}}}, {"buff_rank", Value::record()}};
  for (int first : {RankType::BATTLE, RankType::FIGHT_PREPARE}) {
    server.on(mid::GUILD_WAR_RANK, reply);
    war.guildWarRank({{"rank_type", 3}}, {});
    server.answer();
    EXPECT_EQ(war.rankType, first);
    reply.set("force_rank", {{"my_rank", {{"force", 70}}}});
  }
  EXPECT_EQ(war.rankData.size(), 2u);
  EXPECT_EQ(war.rankData[std::to_string(war.rankType)]["subList"][0]["myRank"]["score"].toInt(),
            70);
}

TEST_F(GuildWarTest, TheCountdownIsRoundedUpAndNeverWraps) {
  const std::pair<int, const char*> cases[] = {{59, "0 h 1 min"},
                                               {-5, "0 h 0 min"},
                                               {-500, "0 h 0 min"},
                                               {86'390, "1 d 0 h 0 min"},
                                               {2 * OneDaySec + 30, "2 d 0 h 1 min"}};
  for (const auto& [left, shown] : cases) EXPECT_EQ(warCountdown(now + left), shown);
}

TEST_F(GuildWarTest, TheCalendarHasNoGapsAndBeginsAgainAfterItsLastDay) {
  const GuildBattleTable& calendar = *tables::guildBattleTable;
  auto period = calendar.periodAt(calendar.getTime(1, -21));
  for (int steps = 0; steps < 3 * 42; ++steps) {
    ASSERT_EQ(period.id, steps % 42 + 1);
    period = calendar.periodAt(period.end);
  }
  EXPECT_EQ(calendar.getStartMonth(1, period.daysLater), 2);
  EXPECT_EQ(calendar.getStartDate(1, period.daysLater), 16);
}

TEST_F(GuildWarTest, TheClockAsksForTheMarkAtItsHour) {
  serverTime().resetServerTime(now + serverTime().secondsUntil(43210) - 2);
  server.on(mid::GUILD_WAR_RED_POINT, {{"is_enroll", true}, {"step_id", GuildWarStep::PREPARE}});
  EXPECT_FALSE(war.hasNews());
  passTime(3);
  EXPECT_TRUE(war.hasNews());
}

TEST_F(GuildWarTest, FlagsWalkAlongTheirPathsAndTheWinnersEndAtTheOtherKeep) {
  load(GuildWarStep::WALK, {{"location", 0}, {"enemy_guild_info", {{"guild_id", 0}}}});
  open("guild_war");
  EXPECT_NEAR(at("blue_flag_2").x, (at("blue_start_2").x + at("fight_mark_2").x) / 2, 3);
  EXPECT_GT(at("blue_flag_1").y, at("blue_turn_1").y);  // it is round the bend
  EXPECT_FALSE(isShown("team_btn"));
  tap("blue_emblem");
  EXPECT_TRUE(isOpen("team_icon"));

  load(GuildWarStep::ACCOUNT, {{"location", 0}}, std::vector{won, lost, won});
  passTime(1);
  EXPECT_EQ(at("red_flag_3"), at("blue_start_3"));
  EXPECT_FALSE(isShown("blue_flag_3") || isShown("fight_mark_1") || isShown("blue_star_2"));
  EXPECT_TRUE(isShown("red_star_2") && isShown("blue_star_1") && isShown("self_state"));
}

TEST_F(GuildWarTest, AStepThatNeverEndsIsAskedAboutOnceAMinute) {
  load(GuildWarStep::MATCH, {{"end_time", now - 3}});
  open("guild_war");
  passTime(2);
  EXPECT_EQ(loads(), 0);
  passTime(55);
  EXPECT_EQ(loads(), 1);
  passTime(10);
  EXPECT_EQ(loads(), 2);
}

TEST_F(GuildWarTest, AFailedLoadLeavesTheOtherFlagsAlive) {
  load(GuildWarStep::FIGHT);
  open("guild_war");
  server.on(mid::GUILD_WAR_FIGHT_LIST, {{"error_code", 20002}});
  tap("red_flag_1");
  server.on(mid::GUILD_WAR_FIGHT_LIST, Value::record());
  tap("blue_flag_1");
  EXPECT_TRUE(isOpen("guild_war_path_state"));
}

TEST_F(GuildWarTest, AMissedEnrolmentPointsToTheNextRound) {
  const Value results = Value::list({{{"round", 1}, {"round_win", 0}}});
  load(6 + GuildWarStep::WALK,
       {{"is_enroll", 0}, {"next_enroll_start_time", now + 3630}, {"round_win_info", results}});
  open("guild_war_schedule");
  EXPECT_EQ(text("list[1]/line_1"), "Round one: " + tr("REGION_ARENA_TIP30"));
  EXPECT_EQ(text("list[1]/line_3"), "The Old Guard");
  EXPECT_TRUE(isShown("list[2]/chosen"));
  EXPECT_FALSE(isShown("list[3]/ground"));
  EXPECT_EQ(text("list[4]/line_3"), "1 h 1 min");
}

TEST_F(GuildWarTest, ARecordShowsWhoFellAndSaysWhenItsReportIsGone) {
  const Value mine{{"formation_ids", "10001001|10001002|10001003"},
                   {"team_hps", "0,25,-1"},
                   {"team_total_hps", "100,100,0"},
                   {"team_mps", "0,500"},
                   {"is_win", 1}};
  const Value enemy{{"formation_ids", "10001004"},
                    {"team_hps", "0"},
                    {"team_total_hps", "9"},
                    {"pet_info", {{"table_id", 10003001}, {"lev", 3}, {"star", 1}, {"color", 1}}}};
  open("guild_war_record", {{"mine", mine}, {"enemy", enemy}});
  auto in = [&](const char* slot, const char* name) { return node(slot)->find(name); };
  EXPECT_TRUE(in("blue_1", "dead")->visible() && in("red_2", "dead")->visible());
  EXPECT_EQ(in("blue_2", "hp").as<Gauge>()->percent(), 25);
  EXPECT_EQ(in("blue_2", "mp").as<Gauge>()->percent(), 50);
  EXPECT_EQ(in("blue_3", "hp").as<Gauge>()->percent(), 100);
  server.on(mid::GUILD_WAR_REPLAY, {{"report", "{broken"}});
  tap("record_btn");
  EXPECT_TRUE(isOpen("toast"));
}

}  // namespace
}  // namespace vyn
