#include "server/answers/guild/guild.h"
#include "base/names/constants.h"
#include "game/guild/members/self_guild.h"
#include "game/social/chat/message_manager.h"
#include "game/tasks/rank_list/rank_list.h"
#include "names/SubRankType.h"
#include "names/event.h"
#include "tests/fixtures/marks.h"
#include "tests/fixtures/veteran_test.h"

namespace vyn {
namespace {

class GuildTest : public VeteranTest {
 protected:
  static SelfGuild& guild() { return model<SelfGuild>(); }
  static Value mate(int number) { return server::neighbour(number)["player_id"]; }
};

TEST_F(GuildTest, AFounderGetsApplicantsAndAChatAndMayDissolve) {
  player().set("guild_id", 0).set("crystal", 500);
  walkTo("guild_setting.new");
  play("type guild_setting/name x, ok_btn");
  EXPECT_FALSE(isOpen("common_alert"));
  play("type guild_setting/name Wicks, icons[3]/icon, ok_btn, right, until team");
  EXPECT_FALSE(isOpen("team_main"));
  EXPECT_EQ(player()["crystal"], 0);
  EXPECT_EQ(guild().guild_icon, "3");
  EXPECT_TRUE(model<MessageManager>().hasLeague());

  play("wait 22");
  EXPECT_TRUE(isMarked("@GUILD_APPLICANTS"));
  play("@GUILD_APPLICANTS, rows[1]/accept_btn, wait 1");
  EXPECT_EQ(text("team/count"), "2/30");
  EXPECT_FALSE(isMarked("@GUILD_APPLICANTS"));

  play("manage_btn, dissolve_btn, right, wait 1");
  EXPECT_TRUE(isHome());
  EXPECT_FALSE(model<MessageManager>().hasLeague());
}

TEST_F(GuildTest, AnApplicationCanBeWithdrawnAndIsElseAnsweredInTime) {
  player().set("guild_id", 0);
  walkTo("team_main");
  play("type search 4004, search_btn, rows[1]/join_btn, wait 1");
  EXPECT_EQ(text("rows[1]/join_btn"), "Withdraw");
  play("rows[1]/join_btn, wait 25");
  EXPECT_EQ(guild().guild_id, 0);
  play("rows[1]/join_btn, until team 25");
  EXPECT_EQ(guild().guild_id, 4004);
  EXPECT_EQ(guild().getJoinTime(), player()["guild_join_time"].integer());

  // A player who comes back to the same guild has its chat again.
  play("manage_btn, quit_btn, right, wait 1");
  EXPECT_FALSE(model<MessageManager>().hasLeague());
  play("home guild, type search 4004, search_btn, rows[1]/join_btn, until team 25");
  EXPECT_TRUE(model<MessageManager>().hasLeague());
}

TEST_F(GuildTest, TheLeaderRunsTheGuildUntilItIsHandedOver) {
  walkTo("guild_setting");
  play("type guild_setting/name Embers, plus, ok_btn, wait 1");
  play("manage_btn, des_btn, type guild_declaration/des Hello, ok_btn, wait 1");
  play("manage_btn, invite_btn, rows[1]/invite_btn, close, wait 22");
  play("rows[4]/job_btn, kick_btn, right, wait 1, rows[4]/job_btn, promote_btn, wait 1");
  restart();
  walkTo("team");
  EXPECT_EQ(text("team/count"), "13/30");
  EXPECT_EQ(guild().guild_name + guild().guild_des, "EmbersHello");
  EXPECT_EQ(guild().min_lev, 16);
  EXPECT_EQ(errorCodeOf(mid::APPOINT_JOB_TEAM, {{"player_id", mate(2)}, {"job", GuildJob::Deputy}}),
            75'310);
  EXPECT_EQ(errorCodeOf(mid::LEAVE_TEAM), 75'311);

  play("rows[2]/job_btn, hand_over_btn, right, wait 1");
  EXPECT_FALSE(isShown("rows[6]/job_btn"));
  play("@GUILD_LOG, wait 1");
  EXPECT_TRUE(text("rows[1]/words").ends_with("now leads the guild."));
  EXPECT_EQ(guild().guild_data.size(), 7u);
  play("manage_btn");
  EXPECT_FALSE(node("setting_btn"));
  EXPECT_TRUE(node("quit_btn"));
}

TEST_F(GuildTest, AfterMonthsTheLogStillShowsWhoHasLeft) {
  logIn();
  for (int week = 0; week < 10; ++week) sleep(7 * OneDaySec);
  play("home guild, @GUILD_LOG, wait 1");
  EXPECT_TRUE(text("rows[1]/words").ends_with(" left."));
}

TEST_F(GuildTest, TheServerRefusesWhatAJobDoesNotAllow) {
  const struct {
    int request;
    Value params;
    bool forDeputies;
  } deeds[] = {{mid::LOAD_APPLY_LIST_TEAM, {}, true},
               {mid::ACCEPT_APPLY_TEAM, {{"player_id", mate(30)}}, true},
               {mid::REFUSE_APPLY_TEAM, {{"player_id", mate(31)}}, true},
               {mid::UPDATE_DES_TEAM, {{"des", "Hi"}}, true},
               {mid::MESSAGE_TEAM, {{"title", "Hi"}, {"content", "all"}}, true},
               {mid::KICK_TEAM, {{"player_id", mate(2)}}, true},
               {mid::KICK_TEAM, {{"player_id", mate(1)}}, false},  // a deputy
               {mid::KICK_TEAM, {{"player_id", mate(7)}}, false},  // the leader
               {mid::APPOINT_JOB_TEAM, {{"player_id", mate(3)}, {"job", GuildJob::Deputy}}, false},
               {mid::SETTING_TEAM, {}, false},
               {mid::DISSOLUTION_TEAM, {}, false}};
  logIn();
  for (int job : {GuildJob::Member, GuildJob::Deputy}) {
    prepare("guild_job", Value::list({job}));
    for (const auto& [request, params, forDeputies] : deeds) {
      EXPECT_EQ(errorCodeOf(request, params),
                forDeputies && isOfficer(job) ? 0 : server::jobForbids)
          << "request " << request << " of job " << job;
    }
  }
}

TEST_F(GuildTest, BeingThrownOutClosesAllOfTheGuildAndLosesNothing) {
  walkTo("common_alert.lend");
  const size_t mails = player()["mails"].size();
  play("prepare thrown_out, wait 1");
  EXPECT_TRUE(isHome());
  EXPECT_EQ(player()["mails"].size(), mails + 2);  // the farewell, and what the loan has earned
  EXPECT_FALSE(model<MessageManager>().hasLeague());
  play("home guild, until team_main");
}

TEST_F(GuildTest, NoWindowOutlivesTheGuild) {
  for (const Walk& walk : allWalks()) {
    if (!walk.folder.starts_with("guild/")) continue;
    SCOPED_TRACE(walk.name);
    resetAll();
    walkTo(walk.name);
    if (!isOpen("team") || isOpen("task")) continue;
    play("prepare thrown_out, wait 1");
    EXPECT_TRUE(isHome()) << whereAmI();
  }
}

TEST_F(GuildTest, AReplyThatIsOvertakenByTheDismissalOpensNothing) {
  const std::pair<int, const char*> ways[] = {{mid::LOAD_TEAM_BY_ID, "home guild"},
                                              {mid::GET_TEA_TALK_INFO, "home task, task_go 10026"},
                                              {mid::LOAD_RENT_PET, "home guild, hire_hero"}};
  for (const auto& [request, steps] : ways) {
    SCOPED_TRACE(steps);
    resetAll();
    logIn();
    wire().interceptOnce(request, [this](const auto& ask) {
      const HttpReply reply = ask();
      server::leaveGuild(player(), world());
      dispatchEvent(event::CLOSE_GUILD_CHAT);
      return reply;
    });
    play(std::string(steps) + ", wait 2");
    EXPECT_FALSE(isOpen("team") || isOpen("team_tea_talk") || isOpen("hire_hero")) << whereAmI();
    EXPECT_EQ(guild().guild_id, 0);
    EXPECT_FALSE(model<MessageManager>().hasLeague());
  }
}

TEST_F(GuildTest, FormerMatesAreNotOfferedForAVisit) {
  walkTo("team");
  play("prepare thrown_out, wait 1");
  walkTo("dorm");
  play("btn_visit, btn_visit_guild, wait 1");
  EXPECT_FALSE(isOpen("dorm_friend_list"));
}

TEST_F(GuildTest, RankingsAndCardsShowTheSameGuilds) {
  walkTo("new_rank_list.guilds");
  std::map<std::string, int> listed, named{{"Lamplighters", 1}};
  const Value ranking = model<RankList>().getRankInfoByType(SubRankType::GUILD_RANK_INFO);
  for (const Value& card : ranking["rankList"])
    listed[card["name"].text()] = card["member_num"].toInt();
  for (int number = 0; number < 300; ++number) {
    const Value name = server::personOf(player(), mate(number), world().now())["guild_name"];
    if (name) ++named[name.text()];
  }
  EXPECT_EQ(listed, named);
  EXPECT_EQ(ranking["myRank"]["score"], guild().huoyue);
}

TEST_F(GuildTest, AMemberWhoStaysAwayForWeeksLosesThePlace) {
  prepare("guild_job", Value::list({GuildJob::Member}));
  walkTo("team_tea_talk");
  play("sleep 16d, wait 2");
  EXPECT_FALSE(isOpen("team"));
  EXPECT_EQ(guild().guild_id, 0);
}

}  // namespace
}  // namespace vyn
