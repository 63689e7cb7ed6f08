#include "game/start/pack_update.h"

#include <gmock/gmock.h>

#include <set>

#include "base/assets/version_files.h"
#include "base/version.h"
#include "engine/device/user_defaults.h"
#include "server/sockets.h"
#include "tests/fakes/archive.h"
#include "tests/fakes/disk.h"
#include "tests/game/start/start_test.h"

namespace vyn {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;

// Updates from the game's own server, over a wire that may break.
class PackUpdateTest : public StartTest {
 protected:
  PackUpdateTest() {
    std::filesystem::remove_all(downloads);
    const int port = sockets.listen(0, [this](server::Peer& peer) { answer(peer); });
    web.emplace(server::World::Settings{.downloads = downloads,
                                        .address = "http://127.0.0.1:" + std::to_string(port)});
    server.on(versionCheck, [this](const Value& params) {
      return Value(web->ask(versionCheck, params)).set("is_review", 1);  // begins by itself
    });
  }
  ~PackUpdateTest() override { disk().room = Disk::unlimited; }

  void answer(server::Peer& peer) {
    auto request = server::takeRequest(peer.in);
    if (!request) return;
    const std::string range = request->header("range");
    asked.push_back(request->path.substr(request->path.rfind('/') + 1) +
                    (range.empty() ? "" : "+"));
    std::string bytes = server::bytesOf(*request, web->answer(*request));
    if (cuts > 0) {
      --cuts;
      bytes.resize(bytes.size() / 2);
      peer.closing = true;
    }
    peer.out += bytes;
  }

  std::string textOf(const std::string& version) const {
    return std::string(textSize, version.back());
  }
  // An archive with one file, in this many volumes.
  void offer(const std::string& version, size_t volumes, const std::string& path = "") {
    const std::string bytes =
        archiveWith(path.empty() ? "res/" + version + ".txt" : path, textOf(version));
    const size_t part = bytes.size() / volumes + 1;
    for (size_t i = 0; i < volumes; ++i) {
      writeFile(volume(version, i + 1), bytes.substr(i * part, part));
    }
    packs.add({{"version", version},
               {"size", bytes.size()},
               {"md5", md5(bytes)},
               {"volume", volumes},
               {"resource", version}});
    writeFile(downloads + "packs.json", toJson(packs));
  }
  std::string volume(const std::string& version, size_t number) const {
    return downloads + version + ".00" + std::to_string(number);
  }

  bool play(const std::function<bool()>& happened) {
    return playUntil(
        happened,
        [this] {
          server.answer();
          sockets.step(0.0005);
        },
        1.0 / 60);
  }
  bool reachAlert(const std::string& text) {
    return play([&] { return alertText() == text; });
  }
  static bool wantsRestart() {
    return static_cast<DesktopHost&>(host()).wish() == DesktopHost::Wish::Restart;
  }
  // The update goes through, and the game runs with all that it brought.
  void expectUpdated() {
    ASSERT_TRUE(play(wantsRestart)) << alertText();
    begin();
    ASSERT_TRUE(reachLogin());
    for (const Value& pack : packs) {
      const std::string version = pack["version"].text();
      EXPECT_TRUE(files().read(version + ".txt") == textOf(version)) << version;
      EXPECT_FALSE(files().exists(versionUpdatePath() + version + ".zip"));
    }
    EXPECT_EQ(version(), packs.items().back()["version"].text());
    EXPECT_EQ(files().read(versionUpdatePath() + ".download_infos"), "{}");
  }

