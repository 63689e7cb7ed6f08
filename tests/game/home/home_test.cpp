#include "game/home/home_button.h"

#include <gmock/gmock.h>

#include "base/models/events.h"
#include "base/windows/base_scene.h"
#include "engine/device/host.h"
#include "engine/device/sound.h"
#include "engine/widgets/check_box.h"
#include "game/home/bars/home_window.h"
#include "game/home/main_scene.h"
#include "game/home/restore.h"
#include "game/home/scenery/background.h"
#include "names/FunctionID.h"
#include "names/event.h"
#include "tests/fakes/fake_host.h"
#include "tests/fixtures/played_game.h"

namespace vyn {
namespace {
using testing::ElementsAre;

constexpr const char* picture = "images/icon/function/mail.png";

class HomeTest : public PlayedGame {
 protected:
  // Logs in and waits until the home screen has come to rest.
  void goHome(const Value& player = {}) {
    for (const auto& [name, value] : player.fields()) world.player.set(name, value);
    logIn();
    director().replaceScene(make<MainScene>());
    passTime(0.6);
  }
  // Goes to another scene, as a fight does, and comes back.
  void fight(const Value& restore = {}) {
    if (!restore.isNothing()) {
      dispatchEvent(event::MAIN_SCENE_RESTORE_WINDOW, {{"params", restore}});
    }
    WindowManager::get().retainHistory();
    director().pushScene(make<BaseScene>());
    passTime(0.1);
    director().popScene();
    passTime(0.6);
  }
  bool isMarked(std::string_view window, std::string_view id) {
    bool marked = false;
    withWindow<HomeWindow>(window, [&](HomeWindow& bar) { marked = bar.isMarked(id); });
    return marked;
  }
};

// -- Buttons and places

TEST_F(HomeTest, AButtonOpensWhatItSaysOnceThatIsThere) {
  static int opened;
  opened = 0;
  const Registered<HomeButton> parcels{
      {.id = "parcels", .bar = HomeBar::Bottom, .picture = picture}};
  goHome();
  EXPECT_FALSE(node("parcels")) << "a button without an action is left out";

  const Registered<Feature> feature{
      {.name = "parcels", .open = [](const Value&, const Value&) { ++opened; }}};
  dispatchEvent(event::REFRESH_MIDDLE_LOCK);
  passTime(0.4);
  tap("parcels");
  EXPECT_EQ(opened, 1);
}

TEST_F(HomeTest, ALockedPlaceSaysFromWhenItOpensAndThenDoes) {
  goHome({{"lev", 7}});
  EXPECT_EQ(text("shop"), "Shop\nLevel 8");
  EXPECT_EQ(text("trials"), "Trials\nLevel 14") << "when the first of its buttons opens";
  tap("shop");
  EXPECT_EQ(text("toast/message"), "Opens at level 8.");
  EXPECT_EQ(functionOpenTip(FunctionID::ID_SKILL_UP), "Opens in chapter one.");
  EXPECT_FALSE(isOpen("home_menu"));

  change([](Value& player) { player.set("lev", 8); });
  passTime(1);
  EXPECT_EQ(text("function_show/name"), "Shop");
  tap("function_show/background");
  EXPECT_EQ(text("shop"), "Shop");
  tap("shop");
  EXPECT_TRUE(isOpen("home_menu"));
}

TEST_F(HomeTest, RedMarksFollowTheirFeatures) {
  static bool hasMail, hasFight;
  hasMail = false, hasFight = true;
  const Registered<Feature> features[] = {Registered<Feature>{{.name = "parcels"}},
                                          Registered<Feature>{{.name = "arena"}}};
  const Registered<HomeButton> parcels{
      {.id = "parcels", .bar = HomeBar::Bottom, .picture = picture, .hasNews = [] {
         return hasMail;
       }}};
  const Registered<HomeButton> arena{{.id = "arena", .hasNews = [] { return hasFight; }}};
  goHome({{"lev", 10}});
  EXPECT_FALSE(isMarked("main_scene_bottom", "parcels"));
  EXPECT_TRUE(isMarked("main_scene_middle", "arena"));

  hasMail = true, hasFight = false;
  dispatchEvent(event::MAIN_SCENE_BOTTOM_NOTIFY, {{"params", {{"index", 2}, {"show", true}}}});
  dispatchEvent(event::CHECK_MIDDLE_RED_MARK);
  director().advance(0);
  EXPECT_TRUE(isMarked("main_scene_bottom", "parcels"));
  EXPECT_FALSE(isMarked("main_scene_middle", "arena"));
}

// -- The bar on top

TEST_F(HomeTest, TheTopBarFollowsThePlayer) {
  goHome({{"lev", 3}, {"energy", 10}, {"mana", 1234567}});
  EXPECT_EQ(text("main_scene_top/name"), "Lamplighter");
  EXPECT_EQ(text("main_scene_top/level"), "3");
  EXPECT_EQ(text("main_scene_top/coin"), "1,234,567");
  EXPECT_TRUE(isShown("main_scene_top/energy_time"));

  change([](Value& player) {
    player.set("mana", 5);
    player.set("energy", 500);
  });
  EXPECT_EQ(text("main_scene_top/coin"), "5");
  EXPECT_FALSE(isShown("main_scene_top/energy_time")) << "the energy is full";
}

TEST_F(HomeTest, NewsPassByOneAfterTheOther) {
  goHome();
  EXPECT_FALSE(isShown("broadcast"));
  for (const char* news : {"first", "second"}) {
    dispatchEvent(event::SHOW_BROADCAST, {{"params", {{"msg", news}, {"time", 3}}}});
  }
  EXPECT_EQ(text("broadcast"), "first");
  passTime(3.1);
  EXPECT_EQ(text("broadcast"), "second");
  passTime(3.1);
  EXPECT_FALSE(isShown("broadcast"));
}

// -- Settings and the player's window

TEST_F(HomeTest, SettingsAreHeardAtOnceAndStay) {
  auto speakers = std::make_unique<SilentSound>();
  const SilentSound& heard = *speakers;
  setSound(std::move(speakers));
  goHome();
  EXPECT_EQ(heard.music, "sound/home_bg_music.ogg");
  tap("settings");
  tap("settings/music");
  EXPECT_EQ(heard.played.back(), "sound/ui_button_click.ogg");
  EXPECT_EQ(heard.musicVolume, 0);
  EXPECT_EQ(heard.volume, 1);
  tap("settings/close");
  tap("settings");
  EXPECT_FALSE(node("settings/music").as<CheckBox>()->isOn());

  tap("settings/copy");
  EXPECT_EQ(static_cast<RecordingHost&>(host()).copied, std::to_string(selfPlayer().playerID));
}

TEST_F(HomeTest, QuitEndsTheProgramOnceItIsConfirmed) {
  goHome();
  const auto wish = [] { return static_cast<DesktopHost&>(host()).wish(); };
  tap("settings");
  tap("settings/quit");
  tap("common_alert/left");
  EXPECT_EQ(wish(), DesktopHost::Wish::None);
  tap("settings/quit");
  tap("common_alert/right");
  EXPECT_EQ(wish(), DesktopHost::Wish::Exit);
}

// -- After a fight

TEST_F(HomeTest, WindowsComeBackUpToTheOneThatWasNamed) {
  static std::vector<std::string> back;
  back.clear();
  auto remember = [](const SuspendedWindow& window, const Value&) {
    back.push_back(window.name + " " + window.params["floor"].text());
  };
  const Registered<ReopenAfterBattle> rules[] = {
      Registered<ReopenAfterBattle>{{.names = {"settings"}, .open = remember}},
      Registered<ReopenAfterBattle>{
          {.names = {"player_info"},
           .fits = [](const SuspendedWindow& window) { return window.params.has("floor"); },
           .open = remember}},
      Registered<ReopenAfterBattle>{{.names = {"toast"}, .open = remember}}};
  goHome();
  open("settings");
  open("player_info");
  openWindow("toast", {{"message", "later"}});
  passTime(0.3);
  fight({{"window", "player_info"}, {"status", {{"floor", 7}}}});
  EXPECT_THAT(back, ElementsAre("settings 7", "player_info 7"));
  EXPECT_TRUE(isOpen("main_scene_bottom"));
}

TEST_F(HomeTest, AWindowWhoseDataDoesNotComeStaysClosed) {
  static std::vector<Done> asked;
  asked.clear();
  const Registered<ReopenAfterBattle> rule{
      {.names = {"settings"}, .load = [](Done done) { asked.push_back(std::move(done)); }}};
  goHome();
  open("settings");
  fight({{"window", "settings"}});
  asked.back()(error::ERROR);
  EXPECT_FALSE(isOpen("settings"));

  open("settings");
  fight();
  const Done late = asked.back();
  open("settings");
  fight();
  late();
  EXPECT_FALSE(isOpen("settings")) << "the player had left meanwhile";
  asked.back()();
  EXPECT_TRUE(isOpen("settings"));
}

TEST_F(HomeTest, ALostFightLeadsToWhatThePlayerChose) {
  static int opened;
  opened = 0;
  const Registered<ReopenAfterBattle> rule{{.names = {"settings"}}};
  const Registered<Feature> summon{{.name = "summon",
                                    .load = [](Done done) { done(error::ERROR); },
                                    .opensAnyway = true,
                                    .open = [](const Value&, const Value&) { ++opened; }}};
  goHome();
  open("settings");
  battleReturn().battleBackEnterWindow = 3;
  fight({{"window", "settings"}});
  EXPECT_EQ(opened, 1);
  EXPECT_FALSE(isOpen("settings"));
}

TEST_F(HomeTest, NothingIsShownBetweenTheFightsOfAMatch) {
  goHome();
  battleReturn().isArenaBattle = true;
  fight();
  EXPECT_TRUE(WindowManager::get().windows().empty());
}

// -- What features do at home

TEST_F(HomeTest, FeaturesActInOrderEachTimeThePlayerComesHome) {
  static std::vector<std::string> said;
  said.clear();
  auto say = [](const char* word) { return [word] { said.push_back(word); }; };
  const Registered<WhenHome> features[] = {Registered<WhenHome>{{WhenHome::News, say("news")}},
                                           Registered<WhenHome>{{WhenHome::Greeting, say("hello")}},
                                           Registered<WhenHome>{{WhenHome::Story, say("story")}}};
  goHome();
  fight();
  EXPECT_THAT(said, ElementsAre("hello", "story", "news", "hello", "story", "news"));
}

// -- The picture

TEST_F(HomeTest, ANewSeasonsPictureIsChosenOnceWhenTheServerAgrees) {
  static int chosen, code;
  static std::vector<int> asked;
  chosen = 1, code = error::ERROR;
  asked.clear();
  const Registered<HomePictures> pictures{
      {.all =
           [] {
             return std::vector<HomePicture>{{.id = 1, .path = "images/main_scene.png"},
                                             {.id = 2, .path = "images/startup.png", .season = 50},
                                             {.id = 3, .path = "images/startup.png", .season = 99}};
           },
       .chosen = [] { return chosen; },
       .choose =
           [](int id, Done done) {
             asked.push_back(id);
             done(code);
           }}};
  EXPECT_EQ(homePicture()->id, 2);
  code = error::OK;
  EXPECT_EQ(homePicture()->id, 2) << "the server had refused";
  EXPECT_EQ(homePicture()->id, 1) << "the player may choose another";
  EXPECT_THAT(asked, ElementsAre(2, 2));
}

}  // namespace
}  // namespace vyn
