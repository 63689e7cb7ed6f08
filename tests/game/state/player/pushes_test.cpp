#include <gmock/gmock.h>

#include "base/requests/push.h"
#include "game/arenas/records/fight_reports.h"
#include "game/home/main_scene.h"
#include "game/state/backpack/item_count.h"
#include "game/state/hero/skins/skin_skill_red_mark.h"
#include "game/state/hero/skins/skin_tables.h"
#include "game/state/player/player_hooks.h"
#include "game/state/player/redmark.h"
#include "game/tasks/sign_in/sign_in.h"
#include "names/NoticeType.h"
#include "names/SystemBroadcast.h"
#include "names/event.h"
#include "names/mid.h"
#include "tests/fixtures/played_game.h"

namespace vyn {
namespace {
using testing::ElementsAre;

class PushesTest : public PlayedGame {
 protected:
  PushesTest() {
    listen(event::SHOW_BROADCAST, *owner,
           [this](const Event& event) { news.push_back(event.params()["msg"].text()); });
  }
  void goHome() {
    logIn();
    director().replaceScene(make<MainScene>());
    passTime(0.6);
  }
  static void push(int name, int type, const Value& params = {}) {
    dispatchEvent(name, {{"params", {{"notice_type", type}, {"params", params}}}});
  }
  std::vector<std::string> news;
};

TEST_F(PushesTest, NoticesReachWhatThePlayerHas) {
  logIn();
  world.player.set("max_lev", 110);
  push(event::PLAYER_NOTICE, NoticeType::OPEN_LEVEL);
  push(event::PLAYER_NOTICE, NoticeType::AVATAR, {{"avatar_id", 110006002}});
  push(event::PLAYER_NOTICE, NoticeType::CHARGE_REWARDS,
       {{"awards", Value::list({{{"table_id", 50001001}, {"item_num", 4}}})}});
  push(event::PLAYER_NOTICE, 9999);
  passTime(0.1);
  EXPECT_EQ(selfPlayer().maxTeamLev, 110);
  EXPECT_EQ(itemCount(110006002), 1);
  EXPECT_EQ(itemCount(50001001), 4);
}

TEST_F(PushesTest, AMarkIsSetBeforeListenersAreNotified) {
  logIn();
  passTime(1);
  const FightReports& reports = model<FightReports>();
  std::vector<bool> heard;
  listen(event::CHECK_MIDDLE_RED_MARK, *owner,
         [&](const Event&) { heard.push_back(reports.peakArenaRedMarkEnable); });
  server.on(mid::PEAK_RECORDS, Value::list());
  push(event::PLAYER_NOTICE, NoticeType::TOP);
  passTime(0.1);
  EXPECT_THAT(heard, ElementsAre(true));
  EXPECT_FALSE(reports.peakArenaRedMarkEnable);
}

TEST_F(PushesTest, FeaturesAreNotifiedOfAPurchaseInOrder) {
  logIn();
  std::vector<int64_t> crystals;
  auto look = [&](const Value&) { crystals.push_back(selfPlayer().crystal); };
  const Registered<OnRecharge> late{{OnRecharge::Activities, look}};
  const Registered<OnRecharge> early{{OnRecharge::Product, look}};
  push(event::RECHARGE, 0, {{"total", 900}, {"items", Value::list()}});
  EXPECT_THAT(crystals, ElementsAre(600, 900));
}

TEST_F(PushesTest, ABoughtSkinGoesFromTheBagToItsHero) {
  logIn();
  const SkinSkillTable& skins = *tables::skinSkill;
  const int skin = *std::ranges::find_if(skins.ids(), std::cref(skins.getSkillID));
  const Ref<Hero> hero = selfPlayer().getHeroIgnoreAwaken(skins.getHeroID(skin));
  push(event::RECHARGE, 0,
       {{"items", Value::list({{{"table_id", skin}, {"item_num", 1}}})},
        {"skin_ids", Value::list({skins.getModelID(skin)})}});
  EXPECT_EQ(itemCount(skin), 0);
  EXPECT_TRUE(selfPlayer().isHaveSkin(skin));
  EXPECT_EQ(db::record<SkinSkillRedMark>().getSkinSkillRedMark(330'001, hero->getHeroID()), 1);
}

TEST_F(PushesTest, AReplyChangesOnlyTheMarksThatItNames) {
  logIn();
  auto tell = [this](int function, std::vector<int> marks) {
    const Value entry{{"function_id", function}, {"redmark_list", marks}};
    server.on(mid::FUNCTION_CLICK, {{"redmarks_", {{std::to_string(function), entry}}}});
    ask(mid::FUNCTION_CLICK);
  };
  const Redmark& marks = model<Redmark>();
  tell(5, {1});
  tell(6, {2});
  EXPECT_TRUE(marks.isRedmark(5, 1));
  EXPECT_FALSE(marks.isRedmark(5, 2));
  tell(5, {});
  EXPECT_FALSE(marks.isRedmark(5));
  EXPECT_TRUE(marks.isRedmark(6));
}

TEST_F(PushesTest, AuctionsAreAnnouncedOneEveryFiveSecondsUntilTheNextLogin) {
  goHome();
  for (const char* name : {"Ann", "{#ff0000#Bo}", "Cy"}) {
    push(event::WORLD_NOTICE, NoticeType::AUCTION_OVER,
         {{"player_name", name}, {"item_id", 50001001}, {"region", 3}});
  }
  passTime(4.9);
  EXPECT_THAT(news, ElementsAre("In region 3, Ann has won at auction: Cocoa!"));
  passTime(0.2);
  EXPECT_EQ(news.back(), "In region 3, (#ff0000#Bo) has won at auction: Cocoa!");
  logIn();
  passTime(11);
  EXPECT_EQ(news.size(), 2u);
}

TEST_F(PushesTest, OnlyKnownBroadcastsAreShownAndOnlyAtHome) {
  auto tell = [](int kind) {
    const Value msg{{"msg_type", kind}, {"player_name", "Ann"}, {"keep_win_times", 9}};
    dispatchEvent(event::SYSTEM_BROADCAST, {{"params", {{"msg", msg}}}});
  };
  logIn();
  tell(SystemBroadcast::ARENA_WINS);
  goHome();
  tell(9999);
  tell(SystemBroadcast::ARENA_WINS);
  EXPECT_THAT(news, ElementsAre("Ann has won 9 arena fights in a row!"));
}

TEST_F(PushesTest, ComingBackSetsTheClockRight) {
  dispatchEvent(event::APP_ENTER_FOREGROUND_EVENT);
  EXPECT_TRUE(server.mids().empty());
  logIn();
  const int64_t now = serverTime().getServerTime() + 3600;
  world.moveClock(3600);
  dispatchEvent(event::APP_ENTER_FOREGROUND_EVENT);
  passTime(0.1);
  EXPECT_EQ(serverTime().getServerTime(), now);
}

TEST_F(PushesTest, TheSignInIsLoadedOnceADay) {
  logIn();
  handlePush(Push::LoginPart, mid::LOAD_SIGN_INFO, {{"is_signed", 1}, {"sign_times", 4}});
  server.on(mid::LOAD_SIGN_INFO, {{"is_signed", 0}, {"sign_times", 0}});
  SignIn& signIn = model<SignIn>();
  signIn.loadSignInfo();
  passTime(0.1);
  EXPECT_EQ(signIn.signTimes, 4);
  dispatchEvent(event::NEW_DAY);
  EXPECT_EQ(signIn.isSigned, 0);
  signIn.loadSignInfo();
  passTime(0.1);
  EXPECT_EQ(signIn.signTimes, 0);
}

}  // namespace
}  // namespace vyn
