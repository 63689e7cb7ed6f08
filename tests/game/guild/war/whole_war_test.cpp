#include "game/battle/rules/report.h"
#include "game/battle/rules/stars.h"
#include "game/guild/members/self_guild.h"
#include "game/guild/war/war_tables.h"
#include "game/guild/war/war_view.h"
#include "names/CampaignType.h"
#include "names/GuildWarStep.h"
#include "names/event.h"
#include "server/answers/guild/guild.h"
#include "server/answers/guild/war/round.h"
#include "tests/fixtures/veteran_test.h"
#include "walks/deterministic_runs.h"

namespace vyn {
namespace {

class WholeWarTest : public VeteranTest {
 protected:
  static GuildWar& war() { return model<GuildWar>(); }
  // The map stays open, and has to notice it without help.
  void awaitStep(int step) {
    sleep(*war().warEndTime - serverTime().getServerTime() + 10);
    waitUntil([&] { return war().step() == step; }, "the next step");
    passTime(1.1);
  }
  static Value oneTeam(int id, const std::string& formation) {
    return {{"team_ids", Value::list({id})},
            {"formations", Value::list({formation})},
            {"pet_ids", Value::list({0})}};
  }
};

TEST_F(WholeWarTest, WhatTheGuildHasEarnedSinceTheLoginPaysForTheEnrolment) {
  player().set("guild_huoyue", 250);
  play("given war_step enroll, wait 0");
  player().set("guild_huoyue", 350);
  openFeature("guild_war");
  play("schedule_btn, enroll_btn, wait 1");
  EXPECT_TRUE(war().isEnrolled());
}

TEST_F(WholeWarTest, FromTheEnrolmentToTheReward) {
  walkTo("guild_war_schedule");
  const int64_t points = model<SelfGuild>().huoyue, coins = selfPlayer().honorCoin;
  play("enroll_btn, guild_war_schedule/close");
  EXPECT_EQ(model<SelfGuild>().huoyue, points - 300);
  EXPECT_EQ(player()["guild_huoyue"].integer(), points - 300);

  awaitStep(GuildWarStep::MATCH);
  EXPECT_FALSE(isShown("red_emblem"));

  awaitStep(GuildWarStep::PREPARE);
  play("team_btn, add_btn, list_layer[1], list_layer[2], button_ok");
  play("add_btn, list_layer[1], button_ok, save_btn, guild_war_troop/close");
  ASSERT_EQ(war().troopInfo.size(), 2u);
  play("blue_flag_1, add_btn, right_list[2]/select, right_list[3]/select, send_btn");
  play("left_list[2]/change_btn, lower_btn, guild_war_path/close");
  EXPECT_EQ(player()["guild_war"]["troop"][0]["path"].toInt(), 3);
  EXPECT_EQ(player()["guild_war"]["troop"][1]["path"].toInt(), 1);

  awaitStep(GuildWarStep::WALK);
  play("blue_flag_1");
  EXPECT_FALSE(isShown("left_list[2]/change_btn"));
  play("guild_war_path/close");

  awaitStep(GuildWarStep::FIGHT);
  EXPECT_TRUE(isShown("fight_mark_1"));
  play("rank_btn");
  EXPECT_TRUE(isShown("rank_list[1]/txt_num"));
  play("new_rank_list/close, sleep 5m, red_flag_1");
  EXPECT_EQ(war().guildWarFinishList.size(), 1u);
  EXPECT_EQ(war().guildWarFightList.size(), 1u);
  play("history_btn, list[1], data_btn");
  EXPECT_TRUE(isOpen("battle_result_data"));
  stepBack();
  play("record_btn, fight_out");
  stepBack();
  play("until guild_war_path_state");
  EXPECT_TRUE(isOpen("team") && isOpen("guild_war") && !isOpen("guild_war_record"));
  EXPECT_TRUE(isShown("list[1]/vs"));  // among those that are over
  play("guild_war_path_state/close");

  awaitStep(GuildWarStep::ACCOUNT);
  ASSERT_TRUE(war().guildWarWin);
  EXPECT_EQ(war().guildWarStar + war().guildWarStarEn, 3);
  EXPECT_EQ(war().roundWinNum, *war().guildWarWin);
  int64_t earned = 0;
  for (const Value& fighter : server::war::fightersOf(player())) {
    if (fighter["player_id"] == player()["player_id"]) earned = fighter["guild_war_coin"].integer();
  }
  EXPECT_GE(earned, 100);

  awaitStep(GuildWarStep::ENROLL);
  EXPECT_FALSE(war().isEnrolled());
  EXPECT_EQ(war().troopInfo.size(), 2u);
  play("go_home, home mail, claim_all");
  EXPECT_EQ(selfPlayer().honorCoin, coins + earned);
}

TEST_F(WholeWarTest, EveryReportEndsAsItsFightDidAndWinnersKeepTheirWounds) {
  prepare("war", Value::list({"account"}));
  world().passTime();
  int wounded = 0;
  for (const Value& path : player()["guild_war"]["match"]["paths"]) {
    for (size_t fight = 0; fight < path["fights"].size(); ++fight) {
      const Value report = *parseJson(toJson(server::war::reportOf(path, fight)));
      BattleSetup setup = *replayOf(report, CampaignType::GUILD_ARENA);
      setup.reportStar.reset();
      wounded += setup.teamA[0].hp || setup.waves[0][0].hp;
      EXPECT_EQ(getBattleStar(simulateBattle(setup)) > 0,
                path["fights"][fight][0]["is_win"] == Value(1));
    }
  }
  EXPECT_GT(wounded, 3);
}

TEST_F(WholeWarTest, TheRedSideSeesItsOwnTeamsAsItsOwn) {
  prepare("war", Value::list({"account"}));
  play("given war account, via team, guild_war");
  ASSERT_FALSE(war().isBlue());
  std::set<bool> outcomes;
  for (int path : {1, 2, 3}) {
    play(format("%s_flag_%d, history_btn, list[1]", war().guildWarWin == 1 ? "red" : "blue", path));
    const bool hasWon = isShown("red_win_bg");
    outcomes.insert(hasWon);
    auto expectFiguresOfOutcome = [&](const char* button) {
      play(button);
      EXPECT_TRUE(isShown(format("battle_result_data/list[%d]/dead_mark", hasWon ? 2 : 1)));
      stepBack();
    };
    expectFiguresOfOutcome("data_btn");
    play("record_btn, fight_out");
    EXPECT_TRUE(isOpen(hasWon ? "battle_win" : "battle_lose"));
    expectFiguresOfOutcome("btn_data");
    play("btn_replay, wait 2, fight_out");
    stepBack();
    play("until guild_war_path_state, guild_war_path_state/close");
  }
  EXPECT_EQ(outcomes.size(), 2u);
}

TEST_F(WholeWarTest, AMemberMayNotEnrolButTheOfficersDo) {
  prepare("guild_job", Value::list({0}));
  walkTo("guild_war_schedule");
  EXPECT_FALSE(isShown("enroll_btn"));
  EXPECT_EQ(errorCodeOf(mid::GUILD_WAR_ENROLL), server::jobForbids);
  EXPECT_EQ(errorCodeOf(mid::GUILD_WAR_NOTICE, {{"notice", "Flee!"}}), server::jobForbids);
  awaitStep(GuildWarStep::MATCH);
  passTime(1);
  EXPECT_TRUE(war().isEnrolled());
  play("guild_war_schedule/close, blue_emblem");
  EXPECT_FALSE(isShown("change_btn"));
  play("prepare thrown_out, wait 2");
  EXPECT_FALSE(isOpen("guild_war") || isOpen("guild_war_self_msg"));
}

TEST_F(WholeWarTest, StayingAwayLosesTheGuildButNotThePrize) {
  prepare("guild_job", Value::list({0}));
  prepare("war", Value::list({"prepare"}));
  play("sleep 15d");
  restart();
  EXPECT_EQ(player()["guild_id"].toInt(), 0);
  EXPECT_TRUE(std::ranges::any_of(player()["mails"], [](const Value& mail) {
    return mail["sender"].view() == "The herald" && !mail["attach"].empty();
  }));
}

TEST_F(WholeWarTest, AReplyOpensNothingForAPlayerThrownOutMeanwhile) {
  for (auto [walk, button] : {std::pair("team", "guild_war"), {"guild_war", "schedule_btn"}}) {
    resetAll();
    walkTo(walk);
    wire().interceptOnce(mid::GUILD_WAR_INFO, [](const auto& ask) {
      model<SelfGuild>().guild_id = 0;
      dispatchEvent(event::DRINK_NOTIF);
      return ask();
    });
    tap(button);
    passTime(3);
    EXPECT_TRUE(isHome()) << whereAmI();
  }
}

TEST_F(WholeWarTest, AWarOutlastsAChangeOfTheTimeZone) {
  prepare("war", Value::list({"fight"}));
  for (const char* zone : {"EST5", "CET-1CEST,M3.5.0,M10.5.0/3", "HST10"}) {
    useZone(zone);
    prepare("war_step", Value::list({"account"}));
    EXPECT_EQ(player()["guild_war"]["results"].size(), 1u) << zone;
  }
}

TEST_F(WholeWarTest, TheServerRefusesTeamsThatBreakTheRules) {
  using namespace server::war;
  walkTo("guild_war");
  const std::string busy = war().troopInfo[2].formation;
  const auto novice = std::ranges::min(selfPlayer().getHeros(), {}, &Hero::getLevel);
  EXPECT_EQ(errorCodeOf(mid::GUILD_WAR_ADD_TEAM, oneTeam(0, busy)), memberIsBusy);
  EXPECT_EQ(errorCodeOf(mid::GUILD_WAR_ADD_TEAM, oneTeam(0, std::to_string(novice->getHeroID()))),
            memberTooLow);
  EXPECT_EQ(errorCodeOf(mid::GUILD_WAR_ADD_TEAM, oneTeam(9, "-1")), noSuchTeam);
  EXPECT_EQ(errorCodeOf(mid::GUILD_WAR_ENROLL), enrolmentClosed);
  war().addGuildBuff({});
  settle();
  EXPECT_EQ(war().getBuffsInfo()["self_buff_info"]["lev"].toInt(), 1);
  prepare("war_step", Value::list({"walk"}));
  EXPECT_EQ(errorCodeOf(mid::GUILD_WAR_ADD_TEAM, oneTeam(2, "-1")), teamsHaveMarched);
  EXPECT_EQ(errorCodeOf(mid::GUILD_WAR_CHANGE_PATH, {{"team_ids", Value::list({2})}, {"path", 1}}),
            teamsHaveMarched);
}

TEST_F(WholeWarTest, HeroesWhoFellBehindLeaveTheirTeamsAtOnce) {
  prepare("war", Value::list({"prepare"}));
  const Value troop = player()["guild_war"]["troop"];
  const int second = splitToNumber(troop[0]["formation"].text(), '|')[1];
  server::heroOf(player(), second).set("lev", 79);
  server::heroOf(player(), troop[1]["formation"]).set("lev", 79);
  play("via team, guild_war, team_btn, until common_alert");
  const Value sent = asked(mid::GUILD_WAR_ADD_TEAM).at(0);
  EXPECT_EQ(sent["team_ids"].integers(), std::vector({1, 2}));
  EXPECT_EQ(sent["formations"][1].text(), "-1");
  stepBack();
  play("guild_war_troop/close");
  EXPECT_FALSE(isOpen("guild_war_troop"));
  EXPECT_EQ(asked(mid::GUILD_WAR_ADD_TEAM).size(), 1u);
}

TEST_F(WholeWarTest, AHeroMoreThanFifteenLevelsBehindIsNotCountedForATeam) {
  prepare("war", Value::list({"prepare"}));
  std::set<int> free;
  for (const Value& hero : player()["heros"]) free.insert(hero["partner_id"].toInt());
  for (const Value& team : player()["guild_war"]["troop"]) {
    for (int busy : splitToNumber(team["formation"].text(), '|')) free.erase(busy);
  }
  std::vector<std::string> left;
  for (int behind : {15, 16}) {
    server::heroOf(player(), *free.begin()).set("lev", player()["lev"].toInt() - behind);
    restart();
    play("via team, guild_war, team_btn, until guild_war_troop");
    left.push_back(text("hero_num"));
  }
  EXPECT_NE(left[0], left[1]);
}

TEST_F(WholeWarTest, WhatChangesTeamsClosesWhenTheMarchBegins) {
  for (const char* steps :
       {"team_btn, list[1]/dissolve_btn, guild_war_troop/close",
        "blue_flag_1, left_list[2]/change_btn", "blue_flag_1, guild_war_path/team_btn, add_btn"}) {
    resetAll();
    play("given war prepare, via team, guild_war");
    const size_t windows = WindowManager::get().windows().size();
    play(steps);
    awaitStep(GuildWarStep::WALK);
    play("wait 5");
    EXPECT_EQ(WindowManager::get().windows().size(), windows) << steps;
  }
}

TEST_F(WholeWarTest, TheMarkComesWithAStepAtAnyHourAndSeasonsGoOnCounting) {
  play("given war walk, via team, wait 10");
  EXPECT_FALSE(war().hasNews());
  sleep(player()["guild_war"]["end"].integer() - serverTime().getServerTime() - 5);
  play("wait 30");
  EXPECT_TRUE(war().hasNews());

  const GuildBattleTable& calendar = *tables::guildBattleTable;
  for (const auto& [days, season] : {std::pair{-1, 1}, {20, 1}, {21, 2}, {365, 18}}) {
    const auto period = calendar.periodAt(calendar.getTime(1, days));
    EXPECT_EQ(calendar.seasonOfTurn(period.id, period.daysLater), season) << days;
  }
}

TEST_F(WholeWarTest, ClosingTheTroopAsksAboutWhatIsUnsaved) {
  walkTo("guild_war_troop");
  play("list[1]/dissolve_btn, guild_war_troop/close, common_alert/left, wait 1");
  EXPECT_EQ(war().troopInfo.size(), 2u);
  play("team_btn, list[1]/dissolve_btn, guild_war_troop/close, common_alert/right, wait 1");
  EXPECT_FALSE(isOpen("guild_war_troop") || war().troopInfo.contains(2));  // the smaller one
}

TEST_F(WholeWarTest, TheNoticeHasALimitAndOutlastsARestartAsTheMarkDoes) {
  play("given war prepare, via team");
  EXPECT_TRUE(war().hasNews());
  play("guild_war, blue_emblem, change_btn");
  type("edit", "");
  play("ok_btn");
  EXPECT_EQ(text("guild_war_self_msg/notice"), tr("GUILD_WAR_NOTICE"));
  play("change_btn");
  type("edit", "Take the high path");
  play("ok_btn");
  const std::string saved = text("guild_war_self_msg/notice");
  EXPECT_TRUE(saved.ends_with("Take the high path"));
  play("change_btn");
  type("edit", std::string(61, 'a'));
  EXPECT_TRUE(isOpen("common_alert"));
  EXPECT_EQ(text("guild_war_setting_des/notice"), saved);
  restart();
  EXPECT_FALSE(war().hasNews());
  play("via team, guild_war");
  EXPECT_EQ(war().guildWarNotice, saved);
}

}  // namespace
}  // namespace vyn
