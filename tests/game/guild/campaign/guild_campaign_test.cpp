#include "game/guild/campaign/guild_campaign.h"

#include "base/tables/translation.h"
#include "base/text/text.h"
#include "base/time/server_time.h"
#include "game/guild/campaign/campaign_rules.h"
#include "game/guild/members/self_guild.h"
#include "game/state/backpack/item_count.h"
#include "game/state/player/self_player.h"
#include "server/answers/guild/campaign/campaign.h"
#include "tests/fixtures/veteran_test.h"

namespace vyn {
namespace {

namespace served = server::guild_campaign;

class GuildCampaignTest : public VeteranTest {
 protected:
  static constexpr int drawbridge = 354022, sword = 50010015, bow = 50010065;
  static constexpr const char* chooseTeam =
      "list_layer[1], list_layer[2], list_layer[3], list_layer[4], list_layer[5], button_battle";

  double lifeOf(int stage) { return served::sumOf(served::hpOf(player(), stage)); }
  GuildCampaign& campaign() { return model<GuildCampaign>(); }
};

TEST_F(GuildCampaignTest, AVeteranFellsABossAndIsSentWhatItDropped) {
  walkTo("apply_reward");
  EXPECT_EQ(asked(mid::LOAD_GUILD_MAP).size(), 1u);
  play("list[4]/apply_btn, wait 1");
  EXPECT_EQ(text("list[4]/state"), "None in stock. Your place: 1");
  play("close, prepare guild_stage_life 2, stage_2, start");
  EXPECT_EQ(text("lev_limit_txt").substr(0, 23), "The stage is yours for ");
  play(chooseTeam);
  play("fight_out, until battle_award_items");
  EXPECT_EQ(asked(mid::GUILD_FIGHT_RESULT).back()["current_index"], 3);
  EXPECT_EQ(lifeOf(drawbridge), 0);
  play("btn_ok, wait 3, go_home");

  const int armour = 50010095;
  const int64_t before = itemCount(armour);
  play("sleep 2h");
  walkTo("apply_reward");
  EXPECT_EQ(text("desc"), tr("GUILD_EQUIP_LIMIT", 1, 4));
  EXPECT_EQ(text("list[4]/apply_btn"), "Apply");
  walkTo("apply_record");
  EXPECT_TRUE(node("\"" + selfPlayer().playerName + "\""));
  walkTo("mail");
  EXPECT_TRUE(node("\"Your turn has come\""));
  play("mails[1]/read, mail_new_detail/claim, wait 1");
  EXPECT_EQ(itemCount(armour), before + 1);
}

TEST_F(GuildCampaignTest, WoundsStayAndTheThirdFightOfADayIsRefused) {
  walkTo("guild_map_detail_window");
  for (int fight = 1; fight <= dailyGuildStageFights; ++fight) {
    const double before = lifeOf(drawbridge);
    play(fight == 1 ? "start, list_layer[1], button_battle" : "start, button_battle");
    play("fight_out, until battle_win, wait 4");
    const Value result = asked(mid::GUILD_FIGHT_RESULT).back();
    double told = 0;
    for (const Value& enemy : result["enemy_status"]) told += enemy["hp"].number();
    EXPECT_EQ(result["enemy_status"].size(), 9u);
    EXPECT_LT(lifeOf(drawbridge), before);
    EXPECT_NEAR(lifeOf(drawbridge), told, 9);
    play("btn_return, until map_window, wait 1, stage_2");
  }
  EXPECT_TRUE(isOpen("team"));
  play("start");
  EXPECT_EQ(text("toast/message"), tr("GUILD_CAMPAIGN_TRY_END"));
  EXPECT_EQ(errorCodeOf(mid::GUILD_FIGHT_PREPARE, {{"copy_id", drawbridge}}), served::noFightsLeft);
  while (isOpen("map_window")) stepBack();
  play("wait 1");
  EXPECT_EQ(text("team/huoyue"), num2ThousandsStr(player()["guild_huoyue"].integer()));
}

TEST_F(GuildCampaignTest, AMateHoldsTheStageAndLeavesItWounded) {
  walkTo("guild_map_detail_window");
  EXPECT_FALSE(isShown("prepare"));
  const double before = lifeOf(drawbridge);
  play("prepare guild_visit, wait 2");
  ASSERT_TRUE(isShown("prepare"));
  const std::string mate = text("prepare/name_txt");
  play("start");
  EXPECT_EQ(text("toast/message"), tr("GUILD_WAIT_FIGHT", mate));
  EXPECT_EQ(errorCodeOf(mid::GUILD_FIGHT_PREPARE, {{"copy_id", drawbridge}, {"formation", "1"}}),
            served::stageHeld);

  play("sleep 130s, wait 2");
  EXPECT_LT(lifeOf(drawbridge), before);
  play("start, until battle_select_team");
}

TEST_F(GuildCampaignTest, TheStageIsLostWhenItsTimeRunsOut) {
  walkTo("battle_select_team.guild");
  play("\"Filter\", wait 61");
  EXPECT_FALSE(isOpen("hero_filter_wnd"));
  EXPECT_FALSE(isOpen("battle_select_team"));

  play("stage_2, start, list_layer[1], button_battle, until battle_top");
  world().moveClock(3600);  // a mate has come meanwhile
  play("fight_out win, until map_window");
  expectRefusedResult();
}

TEST_F(GuildCampaignTest, ALateFightCountsWhileNobodyElseTakesTheStage) {
  walkTo("battle_select_team.guild");
  const double before = lifeOf(drawbridge);
  play("list_layer[1], button_battle, until battle_top");
  world().moveClock(holdSeconds(GuildFightStage::Fighting));
  play("fight_out win, until battle_win");
  EXPECT_LT(lifeOf(drawbridge), before);
}

TEST_F(GuildCampaignTest, MatesClearAChapterByThemselvesAndTheirLeaderOpensTheNext) {
  play("given guild_job 0, wait 1");
  player().remove("guild_campaign");
  for (int visit = 0; visit < 40 && !served::chapterOf(player(), 2); ++visit) {
    play("sleep 1h");
    ASSERT_EQ(errorCodeOf(mid::LOAD_GUILD_MAP, {}), 0);
  }
  EXPECT_TRUE(served::chapterOf(player(), 1).has("win_time"));
  EXPECT_TRUE(served::chapterOf(player(), 2));
  EXPECT_FALSE(player()["guild_campaign"]["log"].empty());
}

TEST_F(GuildCampaignTest, AYoungMemberFindsAStageToFightAtOnEachDay) {
  play("given guild_job 0, given level 20, wait 1");
  player().remove("guild_campaign");
  player().set("guild_huoyue", 0);
  for (int day = 1; day <= 20; ++day) {
    play("sleep 1d");
    ASSERT_EQ(errorCodeOf(mid::LOAD_GUILD_MAP, {}), 0);
    bool isThere = false;
    for (int stage : tables::teamCampaign->stagesOf(1)) {
      isThere |= served::isStageOpen(player(), stage) && !served::isStageWon(player(), stage);
    }
    EXPECT_TRUE(isThere) << "on day " << day;
  }
}

TEST_F(GuildCampaignTest, APlayerWhoWasAwayForLongFindsTheStageFree) {
  play("sleep 9h");
  ASSERT_EQ(errorCodeOf(mid::LOAD_GUILD_MAP, {}), 0);
  EXPECT_FALSE(player()["guild_campaign"].has("visited"));
}

TEST_F(GuildCampaignTest, AMadeUpLeaderRestartsWhatALateMemberHasMissed) {
  play("given guild_job 0, given guild_stage 354025, given guild_stage_life 0, wait 1");
  player().set("guild_join_time", served::chapterOf(player(), 1)["start_time"].integer() + 1);
  EXPECT_FALSE(served::hasSeenStart(player(), 1));
  play("prepare guild_visit");
  EXPECT_TRUE(served::hasSeenStart(player(), 1));
}

TEST_F(GuildCampaignTest, OnlyOfficersBeginAChapterAndItCostsActivity) {
  walkTo("map_window.guild_cleared");
  const int64_t activity = model<SelfGuild>().huoyue;
  play("reset_btn, right, wait 1");
  EXPECT_EQ(model<SelfGuild>().huoyue, activity - 600);
  EXPECT_EQ(text("progress_txt"), "0.0%");

  play("prepare guild_job 0");
  walkTo("map_window.guild");
  EXPECT_FALSE(isShown("reset_btn"));
  EXPECT_EQ(errorCodeOf(mid::RESET_CHAPTER, {{"chapter_id", 2}}), server::jobForbids);
}

TEST_F(GuildCampaignTest, OfficersMayOpenWhatTheServerDoesNotForbid) {
  walkTo("map_window");
  answer(mid::LOAD_GUILD_MAP,
         {{"copy_list", Value::list()},
          {"chapter_list", Value::list({{{"chapter_id", 1}, {"is_open", 0}},
                                        {{"chapter_id", 2}, {"is_open", 0}}})}});
  play("pages[3], wait 1");
  EXPECT_TRUE(isShown("open_btn"));
}

TEST_F(GuildCampaignTest, AFoundedGuildOpensItsChaptersInTheirOrder) {
  player().remove("guild_campaign");
  walkTo("map_window.guild");
  EXPECT_EQ(text("chapter_name"), "The Meadow Outpost");
  EXPECT_EQ(errorCodeOf(mid::OPEN_CHAPTER, {{"chapter_id", 2}}), served::chapterOutOfReach);
  play("open_btn, right, wait 1, stage_2");
  EXPECT_FALSE(isShown("start"));
  play("close, stage_1, start, until battle_select_team");
}

TEST_F(GuildCampaignTest, AnApplicationIsChangedOrWithdrawnOnlyAfterAQuestion) {
  walkTo("apply_confirm");
  EXPECT_EQ(text("line1"), "You are waiting for Golden sword, in place 4.");
  play("cancel_btn");
  EXPECT_EQ(campaign().getSelfAppliedInfo()["item_id"], sword);
  play("list[2]/apply_btn, ok_btn, wait 1");
  EXPECT_EQ(text("list[1]/state"), "In stock: 1. Waiting: 3");
  EXPECT_EQ(campaign().getSelfAppliedInfo()["item_id"], bow);

  play("list[2]/detail_btn, apply_btn");
  EXPECT_FALSE(isShown("line3"));
  play("ok_btn, wait 1, close, wait 1");
  EXPECT_FALSE(isShown("list[2]/detail_btn"));

  player().set("guild_rewards_this_week", weeklyGuildRewards);
  walkTo("apply_reward");
  play("list[1]/apply_btn");
  EXPECT_EQ(text("toast/message"), tr("GUILD_EQUIP_LIMIT_TIPS"));
  EXPECT_EQ(errorCodeOf(mid::APPLY_REWARD, {{"chapter_id", 2}, {"award_id", sword}}),
            served::tooManyRewards);
}

TEST_F(GuildCampaignTest, AHandOutIsSeenInTheOpenWindows) {
  player().edit("guild_campaign").set("next_hand_out", world().now() + 60);
  walkTo("apply_reward");
  play(
      "list[2]/apply_btn, list[2]/detail_btn, apply_queue/apply_btn, until apply_confirm, wait 65");
  EXPECT_FALSE(isOpen("apply_confirm")) << "a yes would join the queue again";
  EXPECT_EQ(text("apply_queue/apply_btn"), "Apply");
  EXPECT_EQ(text("apply_reward/desc"), tr("GUILD_EQUIP_LIMIT", 1, weeklyGuildRewards));
}

TEST_F(GuildCampaignTest, AHandOutIsAskedAboutOnceHoweverOftenThePlayerCameBack) {
  player().edit("guild_campaign").set("next_hand_out", world().now() + 60);
  walkTo("apply_reward");
  play("sleep 1s, wait 1, sleep 1s, wait 1");
  const size_t before = asked(mid::LOAD_GUILD_AWARD_LIST).size();
  play("wait 65");
  EXPECT_EQ(asked(mid::LOAD_GUILD_AWARD_LIST).size(), before + 1);
}

TEST_F(GuildCampaignTest, NobodyFightsInTheHoursOfRest) {
  play("sleep 01:00");
  player().remove("guild_campaign");
  play("via map_window.guild, open_btn, right, wait 1, stage_1, start");
  EXPECT_EQ(text("toast/message"), tr("GUILD_CAMPAIGN_REST_TIP"));
  EXPECT_EQ(errorCodeOf(mid::GUILD_FIGHT_PREPARE, {{"copy_id", 354011}}), served::restTime);
}

TEST_F(GuildCampaignTest, APlayerWhoIsThrownOutStaysOnTheCampaignsMap) {
  walkTo("map_window");
  play("pages[3], stage_2, start, prepare thrown_out, wait 2");
  EXPECT_FALSE(isOpen("battle_select_team"));
  EXPECT_TRUE(isShown("chest"));
  play("pages[3]");
  EXPECT_EQ(text("toast/message"), tr("JOIN_GUILD_TIP"));
}

TEST_F(GuildCampaignTest, ThePageIsNotShownToAPlayerThrownOutWhileItLoaded) {
  walkTo("map_window");
  wire().interceptOnce(mid::LOAD_GUILD_MAP, [this](const auto& ask) {
    const HttpReply reply = ask();
    server::leaveGuild(player(), world());
    wire().deliverPushed();
    return reply;
  });
  play("pages[3], wait 1");
  EXPECT_TRUE(isShown("chest"));
}

TEST_F(GuildCampaignTest, TheQuestionAboutAChapterGoesWithTheGuild) {
  walkTo("map_window");
  play("pages[3], reset_btn, prepare thrown_out, wait 1");
  EXPECT_FALSE(isOpen("common_alert"));
}

TEST_F(GuildCampaignTest, ARestartedChapterEndsTheChoiceOfATeam) {
  walkTo("battle_select_team.guild");
  play("prepare guild_stage 354021, list_layer[1], button_battle, wait 1");
  EXPECT_FALSE(isOpen("battle_select_team"));
}

TEST_F(GuildCampaignTest, AnOpenStageNoticesThatTheLeaderRestartsTheChapter) {
  play("given guild_job 0, given guild_stage 354025, given guild_stage_life 0");
  play("via map_window.guild, stage_5");
  EXPECT_EQ(text("no_fight"), tr("GUILD_STAGE_WON"));
  play("prepare guild_visit, wait 2");
  EXPECT_EQ(text("no_fight"), tr("GUILD_STAGE_CLOSED"));
}

TEST_F(GuildCampaignTest, OneStageAtATimeCountsDown) {
  play("wait 1");
  const int64_t now = serverTime().getServerTime();
  const std::tuple<int, int, int> cases[] = {{1, 10, 50},  {1, 61, 0},  {1, -5, 0},
                                             {2, 10, 170}, {2, 180, 0}, {3, 1, 0}};
  for (const auto& [stage, ago, left] : cases) {
    const char* since = stage == 1 ? "last_fight_time" : "start_fight_time";
    campaign().applyPrepareTime({{"stage", stage}, {since, now - ago}}, 1);
    EXPECT_EQ(campaign().getPrepareTime(1), left) << stage << " " << ago;
  }
  campaign().setPrepareTime(30, 2, GuildFightStage::Preparing);
  EXPECT_FALSE(campaign().getPrepareTime(1));
}

}  // namespace
}  // namespace vyn
