#include "base/storage/database.h"
#include "base/tables/translation.h"
#include "game/social/friends/classic/friend_lists.h"
#include "game/social/friends/social_system.h"
#include "game/social/invitations/invite_friends.h"
#include "game/state/player/self_player.h"
#include "tests/fixtures/game_test.h"

namespace vyn {
namespace {

// Replies with only the required fields: the client knows what a success means.
class FriendReplies : public GameTest {
 protected:
  static constexpr int ada = 8, bram = 9;

  FriendReplies() {
    db::setFolder(db::inMemory);
    db::init();
    selfPlayer().playerID = 7;
  }

  static Value person(int id) { return {{"player_id", id}, {"player_name", "Ada"}}; }
  bool isLit(std::string_view place) { return node(place).as<Button>()->isEnabled(); }

  SocialSystem& social = model<SocialSystem>();
};

TEST_F(FriendReplies, LeaveNothingOpenThatWasDone) {
  const struct {
    const char* name;
    std::function<void()> ask;
    std::function<int64_t()> read;
    int64_t expected;
  } cases[] = {{"accepting all", [this] { social.acceptAllFriendRequest({}); },
                [this] { return social.requestlist.size(); }, 0},
               {"ignoring all", [this] { social.ignoreFriendRequest({}); },
                [this] { return social.requestlist.size(); }, 0},
               {"reading the notices", [this] { social.readNotice({}); },
                [this] { return social.noticelist.size(); }, 0},
               {"a gift",
                [this] {
                  social.sendSocialGift({{"player_ids", Value::list({bram})}});
                },
                [this] { return social.getFriendInfo(bram)["is_gift_sent"].integer(); }, 1},
               {"the day's gifts",
                [this] {
                  social.sendSocialGift({{"player_ids", Value::list({ada, bram})}});
                },
                [this] { return social.sendGiftCount; }, 2},
               {"a lesson",
                [this] {
                  social.getClassAward({{"table_id", 1}});
                },
                [this] { return social.classMissionList[0].size(); }, 1}};
  const Value people = Value::list({person(ada), person(bram)});
  const auto mission = [](int id) -> Value {
    return {{"table_id", id}, {"is_complete", 1}, {"is_awarded", 0}};
  };
  for (const auto& [name, ask, read, expected] : cases) {
    server.on(mid::LOAD_FRIENDS, {{"friend_list", people},
                                  {"request_list", people},
                                  {"notice_list", Value::list({{{"type", 1}}})}});
    social.loadFriends();
    social.getStartTeacherInfo(
        {{"mission_list", Value::list({Value::list({mission(1), mission(2)}), Value::list()})}});
    server.answer();
    ask();
    server.answer();
    EXPECT_EQ(read(), expected) << name;
  }
}

TEST_F(FriendReplies, SayThemselvesWhatCanBeClaimed) {
  const auto mission = [](int id, int isComplete) -> Value {
    return {{"table_id", id}, {"is_complete", isComplete}, {"is_awarded", 0}};
  };
  social.getStartTeacherInfo(
      {{"mission_list", Value::list({Value::list({mission(1, 1), mission(2, 0)})})}});
  open("teacher", {{"tab", 5}});
  EXPECT_EQ(text("claims[1]/claim"), tr("OBTAIN"));
  EXPECT_EQ(text("claims[2]/claim"), tr("CLAIM_GO"));
  EXPECT_TRUE(isShown("claims[1]/gauge"));
  EXPECT_FALSE(isShown("claims[2]/gauge"));  // its progress hasn't been sent

  model<InviteFriends>().onLoadInviteInfos_(
      {{"missions", Value::list({{{"table_id", 1}, {"can_award", false}},
                                 {{"table_id", 2}, {"can_award", true}}})}});
  open("invite_friends");
  EXPECT_TRUE(isLit("claims[1]/claim"));
  EXPECT_FALSE(isLit("claims[2]/claim"));
}

TEST_F(FriendReplies, NeedNotNameANewFriend) {
  server.on(mid::LOAD_GET_REQUEST_PLAYERS, {{"list", Value::list({person(ada)})}});
  model<GetRequestPlayers>().load({});
  model<Friends>().load({});
  server.answer();
  model<GetRequestPlayers>().acceptFriendRequest({{"player_id", ada}});
  server.answer();
  EXPECT_EQ(model<GetRequestPlayers>().size(), 0u);
  ASSERT_EQ(model<Friends>().size(), 1u);
  EXPECT_EQ(model<Friends>().players().front()->playerName, "Ada");
}

}  // namespace
}  // namespace vyn
