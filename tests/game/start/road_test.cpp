#include <gmock/gmock.h>

#include "base/assets/asset_loader.h"
#include "base/assets/version_files.h"
#include "base/models/events.h"
#include "base/program.h"
#include "base/storage/error_log.h"
#include "base/storage/small_records.h"
#include "base/time/server_time.h"
#include "base/version.h"
#include "engine/device/sound.h"
#include "engine/device/user_defaults.h"
#include "engine/widgets/list_view.h"
#include "game/start/loading_scene.h"
#include "game/start/meta.h"
#include "game/state/player/self_player.h"
#include "names/event.h"
#include "names/mid.h"
#include "names/storyABTest.h"
#include "tests/game/start/start_test.h"

namespace vyn {
namespace {

class RoadTest : public StartTest {
 protected:
  // Begins, and plays on until the player is home.
  bool goHome(const std::string& region = "") {
    begin();
    if (!reachLogin()) return false;
    if (!region.empty()) choose(region);
    tap("login/start");
    return isHome();
  }
  void choose(const std::string& region) {
    tap("login/region");
    for (const Ref<Node>& row : node("login_regions/list").as<ListView>()->content().children()) {
      const Ref<Label> name = row->find("name").as<Label>();
      if (name->text() == region) touch(*name);
    }
    passTime(1);
    EXPECT_EQ(text("login/region_name"), region);
  }
  bool isHome() { return reachScene("MainScene"); }
};

TEST_F(RoadTest, LeadsFromTheStartToHome) {
  world.player.set("player_name", "Ann");
  begin();
  ASSERT_TRUE(reachLogin());
  EXPECT_EQ(text("login/region_name"), "S3  New Moon");  // where all begin
  choose("S1  First Light");

  tap("login/start");
  const Value asked = server.lastParams(mid::RETRIEVE_TOKEN);
  EXPECT_EQ(asked["region"], Value(1));
  EXPECT_TRUE(asked["sid"].text().starts_with("guest-"));
  EXPECT_EQ(asked["v_"], Value("1.0.0"));
  EXPECT_TRUE(isHome());
  const Meta& meta = db::record<Meta>();
  EXPECT_EQ(*meta.sid, asked["sid"].text());
  EXPECT_EQ(*meta.regionName, "First Light");
  EXPECT_EQ(*meta.playerName, "Ann");
}

TEST_F(RoadTest, NoHourOfTheDayAsksForAnythingBeforeTheLogin) {
  begin();
  ASSERT_TRUE(reachLogin());
  server.forgetSent();
  serverTime().resetServerTime(static_cast<double>(serverTime().getServerTime() + OneDaySec));
  passTime(2);
  EXPECT_THAT(server.mids(), testing::IsEmpty()) << "it would be refused, and the game begin anew";
}

TEST_F(RoadTest, AServerWithoutAListOfRegionsIsPlayedInItsOwn) {
  world.player.set("player_name", "Ann");
  server.on(mid::LOAD_REGIONS, Value::record());
  ASSERT_TRUE(goHome());
  EXPECT_EQ(server.lastParams(mid::RETRIEVE_TOKEN)["region"], Value(program().serverID));
}

TEST_F(RoadTest, HeroesWhomTheLoginLeavesOutAreLoadedAtHome) {
  world.player.set("player_name", "Ann");
  server.on(mid::RETRIEVE_TOKEN, [this](const Value& params) {
    Value reply = world.ask(mid::RETRIEVE_TOKEN, params);
    reply.edit("detail").set(std::to_string(mid::LOAD_HEROS), {{"error_msg", "busy"}});
    return reply;
  });
  server.on(mid::LOAD_HEROS,
            {{"heros", Value::list({{{"partner_id", 7}, {"table_id", 10001001}}})}});
  ASSERT_TRUE(goHome());
  EXPECT_TRUE(reach([] { return selfPlayer().getHeros().size() == 1; }));
}

TEST_F(RoadTest, AnotherPlayerFindsNothingOfTheLastOne) {
  ASSERT_TRUE(goHome("S2  Long Dusk"));
  ViewConf& lists = db::record<ViewConf>();
  lists.heroViewMode = 2;
  lists.persist();

  world.player.set("player_name", "Ann with a new name");
  ASSERT_TRUE(goHome());
  EXPECT_EQ(*db::record<ViewConf>().heroViewMode, 2);
  EXPECT_EQ(*db::record<Meta>().playerName, "Lamplighter");

  ASSERT_TRUE(goHome("S1  First Light"));
  EXPECT_EQ(*db::record<ViewConf>().heroViewMode, 1);
  EXPECT_EQ(*db::record<Meta>().regionID, 1);
}

TEST_F(RoadTest, TellsWhyALoginFails) {
  begin();
  ASSERT_TRUE(reachLogin());
  server.on(mid::RETRIEVE_TOKEN, HttpReply{200, "<html>"});
  tap("login/start");
  EXPECT_EQ(text("toast/message"), "Signing in didn't work.\nPlease try again.");
  struct {
    Value reply;
    std::string alert;
  } cases[] = {
      {{{"error_code", 10}}, "Signing in didn't work."},
      {{{"error_code", 20018}}, ""},
      {{{"error_code", 20018}, {"error_msg", "Come back at noon."}}, "Come back at noon."}};
  for (const auto& [reply, alert] : cases) {
    server.on(mid::RETRIEVE_TOKEN, reply);
    tap("login/start");
    EXPECT_EQ(isOpen("common_alert"), !alert.empty());
    EXPECT_THAT(alert.empty() ? "" : text("common_alert/text"), testing::HasSubstr(alert));
    EXPECT_EQ(static_cast<DesktopHost&>(host()).wish(), DesktopHost::Wish::None);
    if (!alert.empty()) tap("common_alert/middle");
  }
  // Only an alert with the server's own words ends the program.
  EXPECT_EQ(static_cast<DesktopHost&>(host()).wish(), DesktopHost::Wish::Exit);
}

TEST_F(RoadTest, WithoutRegionsNobodyIsSentAnywhere) {
  server.on(mid::LOAD_REGIONS, HttpReply{200, "<html>"});
  begin();
  ASSERT_TRUE(reachLogin());
  EXPECT_THAT(text("toast/message"), testing::HasSubstr("The server can't be reached."));
  server.on(mid::LOAD_REGIONS, [this](const Value&) { return world.ask(mid::LOAD_REGIONS); });
  tap("login/start");
  EXPECT_TRUE(isHome());
}

TEST_F(RoadTest, TwoTapsAreOneLogin) {
  begin();
  ASSERT_TRUE(reachLogin());
  server.forgetSent();
  Ref<BaseWindow> window = WindowManager::get().getWindow("login");
  for (int i = 0; i < 2; ++i) window->events().send({event::LOGIN, {{"sid", "ann"}}});
  EXPECT_EQ(server.mids().size(), 1u);
}

TEST_F(RoadTest, ADesktopHasNoFilmForNewPlayers) {
  server.on(mid::RETRIEVE_TOKEN, [this](const Value& params) {
    return world.ask(mid::RETRIEVE_TOKEN, params)
        .set("is_new", 1)
        .set("story_type", storyABTest::Movie);
  });
  EXPECT_TRUE(goHome());
}

TEST_F(RoadTest, ALoginWithoutThePlayerHasFailed) {
  begin();
  ASSERT_TRUE(reachLogin());
  server.on(mid::RETRIEVE_TOKEN, [this](const Value& params) {
    Value reply = world.ask(mid::RETRIEVE_TOKEN, params);
    reply.remove("detail");
    return reply;
  });
  tap("login/start");
  EXPECT_EQ(text("toast/message"), "Signing in didn't work.\nPlease try again.");
  EXPECT_TRUE(isOpen("login"));
}

TEST_F(RoadTest, PhonesBringTheirOwnAccount) {
  useHost(Host::Android);
  auto made = std::make_unique<RecordingBridge>();
  RecordingBridge& phone = *made;
  setBridge(std::move(made));
  userDefaults().setText(USER_DEFAULTS_VERSION_KEY, "1.0.0");
  begin();
  ASSERT_TRUE(
      reach([&] { return !phone.calls.empty() && phone.calls.back().method == "vynNewLogin"; }));
  const Value callbacks = phone.calls.back().arguments;
  callbacks[2]();  // wait
  callbacks[1]("player-7");
  ASSERT_TRUE(reachLogin());
  callbacks[0]("secret");
  passTime(2);
  EXPECT_EQ(text("login/account"), "Account ayer-7");

  // The same with an account that the phone knows already.
  director().runningScene().as<LoadingScene>()->directlyLogin();
  EXPECT_EQ(phone.calls.back().method, "vynAutoLogin");
  phone.calls.back().arguments[1]("player-8");
  ASSERT_TRUE(reachLogin());
  passTime(1);
  EXPECT_EQ(text("login/account"), "Account ayer-8");
  tap("login/start");
  const Value asked = server.lastParams(mid::RETRIEVE_TOKEN);
  EXPECT_EQ(asked["sid"], Value("player-8"));
  EXPECT_EQ(asked["login_token"], Value("secret"));
  EXPECT_EQ(phone.calls.back().method, "vynSelectServer");
  EXPECT_TRUE(isHome());
}

TEST_F(RoadTest, AMissingFileIsLoggedInOneSentence) {
  expectedErrors = 1;
  begin();
  ASSERT_TRUE(reachLogin());
  assetDownloadErrorLog("windows/none.layout");
  const Value rows = db::record<ErrorLog>().getAll();
  ASSERT_EQ(rows.size(), 1u);
  EXPECT_EQ(rows[0]["log"].text(), "assetDownloadErrorLog Error! path:windows/none.layout");
}

TEST_F(RoadTest, SleepsWithThePhone) {
  auto made = std::make_unique<SilentSound>();
  SilentSound& speakers = *made;
  setSound(std::move(made));
  std::vector<int> heard;
  Ref<Object> owner = make<Object>();
  for (int name : {event::APP_ENTER_BACKGROUND_EVENT, event::APP_ENTER_FOREGROUND_EVENT}) {
    listen(name, *owner, [&](const Event& event) { heard.push_back(event.name); });
  }
  Game::get().onEnterBackground();
  EXPECT_TRUE(speakers.paused);
  Game::get().onEnterForeground();
  EXPECT_FALSE(speakers.paused);
  EXPECT_EQ(heard, (std::vector<int>{event::APP_ENTER_BACKGROUND_EVENT,
                                     event::APP_ENTER_FOREGROUND_EVENT}));
}

TEST_F(RoadTest, AGuestWhoseLineWasLostKeepsTheAccount) {
  ASSERT_TRUE(goHome());
  const Value account = server.lastParams(mid::RETRIEVE_TOKEN)["sid"];
  for (const std::string& kept : {std::string(), account.text().substr(1), account.text() + "0",
                                  std::string("guest-00000000-0000-4000-8000-000000000000")}) {
    userDefaults().setText("__device_account__", kept);
    ASSERT_TRUE(goHome());
    EXPECT_EQ(server.lastParams(mid::RETRIEVE_TOKEN)["sid"], account) << kept;
  }
}

// An update has brought this file empty.
class BrokenUpdateTest : public RoadTest, public testing::WithParamInterface<const char*> {};

TEST_P(BrokenUpdateTest, CanBeDropped) {
  mayStumble = true;
  const RecordingHost& device = useHost(Host::Linux);
  ASSERT_TRUE(files().exists(GetParam()));
  writeFile(versionUpdatePath() + "res/" + GetParam(), "");
  userDefaults().setText(USER_DEFAULTS_VERSION_KEY, "1.0.1");
  userDefaults().setText("other", "stays");
  begin();
  auto isOffered = [] { return director().runningSceneName() == "RescueScene"; };
  ASSERT_TRUE(reach([&] { return isOffered() || isOpen("login"); }));
  passTime(1);
  if (!isOffered()) touch(*node("login/start"));
  ASSERT_TRUE(reach(isOffered));

  passTime(0.4);
  touch(*director().runningScene()->find("yes"));
  passTime(0.4);
  EXPECT_EQ(device.wish(), DesktopHost::Wish::Restart);
  EXPECT_FALSE(files().exists(versionUpdatePath() + "res/" + GetParam()));
  EXPECT_EQ(UserDefaults().text(USER_DEFAULTS_VERSION_KEY), "");
  EXPECT_EQ(UserDefaults().text("other"), "stays");
}

INSTANTIATE_TEST_SUITE_P(Road, BrokenUpdateTest,
                         testing::Values("windows/login/login.layout",
                                         "windows/main_scene/scenery.layout",
                                         "windows/main_scene/top.layout"));

}  // namespace
}  // namespace vyn
