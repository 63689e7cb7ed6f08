#include "base/storage/database.h"
#include "base/tables/gift.h"
#include "base/widgets/tab_bar.h"
#include "game/social/friends/social_system.h"
#include "game/social/friends/social_tables.h"
#include "game/state/backpack/item_count.h"
#include "game/state/player/self_player.h"
#include "tests/fixtures/game_test.h"

namespace vyn {
namespace {

// With a server that sends only the required fields of a recall.
class RecallReplies : public GameTest {
 protected:
  RecallReplies() {
    db::setFolder(db::inMemory);
    db::init();
  }
  void load(const Value& doing, const Value& done) {
    const Value away{{"player_id", 8}, {"player_name", "Bo"}, {"last_time", 1}};
    server.on(mid::LOAD_FRIENDS, {{"friend_list", Value::list({away})},
                                  {"got_recall", doing},
                                  {"doing_recall", doing},
                                  {"done_recall", done}});
    model<SocialSystem>().loadFriends();
    server.answer();
  }
};

TEST_F(RecallReplies, CalledFriendsMayBeIdsAndReturnedOnesOnlyCounted) {
  load(Value::list({8}), Value::list({{{"lev", 40}, {"cur_lev", 61}}}));
  open("social_system");
  node("pages").as<TabBar>()->choose(5);
  EXPECT_EQ(text("away[1]/name_txt"), "Bo");
  EXPECT_FALSE(node("away[2]"));
  EXPECT_TRUE(node("claims[1]/claim"));
}

TEST_F(RecallReplies, ARewardComesFromItsRow) {
  load(Value::list(), Value::list({{{"lev", 40}, {"cur_lev", 61}}}));
  server.on(mid::get_recall_award, {{"recall_awarded", Value::list({1})}});
  model<SocialSystem>().getRecallAward({{"id", 1}});
  server.answer();
  const int item = tables::gift->items(tables::friendRecall->gift(1)).front();
  EXPECT_GT(itemCount(item), 0);
}

// Records of players who can't be visited have no id.
TEST_F(RecallReplies, AServerIsShownAsSent) {
  const Value player{{"player_name", "Cy"}, {"lev", 3}, {"region", 2}};
  open("conquer_school_report", {{"reports", Value::list({player})}});
  EXPECT_EQ(text("list[1]/region_txt"), "S2");
}

}  // namespace
}  // namespace vyn
