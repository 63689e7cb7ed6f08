#include "game/start/pack_update.h"

#include "base/assets/version_files.h"
#include "base/version.h"
#include "engine/user_defaults.h"
#include "tests/game/start/start_test.h"
#include "tests/helpers/archive.h"

namespace vyn {
namespace {

// Packs on a server, cut into volumes.
class PackUpdateTest : public StartTest {
 protected:
  PackUpdateTest() {
    auto made = std::make_unique<FakeDownloader>();
    downloads = made.get();
    setFileDownloader(std::move(made));
  }

  // An archive with one file, in so many volumes. Answers what the version check tells of it.
  Value pack(const std::string& version, int volumes, const std::string& path = "") {
    const std::string bytes =
        archiveWith(path.empty() ? "res/" + version + ".txt" : path, "text of " + version);
    const std::string address = "http://server/" + version;
    const size_t part = bytes.size() / static_cast<size_t>(volumes);
    for (int i = 0; i < volumes; ++i) {
      const size_t start = static_cast<size_t>(i) * part;
      downloads->files[address + ".00" + std::to_string(i + 1)] =
          bytes.substr(start, i + 1 < volumes ? part : bytes.npos);
    }
    return {{"version", version},
            {"size", bytes.size()},
            {"md5", md5(bytes)},
            {"volume", volumes},
            {"resource", address}};
  }
  void offer(const Value::List& packs) {
    server.on(versionCheck,
              {{"is_appstore", 0}, {"is_inapp", 1}, {"is_review", 1}, {"res", packs}});
  }
  bool reachRestart() {
    return reach(
        [] { return static_cast<DesktopHost&>(host()).wish() == DesktopHost::Wish::Restart; });
  }
  std::vector<std::string> fetched() {
    std::vector<std::string> urls;
    for (const auto& file : std::exchange(downloads->asked, {})) {
      urls.push_back(file.url.substr(file.url.rfind('/') + 1));
    }
    return urls;
  }
  std::string textOf(const std::string& version) {
    return files().read(folder + "res/" + version + ".txt").value_or("");
  }

  FakeDownloader* downloads;
  const std::string folder = versionUpdatePath();
};

TEST_F(PackUpdateTest, BringsEverythingUpToDate) {
  offer({pack("1.0.1", 3), pack("1.0.2", 1)});
  writeFile(folder + "src_64/version.json", R"([{"path": "res/web/new.png", "md5": "1"}])");
  begin();
  ASSERT_TRUE(reachRestart());
  EXPECT_EQ(fetched(),
            (std::vector<std::string>{"1.0.1.001", "1.0.1.002", "1.0.1.003", "1.0.2.001"}));
  EXPECT_EQ(textOf("1.0.1"), "text of 1.0.1");
  EXPECT_EQ(textOf("1.0.2"), "text of 1.0.2");
  EXPECT_EQ(version(), "1.0.2");
  EXPECT_FALSE(files().exists(folder + "1.0.1.zip"));
  EXPECT_EQ(files().read(folder + ".download_infos"), "{}");
}

TEST_F(PackUpdateTest, GoesOnBehindTheLastVolume) {
  offer({pack("1.0.1", 3)});
  const std::string second = downloads->files["http://server/1.0.1.002"];
  downloads->files.erase("http://server/1.0.1.002");
  begin();
  ASSERT_TRUE(reach([] { return alertText() == "The download was cut off. (1, 404)"; }));
  EXPECT_EQ(fetched(), (std::vector<std::string>{"1.0.1.001", "1.0.1.002"}));

  // The player closes the game and comes back another day.
  downloads->files["http://server/1.0.1.002"] = second;
  begin();
  ASSERT_TRUE(reachRestart());
  EXPECT_EQ(fetched(), (std::vector<std::string>{"1.0.1.002", "1.0.1.003"}));
  EXPECT_EQ(textOf("1.0.1"), "text of 1.0.1");
}

TEST_F(PackUpdateTest, NeverUnpacksWhatIsNotWhatTheServerNamed) {
  Value wanted = pack("1.0.1", 2);
  const std::string real = downloads->files["http://server/1.0.1.002"];
  downloads->files["http://server/1.0.1.002"] = std::string(real.size(), 'x');
  offer({wanted});
  begin();
  ASSERT_TRUE(reach([] { return alertText() == "The download was cut off. (0, 0)"; }));
  fetched();
  // Also not when the player begins anew instead of trying again.
  begin();
  ASSERT_TRUE(reach([] { return alertText() == "The download was cut off. (0, 0)"; }));
  EXPECT_TRUE(fetched().empty());
  EXPECT_EQ(textOf("1.0.1"), "");

  downloads->files["http://server/1.0.1.002"] = real;
  press("yes");
  ASSERT_TRUE(reachRestart());
  EXPECT_EQ(fetched().size(), 2u);
  EXPECT_EQ(textOf("1.0.1"), "text of 1.0.1");
}

// The store brings large games in two parts: the app, and an archive beside it.
TEST_F(PackUpdateTest, UnpacksWhatTheStoreBroughtAlong) {
  useHost(Host::Android);
  const std::string archive = host().writableFolder() + "main.obb";
  const std::string shipped = host().writableFolder() + "shipped/";
  writeFile(archive, archiveWith("res/1.0.0.txt", "text of 1.0.0"));
  auto phone = std::make_unique<RecordingBridge>();
  phone->results["getAPKExpansionFile"] = archive;
  setBridge(std::move(phone));
  writeFile(shipped + "obbinfos.xml", "<plist><dict><key>obbmd5</key><string>" +
                                          md5OfFile(archive).value() + "</string></dict></plist>");
  files().setSearchFolders({shipped, contentFolder(), picturesFolder()});
  begin();
  ASSERT_TRUE(reach([this] { return textOf("1.0.0") == "text of 1.0.0"; }));
  ASSERT_TRUE(reach([] { return userDefaults().text(USER_DEFAULTS_VERSION_KEY) == "1.0.0"; }));
}

TEST_F(PackUpdateTest, StaysInsideItsFolder) {
  offer({pack("1.0.1", 1, "../../outside.txt")});
  begin();
  ASSERT_TRUE(reach([] { return alertText().starts_with("The download could not be unpacked."); }));
  EXPECT_FALSE(files().exists(folder + "../../outside.txt"));
  expectedMistakes = 1;
  // No version names a file of another folder.
  Value named = pack("1.0.1", 1);
  EXPECT_TRUE(ResourcePack::from(named));
  for (const char* version : {"../1.0.1", "1.0", "1..0.1", ""}) {
    EXPECT_FALSE(ResourcePack::from(named.set("version", version))) << version;
  }
}

}  // namespace
}  // namespace vyn
