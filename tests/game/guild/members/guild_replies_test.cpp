#include "base/models/events.h"
#include "base/storage/database.h"
#include "base/tables/misc.h"
#include "base/tables/translation.h"
#include "game/guild/campaign/guild_campaign.h"
#include "game/guild/lending/guild_lending.h"
#include "game/guild/members/self_guild.h"
#include "game/guild/members/tea_talk.h"
#include "game/guild/war/guild_war.h"
#include "game/state/player/self_player.h"
#include "names/NoticeType.h"
#include "names/event.h"
#include "tests/fixtures/game_test.h"

namespace vyn {
namespace {

// Replies with only the required fields.
class GuildReplies : public GameTest {
 protected:
  static constexpr int own = 7, mate = 8, stranger = 9;

  GuildReplies() {
    db::setFolder(db::inMemory);
    db::init();
    selfPlayer().playerID = own;
    guild.onLoadSelfGuild(ownGuild);
  }

  static Value person(int id) { return {{"player_id", id}, {"player_name", "Ada"}}; }

  const Value ownGuild{{"guild_info", {{"guild_id", 3001}, {"name", "Embers"}, {"huoyue", 1000}}},
                       {"self_info", {{"job", GuildJob::Leader}}},
                       {"member_nums", 3}};
  SelfGuild& guild = model<SelfGuild>();
};

TEST_F(GuildReplies, MayNameALentHeroAlone) {
  server.on(mid::LOAD_SENT_HEROS, {{"heroes", Value::list({{{"partner_id", 1}}})}});
  model<GuildLending>().loadSentHeros({});
  server.answer();
  open("hire_hero");
  ASSERT_TRUE(node("rows[1]/back_btn"));
  EXPECT_FALSE(isShown("rows[1]/mana"));
}

TEST_F(GuildReplies, ShowWhatTheGuildHasSpentAndEarned) {
  const Value told{{"guild_huoyue", 400}};
  const int price = tables::misc->guildBattleCost;
  GuildCampaign& campaign = model<GuildCampaign>();
  const struct {
    int mid;
    std::function<void()> ask;
    Value reply;
    int64_t left;
  } cases[] = {
      {mid::OPEN_CHAPTER,
       [&] {
         campaign.openGuildChapter({{"chapter_id", 1}}, {});
       },
       told, 400},
      {mid::RESET_CHAPTER,
       [&] {
         campaign.resetGuildChapter({{"chapter_id", 1}}, {});
       },
       told, 400},
      {mid::EXCHANGE_DRINK,
       [] {
         model<TeaTalk>().setExchangeDrink({{"num", 1}}, {});
       },
       told, 400},
      {mid::GUILD_WAR_ENROLL, [] { model<GuildWar>().guildWarEnroll({}); }, {}, 1000 - price}};
  for (const auto& [mid, ask, reply, left] : cases) {
    guild.onLoadSelfGuild(ownGuild);
    server.on(mid, reply ? reply : Value::record());
    ask();
    server.answer();
    EXPECT_EQ(guild.huoyue, left) << mid;
  }
}

TEST_F(GuildReplies, AreTheApplicantsOrTheMembersThemselves) {
  const Value people = Value::list({person(stranger)});
  const std::pair<int, std::function<void()>> requests[] = {
      {mid::LOAD_APPLY_LIST_TEAM, [this] { guild.loadAllApply({}); }},
      {mid::ACCEPT_APPLY_TEAM, [this] { guild.acceptApply(person(mate), {}); }},
      {mid::REFUSE_APPLY_TEAM, [this] { guild.refuseApply(person(mate), {}); }}};
  for (const auto& [mid, ask] : requests) {
    for (const Value& left : {people, Value::list()}) {
      server.on(mid, left);
      ask();
      server.answer();
      EXPECT_EQ(guild.apply_players, left) << mid;
      EXPECT_EQ(guild.hasApplicants(), !left.empty()) << mid;
    }
  }
  server.on(mid::KICK_TEAM, Value::list({person(own), person(mate)}));
  guild.kickTeam(person(stranger), {});
  server.answer();
  EXPECT_EQ(guild.members.size(), 2u);
  EXPECT_EQ(guild.member_nums, 2);
}

TEST_F(GuildReplies, MarkWhereThePlayerHasApplied) {
  const auto card = [](int id) -> Value {
    return {{"guild_id", id}, {"name", "Wicks"}, {"apply_type", GuildApplyType::ByApproval}};
  };
  server.on(mid::LOAD_ALL_TEAMS, {{"guild_infos", Value::list({card(4001), card(4002)})}});
  guild.guild_id = 0;
  for (const Value& applied : {Value(4002), card(4002)}) {
    server.on(mid::PLAYER_LOAD_APPLY_LIST_TEAM, Value::list({applied}));
    guild.loadAllTeam({});
    guild.loadApplyList({});
    server.answer();
    open("team_main");
    EXPECT_EQ(text("rows[1]/join_btn"), tr("GUILD_APPLY"));
    EXPECT_EQ(text("rows[2]/join_btn"), tr("GUILD_CANCEL_APPLY"));
    closeWindow("team_main");
    passTime(1);
  }
}

TEST_F(GuildReplies, LeaveTheNoticeOfAnApplicationInForce) {
  server.on(mid::GET_SELF_GUILD, ownGuild);
  dispatchEvent(event::PLAYER_NOTICE,
                {{"params", {{"notice_type", NoticeType::GUILD_BE_APPLYED}}}});
  server.answer();
  EXPECT_TRUE(guild.hasApplicants());
}

}  // namespace
}  // namespace vyn
