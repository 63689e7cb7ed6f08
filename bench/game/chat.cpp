#include <malloc.h>

#include <chrono>
#include <filesystem>

#include "base/storage/database.h"
#include "base/windows/base_scene.h"
#include "base/windows/setup.h"
#include "bench/frame.h"
#include "engine/core/singleton.h"
#include "engine/files/files.h"
#include "engine/files/paths.h"
#include "game/social/chat/writing/filter_word_manager.h"
#include "game/ui/window.h"
#include "names/event.h"

// A busy room costs no frame and no memory: only lines that come into view get a cell, and only
// those that stay are written to the history.
namespace vyn {
namespace {

// The chat window on a channel whose history goes to a real file.
class OpenChat {
 public:
  OpenChat() {
    files().setSearchFolders({contentFolder(), picturesFolder()});
    makeFolder(folder_);
    db::setFolder(folder_);
    db::init();
    setUpWindows();
    director().replaceScene(make<BaseScene>());
    director().advance(0);
    selfPlayer().playerName = "Ann";
    openWindow("chat");
    for (int i = 0; i < 60; ++i) frame();
  }
  ~OpenChat() {
    endRun();
    std::filesystem::remove_all(folder_);
  }

  void hear(int count) {
    for (int i = 0; i < count; ++i, ++heard_) {
      const Value push{{"player_id", 330'000 + heard_},
                       {"player_name", format("Player %d", heard_)},
                       {"lev", 1 + heard_ % 99},
                       {"avatar_id", 10001001 + heard_ % 12},
                       {"np_info", R"({"bubble_info": "10002"})"},
                       {"message", format("Has anybody got three stars on stage %d yet?", heard_)}};
      dispatchEvent(event::SERVICE_CHAT_ROOM_MESSAGE, {{"params", push}});
    }
  }
  void talk(int count) {
    for (int i = 0; i < count; ++i) {
      hear(1);
      frame();
    }
  }

  PlayedFrame frame;

 private:
  const std::string folder_ = std::filesystem::temp_directory_path() / "chat_bench/";
  int heard_ = 0;
};

double longestFrameOfBurst() {
  using Watch = std::chrono::steady_clock;
  OpenChat chat;
  chat.talk(50);
  double best = unlimited;
  for (int round = 0; round < 10; ++round) {
    double longest = 0;
    for (int i = 0; i < 10; ++i) {
      const Watch::time_point begin = Watch::now();
      if (i == 0) chat.hear(200);
      chat.frame();
      longest = std::max(longest, std::chrono::duration<double>(Watch::now() - begin).count());
    }
    best = std::min(best, longest);
  }
  return relativeToVertexWork(best);
}

double memoryOfLongTalk() {
  OpenChat chat;
  chat.talk(100);
  const double early = mallinfo2().uordblks;
  chat.talk(9900);
  // The lowest reading counts: the database needs more memory while it shortens its log.
  size_t late = SIZE_MAX;
  for (int i = 0; i < 20; ++i) {
    late = std::min(late, mallinfo2().uordblks);
    chat.talk(50);
  }
  return late / early;
}

double timeOfManyBannedWords() {
  const auto filterOf = [](int count) {
    std::deque<std::string> words;
    for (int i = 0; i < count; ++i) words.push_back(format("%c%xq", 'a' + i % 26, i * 7919));
    return make<FilterWordManager>(words);
  };
  std::string text;
  for (int i = 0; i < 50; ++i) text += "has anybody got three stars on that stage yet? ";
  const Ref<FilterWordManager> many = filterOf(10'000), few = filterOf(26);
  return slowdown([&] { keep(many->warningStrGsub(text)); },
                  [&] { keep(few->warningStrGsub(text)); });
}

Bench chatBurst("the longest frame when 200 chat messages come at once", 350, longestFrameOfBurst);
Bench chatMemory("memory after 10,000 chat messages against 100", 1.05, memoryOfLongTalk);
Bench bannedWords("filtering with 10,000 banned words against 26", 2, timeOfManyBannedWords);

}  // namespace
}  // namespace vyn
