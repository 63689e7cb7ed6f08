#include <sys/resource.h>

#include <chrono>
#include <csignal>

#include "base/assets/version_files.h"
#include "base/version.h"
#include "server/sockets.h"
#include "tests/game/start/start_test.h"
#include "tests/helpers/archive.h"

namespace vyn {
namespace {

// An update from the game's own server, over a wire that may break.
class PackWireTest : public StartTest {
 protected:
  PackWireTest() {
    const int port = sockets.listen(0, [this](server::Peer& peer) { answer(peer); });
    web.emplace(server::Game::Settings{.downloads = downloads,
                                       .address = "http://127.0.0.1:" + std::to_string(port)});
    server.on(versionCheck, [this](const Value& params) {
      return Value(web->ask(versionCheck, params)).set("is_review", 1);  // begins by itself
    });
    Value packs = Value::list();
    for (const char* version : {"1.0.1", "1.0.2"}) packs.add(pack(version));
    writeFile(downloads + "packs.json", toJson(packs));
  }

  void answer(server::Peer& peer) {
    auto request = server::takeRequest(peer.in);
    if (!request) return;
    std::string bytes = server::bytesOf(*request, web->answer(*request));
    if (cuts > 0) {
      --cuts;
      bytes.resize(bytes.size() / 2);
      peer.closing = true;
    }
    peer.out += bytes;
  }

  // Three volumes of one archive.
  Value pack(const std::string& version) const {
    const std::string bytes = archiveWith("res/" + version + ".txt", textOf(version));
    const size_t part = bytes.size() / 3 + 1;
    for (size_t i = 0; i < 3; ++i) {
      writeFile(downloads + version + ".00" + std::to_string(i + 1), bytes.substr(i * part, part));
    }
    return {{"version", version},
            {"size", bytes.size()},
            {"md5", md5(bytes)},
            {"volume", 3},
            {"resource", version}};
  }
  static std::string textOf(const std::string& version) {
    return std::string(100'000, version.back());
  }

  bool wantsRestart() const { return device.wish() == DesktopHost::Wish::Restart; }
  bool play(const std::function<bool()>& happened) {
    return playUntil(
        happened,
        [this] {
          server.answer();
          sockets.step(0.0005);
        },
        1.0 / 60);
  }
  void expectUpdated() const {
    EXPECT_EQ(version(), "1.0.2");
    for (const char* version : {"1.0.1", "1.0.2"}) {
      const std::string found =
          files().read(folder + "res/" + version + ".txt").value_or("nothing");
      EXPECT_TRUE(found == textOf(version)) << version << " has " << found.size() << " bytes";
      EXPECT_FALSE(files().exists(folder + version + ".zip"));
    }
  }

  const std::string folder = versionUpdatePath();
  const std::string downloads = host().writableFolder() + "server/";
  const DesktopHost& device = static_cast<DesktopHost&>(host());
  server::Sockets sockets;
  std::optional<server::Game> web;
  int cuts = 0;
};

TEST_F(PackWireTest, AConnectionMayBreakInTheMiddleOfAVolume) {
  cuts = 4;
  begin();
  ASSERT_TRUE(play([&] { return wantsRestart(); }));
  EXPECT_EQ(cuts, 0);
  expectUpdated();
}

TEST_F(PackWireTest, TheGameMayBeKilledAtAnyMoment) {
  mayStumble = true;
  using std::chrono::steady_clock, std::chrono::microseconds;
  int kills = 0;
  for (int64_t time = 1000; !wantsRestart() && time < 5'000'000; time += time / 3, ++kills) {
    begin();
    const auto end = steady_clock::now() + microseconds(time);
    play([&] { return wantsRestart() || steady_clock::now() > end; });
  }
  EXPECT_GT(kills, 3);
  expectUpdated();
}

TEST_F(PackWireTest, AFullDiskLosesNothing) {
  // A limit on the size of files stands for it.
  std::signal(SIGXFSZ, SIG_IGN);
  rlimit usual;
  getrlimit(RLIMIT_FSIZE, &usual);
  const rlimit small{50'000, usual.rlim_max};
  setrlimit(RLIMIT_FSIZE, &small);
  begin();
  EXPECT_TRUE(play([] { return alertText() == "The download was cut off. (1, 23)"; }));
  setrlimit(RLIMIT_FSIZE, &usual);
  press("yes");
  ASSERT_TRUE(play([&] { return wantsRestart(); }));
  expectUpdated();
}

}  // namespace
}  // namespace vyn
