#include "base/assets/version_files.h"
#include "base/version.h"
#include "engine/device/lazy_files.h"
#include "engine/device/user_defaults.h"
#include "game/start/update_scene.h"
#include "tests/game/start/start_test.h"

namespace vyn {
namespace {

// The screen before the game: what it shows the player when servers have something to say, or not.
class UpdateTest : public StartTest {
 protected:
  const std::string folder = versionUpdatePath();
  const std::string noConnection = "The server can't be reached.\nPlease check your connection.";
  RecordingHost& device = static_cast<RecordingHost&>(host());

  bool reachAlert(const std::string& text) {
    return reach([&] { return alertText() == text; });
  }
  // The addresses at which the centre was asked, in order.
  std::vector<std::string> asked;
};

TEST_F(UpdateTest, GoesOnWhenTheServerIsBack) {
  const HttpReply troubles[] = {{},  // down
                                {200, "<html>Welcome to our hotel's network</html>"},
                                {500, "{}"},
                                {200, R"({"error_code": 1})"}};
  for (int question : {centreQuery, versionCheck}) {
    for (const HttpReply& trouble : troubles) {
      server.on(question, trouble);
      begin();
      ASSERT_TRUE(reachAlert(noConnection)) << question << " " << trouble.body;
      server.on(question, [&](const Value& params) { return world.ask(question, params); });
      press("yes");
      EXPECT_TRUE(reachLogin());
    }
  }
}

TEST_F(UpdateTest, TriesTheOtherCentreBeforeItAsksAgain) {
  centreAddresses() = {.first = "http://first", .retry = "http://second", .webAPI = "http://api"};
  server.on(centreQuery, HttpReply());
  begin();
  ASSERT_TRUE(reachAlert(noConnection));
  EXPECT_EQ(server.last().url, "http://first");
  server.forgetSent();
  press("yes");
  ASSERT_TRUE(reachAlert(noConnection));
  EXPECT_EQ(server.mids().size(), 2u);
  EXPECT_EQ(server.last().url, "http://first");
  server.on(centreQuery, {{"server_id", 1}});  // names no address
  press("yes");
  ASSERT_TRUE(reachLogin());
}

TEST_F(UpdateTest, AComputerWithWindowsReadsItsAddresses) {
  useHost(Host::Windows);
  begin();
  ASSERT_TRUE(reachLogin());
  EXPECT_EQ(centreAddresses().retry, "http://127.0.0.1:9000/center/v1");  // of infos.xml
  EXPECT_EQ(centreAddresses().webAPI, "http://127.0.0.1:9000/center/v1");
}

TEST_F(UpdateTest, SendsThePlayerToTheStore) {
  server.on(versionCheck, {{"is_inapp", 0}});
  begin();
  ASSERT_TRUE(reachAlert("A new version of Lanternreach is in the store."));
  press("no");
  press("yes");
  press("yes");
  const std::string site = centreAddresses().website;
  EXPECT_EQ(device.opened,
            (std::vector<std::string>{"https://lanternreach.example/news", site, site}));
  EXPECT_EQ(director().runningSceneName(), "UpdateScene");
}

TEST_F(UpdateTest, AsksBeforeItDownloads) {
  server.on(versionCheck, {{"is_appstore", 0}, {"is_inapp", 1}, {"res", Value::list()}});
  begin();
  ASSERT_TRUE(reachAlert("There is something new to download.\nGet it now?"));
  press("yes");
  EXPECT_EQ(device.wish(), DesktopHost::Wish::Restart);

  RecordingHost& other = useHost(Host::Linux);
  begin();
  ASSERT_TRUE(reachAlert("There is something new to download.\nGet it now?"));
  press("no");
  EXPECT_EQ(other.wish(), DesktopHost::Wish::Exit);
}

// -- Which files are still on the server

std::string versionList(const std::string& fields) {
  return R"([{"path": "res/web/windows/a.png", "md5": "1", "size": 5, "version": "1.0.0"},)" +
         fields + R"({"path": "res/web/sound/here.mp3", "md5": ")" + md5("here") + R"("},
             {"path": "res/web/images/other.png", "md5": "3", "force": 0},
             {"path": "res/web/images/shipped.png", "md5": "4", "force": 1}])";
}