  const std::string downloads = freshTestFolder() + "../downloads/";
  server::Sockets sockets;
  std::optional<server::World> web;
  Value packs = Value::list();
  size_t textSize = 30'000;
  int cuts = 0;                    // how many answers break off in their middle
  std::vector<std::string> asked;  // "1.0.1.002", and with a "+" when only the rest was
};

TEST_F(PackUpdateTest, BringsEverythingUpToDate) {
  offer("1.0.1", 3);
  offer("1.0.2", 1);
  begin();
  expectUpdated();
  EXPECT_THAT(asked, ElementsAre("1.0.1.001", "1.0.1.002", "1.0.1.003", "1.0.2.001"));
}

TEST_F(PackUpdateTest, AConnectionMayBreakInTheMiddleOfAVolume) {
  offer("1.0.1", 2);
  cuts = 2;
  begin();
  expectUpdated();
  EXPECT_THAT(asked, ElementsAre("1.0.1.001", "1.0.1.001+", "1.0.1.001+", "1.0.1.002"));
}

TEST_F(PackUpdateTest, GoesOnBehindTheLastVolume) {
  offer("1.0.1", 3);
  std::filesystem::rename(volume("1.0.1", 2), downloads + "later");
  begin();
  ASSERT_TRUE(reachAlert("The download failed. (1, 404)"));

  // The player closes the game and comes back another day.
  std::filesystem::rename(downloads + "later", volume("1.0.1", 2));
  asked.clear();
  begin();
  expectUpdated();
  EXPECT_THAT(asked, ElementsAre("1.0.1.002", "1.0.1.003"));
}

TEST_F(PackUpdateTest, NeverUnpacksWhatIsNotWhatTheServerNamed) {
  offer("1.0.1", 2);
  const std::string real = files().read(volume("1.0.1", 2)).value();
  writeFile(volume("1.0.1", 2), std::string(real.size(), 'x'));
  begin();
  ASSERT_TRUE(reachAlert("The download failed. (0, 0)"));
  asked.clear();
  // Nor when the player restarts the game instead of trying again.
  begin();
  ASSERT_TRUE(reachAlert("The download failed. (0, 0)"));
  EXPECT_THAT(asked, IsEmpty());
  EXPECT_FALSE(files().exists("1.0.1.txt"));

  writeFile(volume("1.0.1", 2), real);
  press("yes");
  expectUpdated();
  EXPECT_THAT(asked, ElementsAre("1.0.1.001", "1.0.1.002"));
}

TEST_F(PackUpdateTest, AFullDiskLosesNothing) {
  offer("1.0.1", 2);
  mayStumble = true;  // nothing can be remembered meanwhile
  std::set<std::string> told;
  for (int64_t room = 0;; room += 10'000) {
    useHost(Host::Linux);
    userDefaults().remove(USER_DEFAULTS_VERSION_KEY);
    disk().room = room;
    begin();
    ASSERT_TRUE(play([] { return wantsRestart() || !alertText().empty(); }));
    disk().room = Disk::unlimited;
    if (wantsRestart()) break;
    told.insert(alertText());
    press("yes");
    expectUpdated();
  }
  EXPECT_THAT(told, ElementsAre("The download failed. (1, 23)",
                                "There isn't enough free space on this device."));
}

// The store brings large games in two parts: the app, and an archive beside it.
TEST_F(PackUpdateTest, UnpacksWhatTheStoreBroughtAlong) {
  useHost(Host::Android);
  const std::string archive = host().writableFolder() + "main.obb";
  const std::string shipped = host().writableFolder() + "shipped/";
  writeFile(archive, archiveWith("res/1.0.0.txt", "text"));
  auto phone = std::make_unique<RecordingBridge>();
  phone->results["getAPKExpansionFile"] = archive;
  setBridge(std::move(phone));
  writeFile(shipped + "obbinfos.xml", "<plist><dict><key>obbmd5</key><string>" +
                                          md5OfFile(archive).value() + "</string></dict></plist>");
  files().setSearchFolders({shipped, contentFolder(), picturesFolder()});
  begin();
  ASSERT_TRUE(reach([] { return userDefaults().text(USER_DEFAULTS_VERSION_KEY) == "1.0.0"; }));
  EXPECT_EQ(files().read("1.0.0.txt"), "text");
}

TEST_F(PackUpdateTest, AGameIsPlayedDuringALargeOne) {
  textSize = minSizeForGame;
  offer("1.0.1", 2);
  loadingGameType() = 1;
  begin();
  ASSERT_TRUE(reachAlert("Everything is here. Let's play!"));
  EXPECT_TRUE(director().runningScene()->find("loading_game")->isShown());
  EXPECT_FALSE(wantsRestart());
  press("yes");
  expectUpdated();
}

TEST_F(PackUpdateTest, StaysInsideItsFolder) {
  offer("1.0.1", 1, "../../outside.txt");
  begin();
  ASSERT_TRUE(reachAlert("The download could not be unpacked. (1, 0)"));
  EXPECT_FALSE(files().exists(versionUpdatePath() + "../../outside.txt"));
  expectedErrors = 1;
  // The server has a better one by now, and the player comes back.
  packs = Value::list();
  offer("1.0.1", 1);
  begin();
  expectUpdated();

  // No version names a file of another folder.
  Value named = packs.items().front();
  EXPECT_TRUE(ResourcePack::from(named));
  for (const char* version : {"../1.0.1", "1.0", "1..0.1", ""}) {
    EXPECT_FALSE(ResourcePack::from(named.set("version", version))) << version;
  }
}

}  // namespace
}  // namespace vyn
