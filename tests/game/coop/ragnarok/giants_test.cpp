#include "game/activities/centre/activity_list.h"
#include "game/battle/scene/battle_scene.h"
#include "game/coop/ragnarok/ragnarok.h"
#include "game/coop/ragnarok/ragnarok_rules.h"
#include "game/state/player/self_player.h"
#include "game/ui/window.h"
#include "names/ChatTextType.h"
#include "names/RagnarokFunctionType.h"
#include "tests/game/coop/room_test.h"

namespace vyn {
namespace {

class GiantsTest : public RoomTest {
 protected:
  const Value& kept() { return player()["activities"]["1203"]["details"]; }
  Ragnarok& ragnarok() { return model<Ragnarok>(); }
  // The player's team fights the giant at this position, and comes back.
  void fight(int position) {
    play(format("giant_%d/area, fight, wait 1", position));
    if (!isShown("slots/hero")) play("list_layer[1], list_layer[2], list_layer[3], list_layer[4]");
    play(
        "button_battle, fight_out, until battle_win, wait 3, btn_return, until ragnarok_main, wait "
        "2");
  }
};

TEST_F(GiantsTest, BringingAllThreeDownAloneIsPaidOnceForOneHorn) {
  walkTo("ragnarok_battle");
  const int64_t horns = held(ragnarok::ticket()), runes = held(ragnarok::rune());
  for (int battles = 0; isOpen("ragnarok_battle") && battles < 12; ++battles) {
    for (int position = 3; position >= 1; --position) {
      if (ragnarok().isDead(position)) continue;
      fight(position);
      break;
    }
  }
  ASSERT_TRUE(isOpen("ragnarok_battle_win")) << whereAmI();
  EXPECT_EQ(held(ragnarok::ticket()), horns - 1);
  EXPECT_GT(held(ragnarok::rune()), runes);
  EXPECT_EQ(kept()["wins"].toInt(), 1);
  EXPECT_EQ(ragnarok().getType(), 0);
  play("ok");
}

TEST_F(GiantsTest, AnInterruptedPlayerComesBackToThePaidFight) {
  walkTo("ragnarok_battle");
  fight(3);
  const int64_t energy = player()["energy"].integer();
  const int64_t wound = kept()["fight"]["monsters"][2]["damage"].integer();
  ASSERT_GT(wound, 0);
  restart();
  play("activity_page 1203, ragnarok_main");
  EXPECT_EQ(text("alone_tip").find("Your fight goes on: "), 0u);
  play("alone, until ragnarok_battle");
  EXPECT_EQ(kept()["fight"]["monsters"][2]["damage"].integer(), wound);
  EXPECT_LE(energy, player()["energy"].integer()) << "the fight had already been paid for";
}

TEST_F(GiantsTest, AFightBegunInTimeGoesOnWhenTheEventHasEnded) {
  play("given event 1203 -13, activity_page 1203, ragnarok_main");
  sleep(activityList().getActivityInfo(1203)["end_time"].integer() - world().now() - 10);
  play("alone, until ragnarok_battle, wait 15, giant_3/area, fight, wait 1, list_layer[1]");
  play("button_battle, until battle_top");
  const Ref<BattleCreate> scene = BattleCreate::running();
  EXPECT_GT(scene->fight().battle().team(TeamType::B)[0]->hpRatio(), 0.999) << "nobody hurt it yet";
  play("fight_out, until battle_win, wait 3, btn_return, until ragnarok_battle");
  EXPECT_GT(ragnarok().lifeOf(3), ragnarok().lifeLeft(3));
  play("wait 3, giant_3/area, wait 1");
  EXPECT_TRUE(isOpen("ragnarok_battle_detail"));
}

TEST_F(GiantsTest, WhenTheTimeIsUpTheHornIsKept) {
  walkTo("ragnarok_battle");
  const int64_t horns = held(ragnarok::ticket());
  play("wait 290");
  EXPECT_TRUE(isOpen("ragnarok_battle"));
  play("wait 15, @OK");
  EXPECT_FALSE(isOpen("ragnarok_battle"));
  EXPECT_EQ(held(ragnarok::ticket()), horns);
  EXPECT_EQ(ragnarok().getType(), 0);
}

TEST_F(GiantsTest, ABattleThatOutlastsTheTimeChangesNothing) {
  walkTo("ragnarok_battle");
  play("wait 298");
  fight(1);
  expectRefusedResult();
  EXPECT_TRUE(isShown("common_alert"));
  play("@OK");
  EXPECT_FALSE(isOpen("ragnarok_battle"));
  EXPECT_EQ(kept()["score"].toInt(), 0);
  EXPECT_EQ(ragnarok().getType(), 0);
}

TEST_F(GiantsTest, ThreeInARoomWinTogetherAndAreToldOnce) {
  walkTo("ragnarok_prepare");
  play("btn_prepare");
  EXPECT_EQ(asked(mid::RAGNAROK_SET_ROOM_PUBLIC).back()["public"], 0);
  EXPECT_FALSE(ragnarok().roomIsPublic());
  EXPECT_TRUE(isToasted("ILLUSION_TEAM_TIPS_24"));
  play(format("prepare room_fills %d, btn_prepare", ChatTextType::RAGNAROK));
  EXPECT_TRUE(isToasted("ILLUSION_TEAM_TIPS_16")) << "they need a moment";
  play("wait 4, btn_prepare, until ragnarok_battle");
  const int64_t horns = held(ragnarok::ticket());
  EXPECT_EQ(ragnarok().getPos(), 1);
  play("giant_2/area");
  EXPECT_TRUE(isToasted("RAGNAROK_NOT_YOURS"));
  for (int battles = 0; !ragnarok().isDead(1) && battles < 6 && isOpen("ragnarok_battle");
       ++battles)
    fight(1);
  waitUntil([] { return isOpen("ragnarok_battle_win"); }, "the end of the giants", 300);
  play("wait 1");
  EXPECT_FALSE(isOpen("ragnarok_battle"));
  EXPECT_EQ(held(ragnarok::ticket()), horns - 1);
  EXPECT_EQ(kept()["carry"].toInt(), 1);
  play("ok");
}

TEST_F(GiantsTest, AGuestFollowsAnInvitationAndPaysWhenTheMasterBegins) {
  play("given fjord_stages 7, given items 50159001 2");
  followOffer(ChatTextType::RAGNAROK);
  ASSERT_TRUE(isOpen("ragnarok_prepare")) << whereAmI();
  const int64_t energy = selfPlayer().getEnergy();
  play("wait 5");
  EXPECT_FALSE(ragnarok().isReady(selfPlayer().playerID));
  play("btn_prepare");
  EXPECT_TRUE(ragnarok().isReady(selfPlayer().playerID));
  play("until ragnarok_battle");
  EXPECT_GT(ragnarok().getPos(), 1);
  EXPECT_EQ(selfPlayer().getEnergy(), energy - 12);

  // What was said is still there after a battle, and what was read isn't news.
  play("img_chat, wait 1, type edit_box Hello!, btn_send, wait 4");
  closeWindow("ragnarok_battle");
  openWindow("ragnarok_battle");
  EXPECT_FALSE(isShown("icon_8"));
  fight(ragnarok().getPos());
  play("img_chat, wait 1");
  EXPECT_TRUE(isShown("messages/\"Hello!\""));
}

TEST_F(GiantsTest, APlayerBackJustBeforeTheEndSeesAllThatWasWon) {
  walkTo("ragnarok_battle.team");
  closeWindow("ragnarok_battle");
  const int64_t runes = held(ragnarok::rune());
  ragnarok().notice({{"function_type", RagnarokFunctionType::TEAM_FIGHT_RESULT},
                     {"is_finish", 1},
                     {"is_pass", 1}});
  ragnarok().checkIsEnd([] { FAIL() << "the fight is over"; });
  EXPECT_FALSE(isOpen("ragnarok_battle_win"));
  play("prepare giants_fall, until ragnarok_battle_win");
  EXPECT_TRUE(isShown("rewards/\"60\""));
  EXPECT_EQ(held(ragnarok::rune()), runes + 60);
}

TEST_F(GiantsTest, OnlyAMateReportedAsUnreadyHoldsUpTheTeam) {
  ragnarok().roomInfo = {
      {"member_infos", Value::list({{{"player_id", 6}}, {{"player_id", 7}, {"is_ready", 0}}})}};
  EXPECT_TRUE(ragnarok().isReady(6));
  EXPECT_FALSE(ragnarok().isReady(7));
}

TEST_F(GiantsTest, TheBossIsWeakerOnceTheOthersSleep) {
  logIn();
  const auto tell = [this](int second, int third) {
    const Value monsters =
        Value::list({{{"is_dead", 1}}, {{"is_dead", second}}, {{"is_dead", third}}});
    ragnarok().notice(
        {{"function_type", RagnarokFunctionType::TEAM_FIGHT_RESULT}, {"monster_infos", monsters}});
    return ragnarok().getBuffs();
  };
  const std::vector<int> wolf = ragnarok::setting("boss_debuff1").integers(),
                         both = {wolf.front(), ragnarok::setting("boss_debuff2").integers()[0]};
  EXPECT_TRUE(tell(0, 0).empty());
  EXPECT_EQ(tell(1, 0), wolf);
  EXPECT_EQ(tell(1, 1), both);
}

TEST_F(GiantsTest, TheBossesWindowShowsWhenAMateHasWeakenedIt) {
  walkTo("ragnarok_battle.team");
  play("giant_1/area, wait 1");
  EXPECT_EQ(text("ragnarok_battle_detail/tip"), tr("RAGNAROK_BOSS_TIP"));
  Value monsters = ragnarok().getMonsterStatus();
  monsters.edit(1).set("is_dead", 1);
  ragnarok().notice(
      {{"function_type", RagnarokFunctionType::TEAM_FIGHT_RESULT}, {"monster_infos", monsters}});
  play("wait 0.1");
  EXPECT_EQ(text("ragnarok_battle_detail/tip"), tr("RAGNAROK_BOSS_WEAKENED"));
}

TEST_F(GiantsTest, TheTimeIsShortBelowAMinute) {
  for (const auto& [seconds, text] : {std::pair{125, "2:05"}, {60, "1:00"}, {59, "59"}, {0, "0"}}) {
    EXPECT_EQ(Ragnarok::createTimeStr(seconds), text);
  }
}

}  // namespace
}  // namespace vyn
