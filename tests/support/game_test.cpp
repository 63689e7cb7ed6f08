#include "tests/support/game_test.h"

#include "base/time/server_time.h"
#include "base/windows/base_scene.h"
#include "base/windows/setup.h"
#include "engine/core/fence.h"
#include "engine/core/singleton.h"
#include "engine/files/files.h"
#include "engine/files/paths.h"
#include "engine/scene/input.h"
#include "tests/helpers/fake_host.h"
#include "tests/helpers/folder.h"
#include "walks/finger.h"

namespace vyn {
namespace {

constexpr double frame = 1.0 / 60;

}  // namespace

GameTest::GameTest() {
  onMistake([this](const std::string& sentence, const std::string& trail) {
    mistakes.push_back(sentence + "\n" + trail);
  });
  setHost(std::make_unique<RecordingHost>(ownFolder()));
  FakeSocket::useThem();
  files().setSearchFolders({contentFolder(), picturesFolder()});
  director().setContentScale(2);
  serverTime().resetServerTime(clock().wall());
  setUpWindows();
  director().replaceScene(make<BaseScene>());
  director().advance(0);
}

GameTest::~GameTest() {
  endRun();
  onMistake({});
  for (const std::string& mistake : mistakes) ADD_FAILURE() << "mistake: " << mistake;
}

Ref<BaseWindow> GameTest::open(std::string_view window, Value params) {
  Ref<BaseWindow> opened = openWindow(window, std::move(params));
  settle();
  EXPECT_TRUE(isOpen(window)) << window << " didn't open";
  return opened;
}

void GameTest::tap(std::string_view place) {
  try {
    input().touchEnded(theFinger, press(place));
    settle();
  } catch (const Error& error) {
    ADD_FAILURE() << error.what();
  }
}

std::string GameTest::text(std::string_view place) {
  try {
    return textAt(place);
  } catch (const Error& error) {
    ADD_FAILURE() << error.what();
    return "";
  }
}

bool GameTest::isShown(std::string_view place) {
  const Ref<Node> found = node(place);
  return found && found->isShown();
}

Ref<Node> GameTest::node(std::string_view place) { return findPlace(place); }

bool GameTest::isOpen(std::string_view window) { return WindowManager::get().isWindowOpen(window); }

void GameTest::passTime(double seconds) {
  for (long frames = std::lround(seconds / frame); frames > 0; --frames) {
    server.answer();
    director().advance(frame);
  }
}

void GameTest::settle() {
  constexpr int atMost = 120;
  size_t sent;
  int frames = 0;
  do {
    sent = server.mids().size();
    passTime(frame);
  } while (++frames < atMost && (WindowManager::get().isMoving() || server.mids().size() != sent));
}

}  // namespace vyn
