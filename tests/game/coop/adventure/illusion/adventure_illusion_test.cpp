#include "game/coop/adventure/illusion/adventure_illusion.h"

#include "game/battle/scene/battle_scene.h"
#include "names/ChatTextType.h"
#include "tests/game/coop/room_test.h"

namespace vyn {

using AdventureIllusionTest = RoomTest;

TEST_F(AdventureIllusionTest, TheMastersFightEndsTheAdventure) {
  walkTo("adventure_illusion_battle_result");
  EXPECT_NE(text("damage_num"), "0");
  EXPECT_TRUE(asked(mid::ILLUSION_GET_REPORT).empty());
  EXPECT_FALSE(player()["adventures"].has("4"));
  EXPECT_TRUE(player()["rooms"].empty());
}

TEST_F(AdventureIllusionTest, AFightAloneThatEndsAMomentTooLateIsPaid) {
  play("given no_adventures, given adventure 4 60, home adventure_event, sleep 2m");
  const Value result{{"star", 1}, {"total_damage", 5}};
  EXPECT_NE(errorCodeOf(mid::FIGHT_PARADISE_FIGHT, result), 0) << "nobody has fought";
  EXPECT_EQ(errorCodeOf(mid::FIGHT_PARADISE_FIGHT, Value(result).set("formation", "1|2")), 0);
  EXPECT_NE(errorCodeOf(mid::FIGHT_PARADISE_FIGHT, Value(result).set("formation", "1|2")), 0);
  restart();
}

TEST_F(AdventureIllusionTest, TheChoiceOfATeamGoesWithTheAdventure) {
  play("given no_adventures, given adventure 4 20, home adventure_event, container_left/border");
  play("btn_single, list_layer[1], button_yongbing, list_layer[1], button_battle");
  EXPECT_TRUE(isOpen("confirm_rent"));
  play("wait 25");
  EXPECT_FALSE(isOpen("adventure_illusion") || isOpen("battle_select_team"));
  EXPECT_FALSE(isOpen("confirm_rent"));
}

TEST_F(AdventureIllusionTest, AGuestWatchesTheFightOfAMasterWhoBringsAPet) {
  followOffer(ChatTextType::ADVENTURE_ILLUSION);
  EXPECT_FALSE(isShown("btn_prepare"));
  play("until adventure_illusion_show_team, wait 8");
  EXPECT_TRUE(isShown("team[1]/prepared"));
  pickFor(1);
  pickFor(2);
  play("lose_reply ILLUSION_GET_REPORT, btn_prepare, until common_alert, common_alert/right");
  play("fight_out, until adventure_illusion_battle_result");
  EXPECT_NE(text("damage_num"), "0");
  play("data_btn, until battle_result_data");
}

TEST_F(AdventureIllusionTest, AMasterWithoutAPetCanGetReady) {
  player().set("pets", Value::list());
  walkTo("adventure_illusion_select_hero");
  play("adventure_illusion_select_hero/close, wait 8");
  pickFor(1);
  play("btn_prepare, btn_fight, fight_out, until adventure_illusion_battle_result");
}

TEST_F(AdventureIllusionTest, AFightAloneBringsItsGiftAtOnce) {
  walkTo("adventure_illusion");
  play("btn_single, list_layer[1], list_layer[2], button_battle, fight_out, until alert_award");
  EXPECT_FALSE(player()["adventures"].has("4"));
  play("see_awards, wait 2");
  EXPECT_FALSE(BattleCreate::running());
}

TEST_F(AdventureIllusionTest, ItsEndLeavesTheRoomAndClosesEverything) {
  play("given adventure 4 60, home adventure_event, container_left/border");
  play("btn_coop, members[2]/add");
  waitUntil([] { return isToasted("ADVENTURE_END"); }, "the end", 70);
  play("wait 1");
  EXPECT_EQ(asked(mid::ADVENTURE_ILLUSION_EXIT_ROOM).size(), 1u);
  for (const char* window :
       {"adventure_illusion", "adventure_illusion_prepare", "adventure_illusion_invite"}) {
    EXPECT_FALSE(isOpen(window)) << window;
  }
}

TEST_F(AdventureIllusionTest, ARoomThatClosedUnnoticedGoesWithTheNextRequest) {
  followOffer(ChatTextType::ADVENTURE_ILLUSION);
  play("until adventure_illusion_show_team");
  player().remove("rooms");
  pickFor(1);
  EXPECT_FALSE(isOpen("adventure_illusion_show_team") || isOpen("adventure_illusion_select_hero"));
}

TEST_F(AdventureIllusionTest, APlayerWhoIsThrownOutIsTold) {
  followOffer(ChatTextType::ADVENTURE_ILLUSION);
  play("until adventure_illusion_show_team, bottom_item_1, prepare room_kicks 2, wait 0.6");
  EXPECT_TRUE(isToasted("ADVENTURE_ILLUSION_DISSOLVE"));
  EXPECT_FALSE(isOpen("adventure_illusion_show_team") || isOpen("adventure_illusion_select_hero"));
}

}  // namespace vyn
