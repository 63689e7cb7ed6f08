#include "base/requests/backend.h"
#include "game/coop/adventure/adventure_event.h"
#include "game/coop/adventure/defense/adventure_defense.h"
#include "game/heroes/library/library.h"
#include "game/heroes/library/library_tables.h"
#include "game/state/player/self_player.h"
#include "names/AdventureEventType.h"
#include "names/CampaignType.h"
#include "names/ChatTextType.h"
#include "server/deeds.h"
#include "tests/game/coop/room_test.h"

namespace vyn {

class AdventureTest : public RoomTest {
 protected:
  bool isUnderWay(int kind) { return player()["adventures"].has(std::to_string(kind)); }
  bool hasMail(const std::string& title) {
    return toJson(player()).find(title) != std::string::npos;
  }
  static AdventureDefense& gate() { return model<AdventureDefense>(); }
  void challenge(int pos) { play("monsters[" + std::to_string(pos) + "]/area, btn_challenge"); }
  void pickTeam() {
    play("list_layer[1], list_layer[2], list_layer[3], list_layer[4], list_layer[5]");
  }
  void winFight() {
    play(
        "button_battle, fight_out, until battle_win, wait 1.5, btn_return, until "
        "adventure_defense");
  }
};

TEST_F(AdventureTest, WonStagesBringOneThatEndsByTheClock) {
  play("given no_adventures, wait 0");
  server::countDeed(player(),
                    {.name = server::deed::fightWon, .kind = CampaignType::NORMAL, .count = 14});
  play("wait 2");
  EXPECT_FALSE(isOpen("adventure_occur"));
  server::countDeed(player(), {server::deed::fightWon, CampaignType::NORMAL});
  play("until adventure_occur, prepare adventure_occurs 5, wait 3, go_on, wait 4.5");
  EXPECT_TRUE(isOpen("adventure_occur")) << "another adventure has come meanwhile";
  play("go_on, wait 2, home adventure_event");
  EXPECT_TRUE(isShown("container_left/time") && isShown("container_right/time"));
  play("sleep 2h, wait 2");
  EXPECT_EQ(model<AdventureEvent>().getStartEarliestTime().eventId, AdventureEventType::SUMMON);
  EXPECT_FALSE(isShown("container_right/time"));
  play("btn_right, btn_right");
  EXPECT_EQ(text("adventure_event/page"), "3/3");
  EXPECT_FALSE(isShown("btn_right"));
}

TEST_F(AdventureTest, TheHomeScreenMarksOneUntilItWasSeenOnTheBoard) {
  const auto hasNewAfterRestart = [this] {
    restart();
    return model<AdventureEvent>().hasNew();
  };
  play("given no_adventures, given adventure 1, wait 0");
  EXPECT_TRUE(hasNewAfterRestart());
  play("home adventure_event");
  EXPECT_FALSE(hasNewAfterRestart());
  play("go_home, prepare adventure_occurs 5, prepare adventure_occurs 6, wait 0");
  EXPECT_TRUE(hasNewAfterRestart());
  play("home adventure_event");
  EXPECT_TRUE(hasNewAfterRestart());  // the third stands on the next page
  play("home adventure_event, btn_right");
  EXPECT_FALSE(hasNewAfterRestart());
}

TEST_F(AdventureTest, ACardThatRanOutUnseenIsAskedForOnce) {
  play("given adventure 1 5, wait 8, home adventure_event, wait 2");
  EXPECT_EQ(asked(mid::GET_ADVENTURE_LIST).size(), 1u);
  EXPECT_EQ(model<AdventureEvent>().adventureEventInfo.size(), 6u);
  EXPECT_EQ(model<AdventureEvent>().getEndTime(1), 0);
}

TEST_F(AdventureTest, ACardWhoseEndWasMissedTurnsIdleWhenTapped) {
  play("given adventure 1, home adventure_event");
  player().edit("adventures").remove("1");
  tap("container_left/border");
  EXPECT_EQ(model<AdventureEvent>().getEndTime(1), 0);
}

TEST_F(AdventureTest, AChallengerIsBefriendedAndBeaten) {
  walkTo("adventure_battle");
  tap("btn_add_friend");
  EXPECT_TRUE(isToasted("SEND_FRIEND_APPLY_SUCCEED"));
  tap("btn_challenge");
  pickTeam();
  play("button_battle, fight_out");
  EXPECT_FALSE(isUnderWay(AdventureEventType::BATTLE));
  play("see_awards, until battle_win, wait 1.5, btn_return, until adventure_finish, wait 3");
  EXPECT_TRUE(isOpen("adventure_event"));
  EXPECT_EQ(model<AdventureEvent>().getEndTime(AdventureEventType::BATTLE), 0);
}

TEST_F(AdventureTest, ARobotSeemsToGetTheRequestThatIsRefused) {
  play("wait 0");
  const Value detail{{"enemy_infos", {{"player_name", "Tin"}, {"is_robot", 1}}}};
  openWindow("adventure_battle", {{"event_info", {{"table_id", 1}, {"detail", detail}}}});
  wire().refuseOnce(mid::REQUEST_FRIEND);
  play("btn_add_friend, wait 0.2");
  EXPECT_TRUE(isToasted("SEND_FRIEND_APPLY_SUCCEED"));
}

TEST_F(AdventureTest, TheEndOfAChallengeTakesTheTeamsChoiceAlong) {
  play("given adventure 1 30, home adventure_event, container_left/border, btn_challenge");
  waitUntil([] { return isToasted("ADVENTURE_END"); }, "the end", 40);
  play("wait 1");
  EXPECT_FALSE(isOpen("adventure_battle") || isOpen("battle_select_team"));
}

TEST_F(AdventureTest, AWishIsFulfilledAndThankedFor) {
  walkTo("adventure_favor");
  const Ref<Hero> hero =
      selfPlayer().getHeroByID(player()["adventures"]["3"]["special_data"].integer());
  const int gift = player()["adventures"]["3"]["extra_data"].toInt();
  EXPECT_EQ(model<Library>().getSendGiftDialogId(*hero, gift), DialogueTable::LikedGift);
  const int before = hero->getFavorDegree();
  play("btn_send, @OK, until hero_talk_wnd, wait 1");
  const int withPresent = hero->getFavorDegree();
  EXPECT_GT(withPresent, before);
  EXPECT_FALSE(isUnderWay(AdventureEventType::FAVOR) || isOpen("adventure_favor"));
  EXPECT_TRUE(hasMail("You remembered!"));
  while (isOpen("hero_talk_wnd")) play("hero_talk_wnd/container, wait 1");
  EXPECT_GT(hero->getFavorDegree(), withPresent);
}

TEST_F(AdventureTest, AWandererComesForExactlyThePrice) {
  player().set("crystal", 400);
  walkTo("adventure_summon");
  play("btn_check, until hero_attribute, hero_attribute/close, btn_buy, @OK, see_awards, wait 4");
  EXPECT_EQ(selfPlayer().crystal, 0);
  EXPECT_FALSE(isUnderWay(AdventureEventType::SUMMON) || isOpen("adventure_summon"));
  EXPECT_NE(errorCodeOf(mid::BUY_ADVENTURE_CARD, {{"table_id", 2}}), 0);
}

TEST_F(AdventureTest, TheVeteranAndThoseWhoAnswerHoldTheGate) {
  walkTo("adventure_defense");
  challenge(1);
  pickTeam();
  winFight();
  EXPECT_EQ(text("monsters[1]/killer"), selfPlayer().playerName);
  EXPECT_EQ(gate().monster(1).challengeTimes, 1);

  play("btn_invite, btn_region, adventure_defense_invite/close");
  waitUntil([] { return gate().memberIDs().size() == 6; }, "a full room", 20);
  waitUntil([] { return isOpen("common_alert"); }, "the mates' victories", 400);
  EXPECT_NE(gate().monster(3).defeatedBy, selfPlayer().playerName);
  EXPECT_TRUE(hasMail("The gate has held"));
  play("@OK, wait 6");
  EXPECT_FALSE(isOpen("adventure_defense") || isUnderWay(AdventureEventType::DEFENSE));
  EXPECT_EQ(model<AdventureEvent>().getEndTime(AdventureEventType::DEFENSE), 0);
}

TEST_F(AdventureTest, BeatingTheLastMonsterLeadsBackToTheGoodNews) {
  walkTo("adventure_defense");
  for (int pos = 1; pos <= 3; ++pos) {
    challenge(pos);
    if (pos == 1) pickTeam();
    winFight();
  }
  play("wait 4, @OK, wait 1");
  EXPECT_FALSE(isOpen("adventure_defense"));
  EXPECT_TRUE(isOpen("adventure_event") && hasMail("The gate has held"));
}

TEST_F(AdventureTest, BackingOutFreesTheMonsterAndCostsTheTry) {
  walkTo("adventure_defense");
  for (int time = 0; time < 3; ++time) {
    challenge(2);
    EXPECT_NE(gate().monster(2).busyType, 0);
    play("battle_select_team/return_btn, wait 1");
    EXPECT_EQ(gate().monster(2).busyType, 0);
  }
  play("adventure_defense/close, container_left/border");
  challenge(2);
  EXPECT_TRUE(isToasted("ADVENTURE_CHALLENGE_LIMIT"));
  EXPECT_TRUE(asked(mid::ADVENTURE_ILLUSION_EXIT_ROOM).empty());
}

TEST_F(AdventureTest, AFriendComesAndIsSentAwayUnlessFighting) {
  walkTo("adventure_defense_invite");
  play("adventure_defense_invite/close, wait 3");
  ASSERT_EQ(gate().memberIDs().size(), 2u);
  const int64_t mate = gate().memberIDs()[1];
  waitUntil([mate] { return gate().checkisBattle(mate); }, "the mate's fight", 30);
  play("members[2]/avatar, btn_kick");
  EXPECT_TRUE(isToasted("ADVENTURE_MONSTER_CANNOT_KICK"));
  waitUntil([mate] { return !gate().checkisBattle(mate); }, "its end", 120);
  play("btn_kick, @OK, wait 1");
  EXPECT_TRUE(isShown("members[2]/empty"));
  EXPECT_FALSE(gate().checkIsInvited(mate));
}

TEST_F(AdventureTest, AGuestFightsAndIsThrownOutWhileChoosing) {
  followOffer(ChatTextType::ADVENTURE_DEFENSE);
  EXPECT_FALSE(isShown("btn_invite"));
  challenge(1);
  pickTeam();
  winFight();
  challenge(2);
  play("prepare room_kicks 1, wait 0.6");
  EXPECT_TRUE(isToasted("ILLUSION_TEAM_TIPS_18"));
  EXPECT_FALSE(isOpen("adventure_defense") || isOpen("battle_select_team") || gate().hasRoom());
}

TEST_F(AdventureTest, AGuestIsBackAfterARestartAndHoldsNoMonster) {
  followOffer(ChatTextType::ADVENTURE_DEFENSE);
  challenge(1);
  kill();
  start();
  selfPlayer().readPicNotice = 1;
  play("login/start, until adventure_defense, wait 2");
  EXPECT_EQ(gate().monster(1).busyType, 0);
  EXPECT_EQ(gate().monster(1).challengeTimes, 1);
  play("adventure_defense/close, @OK, wait 1");
  EXPECT_TRUE(isHome() && player()["rooms"].empty());
}

TEST_F(AdventureTest, AResultThatIsRefusedLeavesTheMonsterFree) {
  walkTo("adventure_defense");
  challenge(1);
  pickTeam();
  wire().refuseOnce(mid::ADVENTURE_DEFENSE_FIGHT_ROOM_RESULT);
  play("button_battle, fight_out, until adventure_defense, wait 1");
  EXPECT_EQ(gate().monster(1).busyType, 0);
}

TEST_F(AdventureTest, AGateThatClosedUnnoticedGoesWithTheNextChallengeOrLogin) {
  for (bool challenges : {true, false}) {
    resetAll();
    walkTo("adventure_defense");
    player().remove("rooms");
    if (challenges) {
      challenge(1);
    } else {
      backend().markOutOfDate();
    }
    play("wait 3");
    EXPECT_FALSE(isOpen("adventure_defense") || gate().hasRoom()) << challenges;
  }
}

TEST_F(AdventureTest, TheGoodNewsTakesThePlaceOfAQuestion) {
  followOffer(ChatTextType::ADVENTURE_DEFENSE);
  tap("adventure_defense/close");
  waitUntil([] { return gate().checkDefenseisFinish(); }, "the mates' victories", 600);
  play("wait 1");
  EXPECT_TRUE(whereAmI().find(tr("ADVENTURE_MONSTER_TIP_3")) != std::string::npos) << whereAmI();
}

TEST_F(AdventureTest, AFightCountsAlthoughTheGateIsLostMeanwhile) {
  walkTo("adventure_defense");
  challenge(1);
  pickTeam();
  play("button_battle, wait 3, prepare room_closes 1, fight_out, until battle_win");
  play("wait 1.5, btn_return, until adventure_event 30");
  EXPECT_FALSE(isOpen("adventure_defense") || gate().hasRoom());
}

}  // namespace vyn
