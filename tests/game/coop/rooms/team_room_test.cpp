#include "base/text/format.h"
#include "base/time/server_time.h"
#include "game/coop/adventure/illusion/adventure_illusion.h"
#include "game/coop/illusion/illusion.h"
#include "game/coop/ragnarok/ragnarok.h"
#include "game/social/chat/chat_links.h"
#include "game/state/hero/teams/saved_filter.h"
#include "game/state/player/self_player.h"
#include "names/ChatTextType.h"
#include "server/answers/coop/rooms.h"
#include "tests/game/coop/room_test.h"

// What all rooms share, tried in that of the illusion.
namespace vyn {

using TeamRoomTest = RoomTest;

TEST_F(TeamRoomTest, ARoomIsTriedAgainOnlyAfterMoreThanThirtySeconds) {
  logIn();
  TeamRoom& room = model<Illusion>();
  EXPECT_TRUE(room.checkCanJoinRoom(7));
  EXPECT_TRUE(room.checkCanJoinRoom(8));
  const int64_t first = serverTime().getServerTime();
  for (const auto& [seconds, isAllowed] : {std::pair{10, false}, {30, false}, {31, true}}) {
    waitUntil([&, at = first + seconds] { return serverTime().getServerTime() == at; }, "", 40);
    EXPECT_EQ(room.checkCanJoinRoom(7), isAllowed) << seconds;
  }

  openChatLink({{"type", ChatTextType::ILLUSION}, {"room_id", 9}, {"room_lev", 100}}, false);
  settle();
  EXPECT_EQ(asked(mid::ILLUSION_ENTER_ROOM).size(), 1u);
  EXPECT_TRUE(room.checkCanJoinRoom(9));  // the join has failed
}

TEST_F(TeamRoomTest, FriendsAcceptStrangersFollowAPostAndTheMasterRemovesThem) {
  walkTo("illusion_invite");
  EXPECT_TRUE(isShown("friends[1]/invited"));
  play("friends[3]/btn_invite, wait 4");  // who is away
  EXPECT_EQ(model<Illusion>().memberIDs().size(), 2u);

  play("btn_region");
  EXPECT_TRUE(isToasted("ROOM_INVITATION_POSTED"));
  play("btn_region");
  EXPECT_FALSE(isToasted("ROOM_INVITATION_POSTED"));  // the channel cools down
  play("wait 4, illusion_invite/close");
  ASSERT_TRUE(isShown("members[3]/member"));
  EXPECT_FALSE(isShown("members[1]/img_delete"));

  const std::string last = text("members[3]/name");
  play("members[2]/img_delete, @OK, btn_prepare");
  EXPECT_EQ(text("members[2]/name"), last);
  EXPECT_TRUE(isShown("members[3]/add"));
  EXPECT_TRUE(isToasted("ILLUSION_TEAM_TIPS_24"));
}

TEST_F(TeamRoomTest, OnlyGuildMatesWhoFitFollowAPostToTheGuild) {
  walkTo("illusion");
  play("btn_coop, members[2]/add, btn_guild, wait 6, illusion_invite/close");
  const Illusion& room = model<Illusion>();
  ASSERT_EQ(room.memberIDs().size(), 3u);
  for (int place : {2, 3}) {
    const Value mate = room.getPlayerInfo(place);
    EXPECT_EQ(mate["guild_name"].text(), "Lamplighters");
    EXPECT_GE(mate["lev"].toInt(), 90);
  }
  play("members[3]/img_delete, @OK, members[3]/add, btn_guild, wait 6");
  EXPECT_EQ(room.memberIDs().size(), 2u);  // who was sent out doesn't come back

  play("prepare thrown_out, wait 1, btn_guild");
  EXPECT_TRUE(isToasted("GUILD_CHAT_ALERT"));
}

TEST_F(TeamRoomTest, FriendsAndGuildMatesInviteThePlayer) {
  for (const auto& [host, line] :
       {std::pair{"friend", "tag_btn1, lines[1]"}, {"guild", "tag_btn2, lines[2]"}}) {
    resetAll();
    player().set("chat_is_quiet", true);
    walkTo("chat");
    play(format("prepare room_offer 3 %s, %s/chat_content", host, line));
    ASSERT_TRUE(isOpen("illusion_prepare")) << host;
  }
}

TEST_F(TeamRoomTest, ARoomWaitsUntilAFightIsOver) {
  for (const auto& [type, name] : {std::pair{ChatTextType::ILLUSION, "illusion"},
                                   {ChatTextType::ADVENTURE_ILLUSION, "adventure_illusion"}}) {
    for (const bool closes : {false, true}) {
      resetAll();
      const std::string team = format("%s_show_team", name);
      followOffer(type);
      if (type == ChatTextType::ILLUSION) tap("btn_prepare");
      play("fight 317002, until battle_bottom, btn_pause, wait 9");
      EXPECT_FALSE(isOpen(team)) << name;
      if (closes) play(format("prepare room_closes %d", type));
      play("btn_exit, wait 4");
      EXPECT_EQ(isOpen(team), !closes) << name << whereAmI();
      EXPECT_EQ(isHome(), closes) << name << whereAmI();
    }
  }
}

TEST_F(TeamRoomTest, LeavingJustAsTheMasterBeginsLeadsIntoNoFight) {
  const struct {
    int type;
    TeamRoom& (*room)();
    const char* fight;
  } rooms[]{
      {ChatTextType::ILLUSION, []() -> TeamRoom& { return model<Illusion>(); },
       "illusion_show_team"},
      {ChatTextType::ADVENTURE_ILLUSION, []() -> TeamRoom& { return model<AdventureIllusion>(); },
       "adventure_illusion_show_team"},
      {ChatTextType::RAGNAROK, []() -> TeamRoom& { return model<Ragnarok>(); }, "ragnarok_battle"}};
  for (const auto& [type, room, fight] : rooms) {
    for (const bool isToldFirst : {true, false}) {
      resetAll();
      play("given fjord_stages 7, given items 50159001 2");
      followOffer(type);
      if (type != ChatTextType::ADVENTURE_ILLUSION) tap("btn_prepare");
      const auto begin = [this] {
        for (int second = 0; second < 20; ++second) {
          world().moveClock(1);
          world().tick();
        }
        wire().deliverPushed();
      };
      if (isToldFirst) {
        begin();
      } else {
        wire().beforeAnswer = [&](int) { begin(); };
      }
      room().exitRoom();
      settle();
      wire().beforeAnswer = {};
      play("wait 2");
      EXPECT_FALSE(isOpen(fight)) << isToldFirst;
    }
  }
}

TEST_F(TeamRoomTest, ThePickersTabsFollowRowsAndTheSavedFilter) {
  const auto count = [] {
    size_t cells = 0;
    while (isShown(format("units[%d]/pick", cells + 1))) ++cells;
    return cells;
  };
  walkTo("illusion_select_hero");
  const size_t all = count();
  size_t byRows = 0;
  for (const char* tab : {"@QIANPAI_BUTTON", "@ZHONGPAI_BUTTON", "@HOUPAI_BUTTON"}) {
    tap(tab);
    EXPECT_LT(count(), all);
    byRows += count();
  }
  EXPECT_EQ(byRows, all);
  tap("@QIANPAI_BUTTON");
  const size_t front = count();
  for (const auto& [mask, heroes] : {std::pair{0, all}, {15, 0}, {0b100'111'1111, front}}) {
    model<SavedFilter>().saveHeroFilterType(mask);
    play("@ALL_BUTTON, @FILTER_TEXT");
    EXPECT_EQ(count(), heroes) << mask;
  }
}

TEST_F(TeamRoomTest, TheChatMarksWhatArrivesOnlyWhileItsDrawerIsShut) {
  walkTo("illusion_show_team.chat");
  EXPECT_FALSE(isShown("icon_8"));
  play("type edit_box Ready?, btn_send, img_chat, wait 4");
  EXPECT_TRUE(isShown("icon_8"));
  EXPECT_FALSE(isShown("chat_wnd"));
  play("img_chat");
  EXPECT_FALSE(isShown("icon_8"));
}

TEST_F(TeamRoomTest, ARoomThatClosesTakesAllItsWindowsAlong) {
  for (const auto& [walk, steps] : {std::pair{"illusion_invite", "wait 0"},
                                    {"illusion_prepare", "close"},
                                    {"illusion_select_hero", "wait 0"},
                                    {"illusion_show_team", "close"}}) {
    resetAll();
    walkTo(walk);
    play(steps);
    play("prepare room_closes 3, wait 0.6");
    EXPECT_TRUE(isToasted("ILLUSION_TEAM_TIPS_18")) << walk;
    play("btn_coop");
    EXPECT_TRUE(isOpen("illusion_prepare")) << walk;
  }
}

TEST_F(TeamRoomTest, AKindOfHeroStandsOnceAndNobodyFightsBeforeAllAreReady) {
  walkTo("illusion_show_team");
  play("btn_fight");
  EXPECT_TRUE(isToasted("ILLUSION_TEAM_TIPS_16"));
  play("btn_prepare");
  EXPECT_TRUE(isToasted("CREATS_TIPS_19"));
  model<Illusion>().startTeamFight();
  settle();
  EXPECT_EQ(wire().exchanges.back().reply["error_code"], Value(server::notAllReady));

  tap("bottom_item_1");
  int taken = 1;
  while (!isShown(format("units[%d]/picked", taken))) ++taken;
  tap(format("units[%d]/pick", taken));
  EXPECT_EQ(wire().exchanges.back().reply["error_code"], Value(server::alreadyPicked));

  play("units[1]/pick, btn_prepare, bottom_item_1");
  EXPECT_FALSE(isOpen("illusion_select_hero"));
  play("hold team[1]");
  EXPECT_EQ(text("detail_owner"), tr("ILLUSION_TEAM_TIPS_15") + selfPlayer().playerName);
  release();
  EXPECT_FALSE(isShown("hero_detail"));
  play("btn_prepare, bottom_item_1");
  EXPECT_TRUE(isOpen("illusion_select_hero"));
}

}  // namespace vyn
