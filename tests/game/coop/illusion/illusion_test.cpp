#include "game/coop/illusion/illusion.h"

#include "base/text/text.h"
#include "game/battle/scene/battle_scene.h"
#include "game/state/player/self_player.h"
#include "names/ChatTextType.h"
#include "tests/game/coop/room_test.h"

namespace vyn {

class IllusionTest : public RoomTest {
 protected:
  static Illusion& illusion() { return model<Illusion>(); }
  // Letters of other features bring something too.
  int64_t mailed(const std::string& money, const std::string& title = "illusion") {
    int64_t sum = 0;
    for (const Value& mail : player()["mails"]) {
      if (mail["title"].text().find(title) == std::string::npos) continue;
      for (const Value& gift : mail["attach"]) {
        if (gift["item"].text() == money) sum += gift["num"].integer();
      }
    }
    return sum;
  }
};

TEST_F(IllusionTest, ATeamFightIsShownOnceAndItsRankIsPaidWhenTheWeekEnds) {
  walkTo("illusion_battle_result");
  const std::string damage = text("damage_num");
  EXPECT_NE(damage, "0");
  EXPECT_EQ(illusion().times, 2);
  play("continue_btn, until illusion, wait 2");
  EXPECT_FALSE(BattleCreate::running());
  EXPECT_FALSE(isOpen("illusion_show_team"));
  EXPECT_EQ(text("illusion/damage"), damage);
  EXPECT_EQ(text("illusion/tries"), "2/3");

  const int boss = illusion().id;
  play("sleep monday 03:00, wait 2, btn_single");
  EXPECT_TRUE(isToasted("ILLUSION_NOT_OPEN"));
  EXPECT_NE(illusion().id, boss);
  EXPECT_GE(mailed("paradise_coin"), 400);
  const int announced = illusion().id;
  play("sleep 1d, wait 2");
  EXPECT_TRUE(illusion().isOpen);
  EXPECT_EQ(illusion().id, announced);
}

TEST_F(IllusionTest, AGuestGetsReadyPicksTwoHeroesAndWatchesTheMastersFight) {
  followOffer(ChatTextType::ILLUSION);
  EXPECT_FALSE(isOpen("chat"));
  EXPECT_FALSE(isShown("members[2]/img_delete"));
  play("wait 8");
  EXPECT_TRUE(isOpen("illusion_prepare"));  // the master waits for the player
  play("btn_prepare, until illusion_show_team, wait 8");
  EXPECT_FALSE(isOpen("illusion_prepare"));
  EXPECT_FALSE(isShown("btn_fight"));

  pickFor(2);
  play("btn_prepare");
  EXPECT_TRUE(isToasted("CREATS_TIPS_19"));
  pickFor(1);
  play("btn_prepare, until battle_top");
  const std::shared_ptr<const Battle> battle = BattleCreate::running()->fight().sharedBattle();
  play("fight_out, until illusion_battle_result");
  const Fighter& boss = *battle->team(TeamType::B)[0];
  EXPECT_EQ(text("damage_num"),
            num2ThousandsStr(Value(boss.getHpLimit() - boss.getHp()).integer()));
  EXPECT_EQ(text("damage_num"), num2ThousandsStr(player()["illusion"]["best"].integer()));
  play("continue_btn, wait 2");
  EXPECT_TRUE(isHome());
}

TEST_F(IllusionTest, TriesRunOutAndAreBought) {
  player().set("illusion_tries", {{"used", 2}});
  walkTo("illusion_battle_result.alone");
  play("continue_btn, until illusion, btn_coop");
  EXPECT_FALSE(isOpen("illusion_prepare"));
  const int64_t crystals = selfPlayer().crystal;
  play("@OK");
  EXPECT_EQ(text("illusion/tries"), "1/3");
  EXPECT_EQ(selfPlayer().crystal, crystals - 50);
}

TEST_F(IllusionTest, AHiredPetFightsAndIsPaidFor) {
  walkTo("illusion");
  const int64_t gold = selfPlayer().mana;
  play("btn_single, list_layer[1], button_yongbing, btn_rent_pet, wait 1, list_layer[1]");
  play("button_battle, confirm_rent/ok_btn, fight_out, until illusion_battle_result");
  play("continue_btn, until illusion, wait 1");
  EXPECT_EQ(text("illusion/tries"), "2/3");
  EXPECT_LT(selfPlayer().mana, gold);
}

TEST_F(IllusionTest, TheRoomIsFoundAgainAfterARestart) {
  walkTo("illusion_show_team");
  restart();
  play("home illusion, until illusion_show_team, close, @OK, wait 3");
  EXPECT_FALSE(isOpen("illusion_show_team"));
  EXPECT_TRUE(player()["rooms"].empty());
}

TEST_F(IllusionTest, ARoomThatClosedUnnoticedIsLeftOnceTheClientCatchesUp) {
  walkTo("illusion_show_team");
  player().remove("rooms");
  backend().markOutOfDate();
  play("wait 3");
  EXPECT_FALSE(isOpen("illusion_show_team"));
}

TEST_F(IllusionTest, OnlyWhatIsAddedIsSentAndTheRightDigitPaysNineTimes) {
  walkTo("illusion_bet");
  wire().refuseOnce(mid::SET_ILLUSION_BET);
  play("btn_place");
  EXPECT_EQ(illusion().betPreSetInfo[7], 100);
  std::ranges::fill(illusion().betPreSetInfo, 300);
  play("btn_place");
  EXPECT_EQ(asked(mid::SET_ILLUSION_BET).back()["manas"].integers(),
            (std::vector{300, 300, 300, 100, 300, 300, 300, 300, 300, 300}));

  const int64_t before = mailed("mana");
  play("sleep 1d, illusion_bet/close, btn_bet, slots[1]/raise");
  EXPECT_TRUE(isToasted("ILLUSION_BET_CLOSED"));
  play("sleep 6d");
  EXPECT_EQ(mailed("mana") - before, 2700);
}

TEST_F(IllusionTest, TheRoomsRecordIsReadByPlaces) {
  logIn();
  const int64_t self = selfPlayer().playerID;
  illusion().updateTeamInfo({{"master_id", 5},
                             {"master_partner", "7"},
                             {"mate_1", 0},
                             {"mate_2", self},
                             {"mate_2_info", {{"lev", 40}}},
                             {"mate_2_status", 1},
                             {"mate_2_partner", "15"},
                             {"mate_2_partner_detail", Value::list({{{"table_id", 10001001}}})}});
  EXPECT_FALSE(illusion().getPlayerInfo(2));
  EXPECT_EQ(illusion().getPlayerStatus(3), 1);
  EXPECT_EQ(illusion().getSelfHeroID(), (std::vector{15, 0}));
  EXPECT_EQ(illusion().getSelectHeros(), (std::vector{7, 15}));
  EXPECT_EQ(illusion().getHeroInfoByIndex(5)["player_info"]["lev"], Value(40));
  EXPECT_TRUE(illusion().getHeroInfoByIndex(6).empty());

  illusion().chatToFriend({{"text", "Hello"}, {"msgType", 1}});
  settle();
  ASSERT_EQ(asked(mid::CHAT_TO_FRIEND).size(), 1u);
  EXPECT_EQ(asked(mid::CHAT_TO_FRIEND)[0]["player_id"], Value(5));
}

}  // namespace vyn
