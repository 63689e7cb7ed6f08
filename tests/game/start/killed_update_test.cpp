#include <sys/wait.h>

#include <filesystem>

#include "base/assets/asset_download.h"
#include "base/assets/version_files.h"
#include "base/version.h"
#include "game/start/update_scene.h"
#include "server/server.h"
#include "tests/fakes/archive.h"
#include "tests/fakes/disk.h"
#include "tests/game/start/start_test.h"

namespace vyn {
namespace {
namespace fs = std::filesystem;

// Whole lives of the program, each in a process of its own, with the real server at the other end.
class KilledUpdateTest : public StartTest, public testing::WithParamInterface<int> {
 protected:
  // An update whose list of files has one more, which is fetched when it is needed.
  void offer(const std::string& version) {
    const std::string file = version + ".txt";
    writeFile(downloads + file, "text of " + version);
    list.add({{"path", "res/web/" + file}, {"md5", md5("text of " + version)}, {"size", 13}});
    const std::string bytes = archiveWith("src_64/version.json", toJson(list));
    writeFile(downloads + version + ".001", bytes.substr(0, bytes.size() / 2));
    writeFile(downloads + version + ".002", bytes.substr(bytes.size() / 2));
    packs.add({{"version", version},
               {"size", bytes.size()},
               {"md5", md5(bytes)},
               {"volume", 2},
               {"resource", version}});
    writeFile(downloads + "packs.json", toJson(packs));
  }

  // Ready: at the login, with everything that the updates brought.
  enum End { Ready, Lacking, Killed };
  End live(int64_t changes = Disk::unlimited) {
    const pid_t program = ::fork();
    if (program == 0) ::_exit(reachesLogin(changes) && hasEverything() ? Ready : Lacking);
    int status = 0;
    while (::waitpid(program, &status, WNOHANG) == 0) server.step(0.001);
    return WIFEXITED(status) ? static_cast<End>(WEXITSTATUS(status)) : Killed;
  }
  bool reachesLogin(int64_t changes) {
    disk().changesUntilKill = changes;
    const DesktopHost* device;
    do {
      endRun();
      auto made = std::make_unique<DesktopHost>(DesktopHost::Settings{.folder = folder + "save"});
      device = made.get();
      setHost(std::move(made));
      files().setSearchFolders({contentFolder(), picturesFolder()});
      const std::string centre = server.address() + "/center/v1";
      centreAddresses() = {.first = centre, .retry = centre, .webAPI = centre};
      startRun();
      const bool gotOn =
          playUntil([&] { return device->wish() == DesktopHost::Wish::Restart || isOpen("login"); },
                    [] {
                      if (!alertText().empty()) touch(*alert("yes"));
                    },
                    1.0 / 60);
      if (!gotOn) return false;
    } while (!isOpen("login"));
    return true;
  }
  bool hasEverything() const {
    for (const Value& pack : packs) {
      const std::string name = pack["version"].text(), file = name + ".txt";
      bool isThere = false;
      AssetDownload::get().downloadFiles({file}, [&] { isThere = true; });
      playUntil([&] { return isThere; });
      if (files().read(file) != "text of " + name) return false;
      if (files().exists(versionUpdatePath() + name + ".zip")) return false;
    }
    return version() == packs.items().back()["version"].text();
  }

  const std::string folder = freshTestFolder(), downloads = folder + "server/";
  Value packs = Value::list(), list = Value::list();
  server::Server server{0, 0, {.downloads = downloads}};
};

// Each takes its part of the moments, so that they run side by side.
constexpr int parts = 4;
INSTANTIATE_TEST_SUITE_P(Part, KilledUpdateTest, testing::Range(0, parts));

TEST_P(KilledUpdateTest, EndsWithTheNewVersionWheneverItWasKilled) {
  offer("1.0.1");
  ASSERT_EQ(live(), Ready);
  fs::rename(folder + "save", folder + "before");
  offer("1.0.2");
  End end = Killed;
  for (int changes = GetParam(); end == Killed; changes += parts) {
    fs::remove_all(folder + "save");
    fs::copy(folder + "before", folder + "save", fs::copy_options::recursive);
    end = live(changes);
    EXPECT_EQ(end == Killed ? live() : end, Ready) << "killed at change " << changes;
  }
}

}  // namespace
}  // namespace vyn
