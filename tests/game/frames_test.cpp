#include <fcntl.h>
#include <sys/stat.h>
#include <unistd.h>
#include <atomic>
#include <thread>

#include "base/pictures/online_image.h"
#include "base/requests/ask.h"
#include "base/requests/chat_room.h"
#include "engine/files/unzip.h"
#include "engine/graphics/picture_reader.h"
#include "engine/network/download.h"
#include "names/mid.h"
#include "server/sockets.h"
#include "tests/fakes/archive.h"
#include "tests/fakes/folder.h"
#include "tests/fixtures/game_test.h"

namespace vyn {
namespace {

// The world outside hangs: a server takes every question and never answers, and on the disk lies a
// file that lets nobody read or write it.
class FramesTest : public GameTest {
 protected:
  FramesTest() {
    const int port = silence.listen(0, [](server::Peer&) {});
    program().serverUrl = address = "http://127.0.0.1:" + std::to_string(port);
    setHttp(nullptr);  // the machine's own network
  }

  void makeHangingFile(const std::string& path) {
    ASSERT_EQ(mkfifo(path.c_str(), 0600), 0);
    hangingFiles.push_back(path);
  }
  void release(const std::string& path) {
    const int file = ::open(path.c_str(), O_RDWR | O_NONBLOCK);
    ::unlink(path.c_str());
    ::close(file);
  }

  // Begins all that and plays a second. Answers whether this came to its end while all still hung.
  bool playWhile(const std::function<void()>& begin) {
    std::atomic<bool> isOver = false;
    bool wasInTime = false;
    std::thread rescue([&] {
      for (int tenths = 0; !isOver && tenths < 600; ++tenths) {
        std::this_thread::sleep_for(std::chrono::milliseconds(100));
      }
      wasInTime = isOver;
      for (const std::string& path : hangingFiles) release(path);
    });
    begin();
    for (int i = 0; i < 60; ++i) director().advance(1.0 / 60);
    isOver = true;
    rescue.join();
    return wasInTime;
  }

  server::Sockets silence;
  std::string address, folder = freshTestFolder() + "disk/";
  std::vector<std::string> hangingFiles;
  Ref<Object> owner = make<Object>();
};

TEST_F(FramesTest, GoOnWhileServersAndTheDiskHang) {
  int ended = 0;
  ASSERT_TRUE(writeFile(folder + "pack.zip", archiveWith("map.txt", "the way")));
  makeHangingFile(folder + "map.txt.new");  // where the archive is unpacked
  makeHangingFile(folder + "map.png");
  const Ref<Texture> picture = make<Texture>(4, 4, PictureSource{folder + "map.png"});
  Ref<Node> online;

  const bool cameThrough = playWhile([&] {
    UnzipUtils::unzipFile(folder + "pack.zip", folder, *owner, {}, [&](int, int) { ++ended; });
    pictureReader().read(*picture, {folder + "map.png"});
    fileDownloader().download({address + "/pack.zip", folder + "other.zip"}, *owner, {},
                              [&](int, int, bool) { ++ended; });
    online = make<OnlineImageSprite>("images/question_mark.png", address + "/picture.png");
    Ask(*owner, mid::LOAD_HEROS).then({*owner, [&] { ++ended; }});
    worldRoom().enter(1);
    openWindow("new_rank_list");
  });
  EXPECT_TRUE(cameThrough) << "a frame was blocked";
  EXPECT_EQ(ended, 0) << "something ended that should still hang";
}

}  // namespace
}  // namespace vyn