bool isLazy(const std::string& path) {
  return !lazyFileManager().getStringForKey(lazyFileKey(path)).empty();
}

TEST_F(UpdateTest, KnowsWhichFilesAreStillOnTheServer) {
  EXPECT_EQ(lazyFileKey("res/web/windows/a.png"), "__lazy__res___web___windows___a.png");
  writeFile(folder + "version.json", versionList(R"({"path": "../../defaults.txt", "md5": "0"},)"));
  writeFile(folder + "res/sound/here.mp3", "here");
  writeFile(folder + "res/images/other.png", "of an older version");
  begin();
  ASSERT_TRUE(reachLogin());
  EXPECT_EQ(
      parseJson(lazyFileManager().getStringForKey("__lazy__res___web___windows___a.png")),
      Value({{"path", "res/web/windows/a.png"}, {"md5", "1"}, {"size", 5}, {"version", "1.0.0"}}));
  EXPECT_FALSE(isLazy("res/web/sound/here.mp3"));
  EXPECT_TRUE(isLazy("res/web/images/other.png"));
  EXPECT_FALSE(files().exists(folder + "res/images/other.png"));
  EXPECT_FALSE(isLazy("res/web/images/shipped.png"));
  EXPECT_FALSE(isLazy("../../defaults.txt"));

  // Once is enough, unless the index gets lost.
  lazyFileManager().deleteValueForKeyNoFlush("__lazy__res___web___windows___a.png");
  lazyFileManager().flush();
  begin();
  ASSERT_TRUE(reachLogin());
  EXPECT_FALSE(isLazy("res/web/windows/a.png"));
  removeFile(folder + "lazy_files.txt");
  begin();
  ASSERT_TRUE(reachLogin());
  EXPECT_TRUE(isLazy("res/web/windows/a.png"));
  expectedErrors = 3;  // the entry that would leave the folder, each time
}

TEST_F(UpdateTest, WhatAnUpdateBringsReplacesWhatWasFetched) {
  begin();
  ASSERT_TRUE(reachLogin());
  writeFile(folder + "res/web/a.txt", "old");
  writeFile(folder + "res/a.txt", "new");
  writeFile(folder + "src_64/version.json",
            R"([{"path": "res/web/a.txt", "force": 1, "md5": ")" + md5("new") + R"("}])");
  EXPECT_TRUE(make<VersionFiles>()->takeOverUpdate());
  EXPECT_EQ(files().read("a.txt"), "new");
}

TEST_F(UpdateTest, ADamagedListDoesNotKeepTheGameFromStarting) {
  for (const char* place : {"version.json", "src_64/version.json"}) {
    writeFile(folder + place, R"([{"path": "res/web/a.)");
    begin();
    ASSERT_TRUE(reachLogin());
    EXPECT_EQ(device.wish(), DesktopHost::Wish::None);
    EXPECT_FALSE(files().exists(folder + place));
    ++expectedErrors;
  }
}

TEST_F(UpdateTest, ANewAppReplacesWhatUpdatesBrought) {
  struct {
    const char *installed, *after;
  } cases[] = {{"0.9.9", "1.0.0"}, {"1.0.0", "1.0.0"}, {"1.0.1", "1.0.1"}, {"", ""}};
  lazyFileManager().init();
  files().setSearchFolders({freshTestFolder() + "shipped/", contentFolder(), picturesFolder()});
  for (const auto& [installed, after] : cases) {
    writeFile(files().searchFolders()[0] + "src_64/version.json", "[]");
    writeFile(folder + "res/windows/old.layout", "");
    userDefaults().setText(USER_DEFAULTS_VERSION_KEY, installed);
    VersionFiles().pkgVersionCheck();
    EXPECT_EQ(userDefaults().text(USER_DEFAULTS_VERSION_KEY), after);
    EXPECT_EQ(files().exists(folder + "res/windows/old.layout"), installed == std::string(after));
  }
}

}  // namespace
}  // namespace vyn
