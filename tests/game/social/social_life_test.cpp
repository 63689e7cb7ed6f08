#include "base/tables/misc.h"
#include "engine/scene/label.h"
#include "game/social/chat/message_manager.h"
#include "game/social/friends/social_system.h"
#include "game/social/invitations/invite_friends.h"
#include "game/social/mail/mailbox.h"
#include "game/social/player_card/person_display.h"
#include "game/state/player/self_player.h"
#include "names/FriendMsgType.h"
#include "tests/support/veteran_test.h"

namespace vyn {
namespace {

class SocialLifeTest : public VeteranTest {
 protected:
  static SocialSystem& social() { return model<SocialSystem>(); }
  static std::vector<FriendMessage> talkWith(int64_t id) {
    return db::record<FriendMessageRecord>().getFriendMessages(selfPlayer().playerID, id, 500);
  }
  static constexpr int64_t firstFriend = 340'001;
};

TEST_F(SocialLifeTest, FriendsAnswerAndLettersComeAcrossARestartOfTheServer) {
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
  wire().meddleOnce(mid::SET_MAIL_READ, [this](const auto& ask) {
    ask();
    restartServer();
    return HttpReply{0, "", "reset"};
  });
  play("claim, wait 1, @RETRY, see_awards");
  EXPECT_EQ(selfPlayer().crystal, crystals + 200);
  EXPECT_EQ(model<Mailbox>().getTotal(), 2);
}

TEST_F(SocialLifeTest, ScratchShare) {
  walkTo("social_system_chat_window");
  play("btn_emotion, wait 0.5");
  play("emotion_scroll[1], wait 1");
  for (auto& m : talkWith(firstFriend)) printf("%d %s\n", m.msgType, m.message.c_str());
}
TEST_F(SocialLifeTest, ScratchShare2) {
  play("wait 1");
  openWindow("record_share_menu", {{"message", R"({"player_name":"A","enemy_name":"B","id":1,"player_id":5})"}});
  play("friends_btn, select_all, friends[2]/select, sure_btn, wait 5");
  EXPECT_EQ(asked(mid::CHAT_TO_FRIEND).size(), 8u);
  walkTo("social_system");
  play("friends[1]/chat, \"[A VS B]\", wait 1");
}
TEST_F(SocialLifeTest, ScratchBlock) {
  walkTo("person_display");
  const int64_t id = model<PersonDisplay>().getPlayerID();
  play(R"(praise_btn, wait 1, "Guest book", comments[1]/like, wait 1, comments[2]/like, wait 1, block_btn, @OK, wait 1, person_display/close_btn, wait 1)");
  EXPECT_TRUE(social().isInBlackList(id));
  EXPECT_FALSE(social().isInFriendList(id));
  play(R"("Blacklist", blocked[2]/btn, wait 1)");
  EXPECT_FALSE(social().isInBlackList(id));
  walkTo("add_black_list");
  play("scroll[1]/btn, wait 1");
  EXPECT_FALSE(isShown("scroll[1]/btn"));
  EXPECT_EQ(social().blacklist.size(), 2u);
  walkTo("social_system.blacklist");
  play("clear_black_btn, @OK, wait 1");
  EXPECT_EQ(player()["blacklist"].size(), 0u);
  walkTo("social_system");
  play("friends[1]/remove, @OK, wait 1, order_btn, \"Requests\", requests[1]/deny, wait 1, accept_all_btn, wait 1");
  EXPECT_EQ(social().getFriendsCount(), (int)player()["friends"].size());
  walkTo("person_display");
  play("talk_btn, wait 1, type input_box Hi, send_btn, wait 5");
  EXPECT_EQ(model<MessageManager>().linesOf(1).size(), 2u);
}
TEST_F(SocialLifeTest, ScratchClass) {
  walkTo("find_teach");
  play("scroll[1]/btn, send_btn, wait 10");
  EXPECT_TRUE(social().studentInfo.hasPartner());
  walkTo("teacher");
  play("partner[1]/btn, type input Hi, send_btn, wait 1");
  walkTo("teacher");
  play("part_btn, @OK, wait 1");
  EXPECT_FALSE(social().studentInfo.hasPartner());
}
TEST_F(SocialLifeTest, ScratchInvest) {
  walkTo("crowd_funding");
  const auto s = selfPlayer().spiritStone;
  play("fundings[1]/btn, wait 1");
  EXPECT_LT(selfPlayer().spiritStone, s);
  const size_t mails = player()["mails"].size();
  play("go_home, sleep 8h, wait 2");
  EXPECT_GT(player()["mails"].size(), mails);
  walkTo("invite_friends");
  const auto c = selfPlayer().crystal;
  play("claims[1]/claim, see_awards");
  EXPECT_GT(selfPlayer().crystal, c);
  play("show_code_btn, type code_box xx, wait 1");
  EXPECT_EQ(text("code_txt"), model<InviteFriends>().getInviteCode());
}
TEST_F(SocialLifeTest, ScratchCode) {
  walkTo("invite_friends.newcomer");
  play("type invitor_code NOPE, invitor_btn, wait 2, type invitor_code LAMP340003, invitor_btn, wait 2");
  EXPECT_EQ(model<InviteFriends>().getInvitorID(), 340003);
  EXPECT_EQ(model<Mailbox>().newMailTotal, 4);
}
TEST_F(SocialLifeTest, ScratchCard) {
  walkTo("person_display.own");
  play("type intro_box \"Hi %s {#ff0000#x}\", wait 1, \"Fights\", hide_page, wait 1");
  restartServer();
  restart();
  walkTo("person_display.own");
  EXPECT_EQ(model<PersonDisplay>().getIntroduce(), "Hi %s {#ff0000#x}");
  EXPECT_EQ(model<PersonDisplay>().getHideTypes().size(), 1u);
}

}  // namespace
}  // namespace vyn
