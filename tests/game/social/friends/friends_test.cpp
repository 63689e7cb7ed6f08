#include "server/answers/social/friends.h"
#include "base/names/constants.h"
#include "base/tables/misc.h"
#include "base/widgets/tab_bar.h"
#include "game/battle/results/student_exp.h"
#include "game/home/restore.h"
#include "game/social/friends/classic/friend_lists.h"
#include "game/social/friends/social_system.h"
#include "game/social/invitations/invite_friends.h"
#include "game/social/mail/mailbox.h"
#include "game/state/player/self_player.h"
#include "names/event.h"
#include "names/mid.h"
#include "server/answers/arenas/series.h"
#include "tests/fixtures/veteran_test.h"

namespace vyn {
namespace {

class FriendsTest : public VeteranTest {
 protected:
  static SocialSystem& social() { return model<SocialSystem>(); }
  static std::vector<FriendMessage> talkWith(int64_t id) {
    return db::record<FriendMessageRecord>().getFriendMessages(selfPlayer().playerID, id, 500);
  }
  static constexpr int64_t firstFriend = 340'001;
};

TEST_F(FriendsTest, ATitleThatIsMissingEndsOneDrawingAndNotTheGame) {
  walkTo("social_system");
  const Ref<TabBar> pages = node("social_system/pages").as<TabBar>();
  ASSERT_TRUE(pages);
  pages->setTabs({"Friends"}, [](size_t) {});
  pages->highlight(0);
  EXPECT_THROW(pages->tab(1), engine::Error);
  WindowManager::get().getWindow("social_system")->showStateSoon();
  passTime(1);
  EXPECT_TRUE(isOpen("social_system"));
  EXPECT_FALSE(takeProblems().empty()) << "the log names the tab";
}

TEST_F(FriendsTest, ARequestIsAcceptedAndTheFriendStays) {
  walkTo("input_authentic_msg");
  const int before = social().getFriendsCount();
  play("send_btn, wait 1");
  EXPECT_FALSE(isShown("scroll[1]/btn"));
  play("wait 10");
  EXPECT_EQ(social().getFriendsCount(), before + 1);
  EXPECT_TRUE(social().isNoticeListRedMarkShow());
  restart();
  walkTo("social_system");
  EXPECT_EQ(social().getFriendsCount(), before + 1);
}

TEST_F(FriendsTest, GiftsComeBackAndBuyGoods) {
  player().set("friendship_coin", 0);
  walkTo("social_system");
  play(R"(gift_all_btn, wait 14, "Notices", read_notice_btn, see_awards)");
  EXPECT_EQ(selfPlayer().friendshipCoin, 11 * 5 + 9 * 10);
  play(R"("Friend shop", goods[2]/buy, max, friend_exchange/ok, see_awards)");
  EXPECT_EQ(selfPlayer().friendshipCoin, 145 - 3 * 40);
}

TEST_F(FriendsTest, GiftsBeyondTheDaysLimitWaitForTomorrow) {
  const int friends = tables::misc->giftSendLimit + 1;
  Value ids = Value::list(), gifts = Value::list();
  for (int number = 1; number <= friends; ++number) {
    const Value id = server::neighbour(number)["player_id"];
    ids.add(id);
    gifts.add({{"type", 1}, {"player_id", id}, {"player_name", "Ann"}, {"time", world().now()}});
  }
  player().set("friends", ids).set("friend_notices", gifts);
  walkTo("social_system");
  play("gift_all_btn, wait 1");
  for (int row = 1; row <= friends; ++row) {
    EXPECT_FALSE(node(format("friends[%d]/gift", row)).as<Button>()->isEnabled()) << row;
  }
  play(R"("Notices", read_notice_btn, see_awards, read_notice_btn, wait 0.3)");
  EXPECT_EQ(text("toast/message"), tr("FRIEND_GIFTS_WAIT"));
}

TEST_F(FriendsTest, AConversationHoldsOnlyWhatWasSentAndOutlastsARestart) {
  walkTo("social_system");
  EXPECT_TRUE(social().isFriendListRedMarkShow());
  play("friends[1]/chat, type input Lost, refuse CHAT_TO_FRIEND, send_btn, wait 1");
  EXPECT_EQ(talkWith(firstFriend).size(), 1u);
  play("send_btn, wait 5");
  EXPECT_FALSE(social().isFriendListRedMarkShow());
  restart();
  walkTo("social_system");
  const std::vector<FriendMessage> talk = talkWith(firstFriend);
  ASSERT_EQ(talk.size(), 3u);
  EXPECT_EQ(talk[1].message, "Lost");
  EXPECT_TRUE(talk[1].isOwnSend && !talk[2].isOwnSend);
}

TEST_F(FriendsTest, ARoomsMessageIsNotKeptAndABrokenOneIsPlainText) {
  play(
      R"(push CHAT_FROM_FRIEND {"friend_id": 340002, "message": "{\"selectType\":5}", "time": 1})");
  EXPECT_TRUE(talkWith(340'002).empty());
  play(R"(push CHAT_FROM_FRIEND {"friend_id": 340002, "message": "%s';--", "time": 1})");
  ASSERT_EQ(talkWith(340'002).size(), 1u);
  EXPECT_EQ(talkWith(340'002)[0].message, "%s';--");
}

TEST_F(FriendsTest, AChallengeIsPlayedRoundByRoundAndEndsAmongTheFriends) {
  const auto victories = [this] {
    return player()["achievements"]["100001"]["progress"].integer();
  };
  const auto forTheFir = [this] {
    return player()["activities"]["1027"]["details"]["fights_won"].integer();
  };
  walkTo("social_system_select_mode");
  const int64_t before = victories(), giftsBefore = forTheFir();
  play(R"("Best of three", challenge_btn, until social_system_mode_info 10, accept_btn)");
  size_t rounds = 0;
  do {
    play("until battle_top, fight_out, wait 3, btn_return, wait 0.7");
    EXPECT_EQ(asked(mid::FRIEND_FIGHT_RECORD)[rounds]["index"], Value(rounds + 1));
  } while (++rounds < player()["friend_fight"]["seeds"].size());
  EXPECT_GE(rounds, 2u);
  const Value& winner = server::winnerOf(player()["friend_fight"])["info"];
  EXPECT_EQ(victories(), before + (winner["player_id"] == player()["player_id"]));
  EXPECT_EQ(forTheFir(), giftsBefore) << "otherwise friends could be fought for gifts all day long";
  play("until social_system");
  EXPECT_EQ(social().getCurrentBattleRound(), 0);
  EXPECT_FALSE(battleReturn().isArenaBattle);
}

TEST_F(FriendsTest, ARoundThatDoesntComeEndsTheMatch) {
  play("prepare friend_challenge 3, until social_system_mode_info, accept_btn, until battle_top");
  play("prepare friend_challenge 1, wait 0.5");
  EXPECT_EQ(asked(mid::REJECT_FRIEND_FIGHT).size(), 1u);
  play("fight_out, wait 3, refuse FRIEND_FIGHT_RECORD, btn_return, until main_scene_bottom");
  EXPECT_FALSE(social().getBattleResult());
}

TEST_F(FriendsTest, AStudentLearnsMoreAndPassesTheExam) {
  walkTo("teacher.lessons");
  EXPECT_EQ(getStudentExp(10, 3).exp, 35);
  EXPECT_EQ(getStudentExp(10, 3).bonus, 5);
  play("claims[1]/claim, see_awards");
  EXPECT_EQ(social().classMissionFinishNum[0], 1);
  play(
      "claims[3]/claim, until battle_select_team, list_layer[1], button_battle, until battle_top, "
      "fight_out win");
  play("wait 2, btn_return, until teacher");
  EXPECT_EQ(social().classMissionFinishNum[0], 2);
}

TEST_F(FriendsTest, TheSearchForATeacherEndsWhenOneAgrees) {
  play("given level 45, via teacher, find_btn, scroll[1]/btn, send_btn, wait 1, scroll[2]/btn");
  play("until input_authentic_msg, wait 10");
  EXPECT_FALSE(isOpen("find_teach"));
  EXPECT_TRUE(isShown("teacher/part_btn"));
}

TEST_F(FriendsTest, ANewDaysApplicantIsShownWithoutARestart) {
  player().set("class_applications", Value::list());
  logIn();
  EXPECT_FALSE(social().checkHasTeacherApplyRed());
  play("sleep 1d, wait 1");
  EXPECT_TRUE(social().checkHasTeacherApplyRed());
}

TEST_F(FriendsTest, InvitedPlayersAreShownWithoutARestart) {
  logIn();
  const auto invited = [] { return model<InviteFriends>().getInviteFriends(); };
  const Value before = invited();
  play("sleep 7d, wait 1");
  EXPECT_EQ(invited().size(), before.size() + 1);
  server::plan(player(), "come_back", world().now(), {{"player_id", before[1]["player_id"]}});
  play("wait 2");
  EXPECT_GT(invited()[1]["lev"].toInt(), before[1]["lev"].toInt());
}

TEST_F(FriendsTest, AFriendWhoIsCalledComesBackWithARewardAndAFundingPaysByMail) {
  walkTo("social_system.recall");
  walkTo("crowd_funding.own");
  const size_t mails = player()["mails"].size();
  play("go_home, sleep 2h, wait 2");
  EXPECT_EQ(player()["mails"].size(), mails + 1);
  walkTo("social_system");
  const int64_t crystals = selfPlayer().crystal;
  play(R"("Call back", claims[1]/claim, see_awards)");
  EXPECT_EQ(selfPlayer().crystal, crystals + 50);
  EXPECT_EQ(text("away[1]/lev_txt"), "60") << "as high as the friend is now";
}

TEST_F(FriendsTest, AFriendWhoComesBackMeanwhileIsShownWithTheNextLook) {
  walkTo("social_system.recall");
  server::plan(player(), "come_back", world().now(),
               {{"player_id", player()["doing_recall"][0]["player_id"]}});
  play(R"(wait 2, "Notices", "Call back", wait 1)");
  EXPECT_EQ(text("away[1]/btn"), tr("FRIEND_RECALL_BACK"));
}

TEST_F(FriendsTest, TheClassicScreenAsksAcceptsAndGives) {
  player().set("friendship_coin", 70).set("social", 30);  // points that an earlier save has kept
  walkTo("social.add");
  play("recommend_friend_layer[1]/add_mark, @OK, wait 1, @OK");
  EXPECT_EQ(model<SendRequestPlayers>().size(), 1u);
  EXPECT_EQ(model<RecommendFriends>().size(), 7u);
  play("wait 10");
  EXPECT_EQ(model<SendRequestPlayers>().size(), 0u);
  EXPECT_EQ(text("Label_friend_num"), "12/50");
  play(R"("Requests", request_list[1]/add_button, wait 1)");
  play("social/pages[1], friend_list[1]/send_button, wait 1");
  EXPECT_EQ(text("Label_friend_num"), "13/50");
  EXPECT_EQ(text("Label_social_num"), "105");
  EXPECT_EQ(social().sendGiftCount, 1);
  requestFriend(firstFriend);
  play("until common_alert");
  EXPECT_EQ(asked(mid::REQUEST_FRIEND).size(), 1u);
}

TEST_F(FriendsTest, ARecallNeedsMoreThanTheDaysAndCountsOnlyFittingFriends) {
  constexpr int64_t now = 100'000'000;
  const int64_t limit = now - OneDaySec * tables::misc->friendRecallDays;
  const FriendRecall recall(
      {{"got_recall", Value::list({"7"})},
       {"recall_awarded", Value::list({"1"})},
       {"done_recall",
        Value::list({{{"lev", 95}, {"cur_lev", 100}, {"partner_num", 3}, {"cur_partner_num", 5}},
                     {{"lev", 40}, {"cur_lev", 59}, {"partner_num", 3}, {"cur_partner_num", 9}}})}},
      now);
  EXPECT_FALSE(recall.isCanRecall({{"player_id", 8}, {"last_time", limit}}));
  EXPECT_TRUE(recall.isCanRecall({{"player_id", 8}, {"last_time", limit - 1}}));
  EXPECT_FALSE(recall.isCanRecall({{"player_id", 7}, {"last_time", 0}}));
  EXPECT_EQ(recall.summaryDoneFriendsInfo().heroGain, 2);
  EXPECT_EQ(recall.getRecallAwardLists().canAward, std::vector{4});
}

TEST_F(FriendsTest, FriendsAnswerAndLettersComeAcrossARestartOfTheServer) {
  walkTo("input_authentic_msg");
  restartServer();
  const int friends = social().getFriendsCount();
  play("send_btn, wait 4");
  walkTo("social_system");
  play("friends[1]/chat, type input Hello, send_btn");
  restartServer();
  play("wait 8");
  EXPECT_EQ(social().getFriendsCount(), friends + 1);
  EXPECT_EQ(talkWith(firstFriend).size(), 3u);

  const int64_t crystals = selfPlayer().crystal;
  walkTo("mail_new_detail");
  // The server stops after it has handed the gift over, and before its reply is out.
  wire().interceptOnce(mid::SET_MAIL_READ, [this](const auto& ask) {
    ask();
    restartServer();
    return HttpReply{0, "", "reset"};
  });
  play("claim, wait 1, @RETRY, see_awards");
  EXPECT_EQ(selfPlayer().crystal, crystals + 200);
  EXPECT_EQ(model<Mailbox>().getTotal(), 2);
}

TEST_F(FriendsTest, TheListsChangeAlsoWhenTheWindowThatAskedHasClosed) {
  play("wait 1");
  const Value friendly = social().getFriendInfo(firstFriend);
  ASSERT_FALSE(talkWith(firstFriend).empty());
  social().deleteFriend({{"player_id", firstFriend}});
  social().addBlackList(friendly);
  play("wait 1");
  EXPECT_FALSE(social().isInFriendList(firstFriend));
  EXPECT_TRUE(talkWith(firstFriend).empty());
  EXPECT_TRUE(social().isInBlackList(firstFriend));
}

TEST_F(FriendsTest, AFloodOfMessagesLeavesOnlyTheNewest) {
  play("wait 1");
  const int max = tables::misc->offlineMessageNumber;
  for (int time = 1; time <= max + 5; ++time) {
    world().push(selfPlayer().region, mid::CHAT_FROM_FRIEND,
                 {{"friend_id", 777}, {"message", "Hello"}, {"time", time}});
  }
  play("wait 0.2");
  ASSERT_EQ(std::ssize(talkWith(777)), max);
  EXPECT_EQ(talkWith(777).front().time, 6);
}

TEST_F(FriendsTest, WhatFriendsWroteMeanwhileOutlastsALostReplyAtALogin) {
  const auto write = [this] {
    player().edit("offline_messages") =
        Value::list({{{"player_id", firstFriend}, {"message", "Are you there?"}, {"time", 5}}});
  };
  write();
  play("to_login, lose_reply LOAD_FRIENDS, log_in, wait 10");
  ASSERT_EQ(talkWith(firstFriend).size(), 1u);
  EXPECT_GT(social().getFriendsCount(), 0);
  write();
  play("lose_reply LOAD_FRIENDS");
  backend().markOutOfDate();
  passTime(10);
  EXPECT_EQ(talkWith(firstFriend).size(), 2u);
}

TEST_F(FriendsTest, WhatAFriendWroteMeanwhileIsSeenInTheOpenChat) {
  walkTo("social_system");
  play("friends[1]/chat, wait 1");
  player().edit("offline_messages") =
      Value::list({{{"player_id", firstFriend}, {"message", "Are you there?"}, {"time", 5}}});
  backend().markOutOfDate();
  passTime(5);
  EXPECT_TRUE(isShown("\"Are you there?\""));
  EXPECT_FALSE(social().isFriendListRedMarkShow());
  play("type input Hello, send_btn, sleep 2m, wait 2");
  EXPECT_EQ(talkWith(firstFriend).size(), 4u) << "the answer came while the phone slept";
}

TEST_F(FriendsTest, AFriendWhoWroteMeanwhileComesFirstInTheOpenList) {
  walkTo("social_system");
  const Value writer = social().friendlist[2];
  player().edit("offline_messages") = Value::list({{{"player_id", writer["player_id"]},
                                                    {"message", "Are you there?"},
                                                    {"time", world().now()}}});
  play("sleep 2m, wait 2");
  EXPECT_EQ(text("friends[1]/name_txt"), writer["player_name"].text());
}

TEST_F(FriendsTest, AListThatComesLateBringsBackNoAnsweredRequest) {
  walkTo("social_system");
  player().edit("offline_messages") =
      Value::list({{{"player_id", firstFriend}, {"message", "Are you there?"}, {"time", 5}}});
  play("lose_reply LOAD_FRIENDS");
  dispatchEvent(event::APP_ENTER_FOREGROUND_EVENT);
  passTime(1);
  const size_t before = social().requestlist.size(), said = talkWith(firstFriend).size();
  social().acceptFriendRequest({{"player_id", social().requestlist[0]["player_id"]}});
  passTime(1);
  size_t max = 0;
  const Ref<Node> watcher = make<Node>();
  social().onChange(*watcher, [&] { max = std::max(max, social().requestlist.size()); });
  passTime(10);
  EXPECT_EQ(max, before - 1) << "the request mustn't come back even for a moment";
  EXPECT_EQ(talkWith(firstFriend).size(), said + 1) << "which only that list has sent";
}

}  // namespace
}  // namespace vyn
