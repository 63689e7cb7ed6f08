#pragma once

#include "base/models/model.h"
#include "base/windows/base_scene.h"
#include "engine/core/fence.h"
#include "engine/files/files.h"
#include "engine/files/paths.h"
#include "engine/scene/input.h"
#include "game/start/game.h"
#include "names/mid.h"
#include "server/world.h"
#include "tests/fakes/fake_host.h"
#include "tests/fakes/folder.h"
#include "tests/fakes/frames.h"
#include "tests/fixtures/game_test.h"

namespace vyn {

// Begins where the program does, with the answers of the game's own server.
class StartTest : public GameTest {
 protected:
  static constexpr int centreQuery = 20480, versionCheck = 2;

  StartTest() {
    for (int mid : {centreQuery, versionCheck, int{mid::LOAD_REGIONS}, int{mid::RETRIEVE_TOKEN}}) {
      server.on(mid, [this, mid](const Value& params) { return world.ask(mid, params); });
    }
  }

  // The game itself records errors once it runs, so they are counted here.
  ~StartTest() override {
    if (!mayStumble) {
      EXPECT_EQ(errorCount() - errorsBefore_, expectedErrors);
    }
    errors.clear();
  }
  int expectedErrors = 0;
  bool mayStumble = false;  // what was under way in one life is in the way of the next

  // Starts the game, also when it has been started before.
  static void begin() {
    director().replaceScene(make<BaseScene>());
    director().advance(0);
    ModelManager::get().reset();
    startRun();
  }

  // The same device as another phone or computer, before anything has begun.
  RecordingHost& useHost(int platform) {
    auto made = std::make_unique<RecordingHost>(freshTestFolder(), platform);
    RecordingHost& device = *made;
    setHost(std::move(made));
    return device;
  }

  // Plays on until something has happened.
  bool reach(const std::function<bool()>& happened) {
    return playUntil(
        happened, [this] { server.answer(); }, 1.0 / 60);
  }
  bool reachScene(const std::string& name) {
    return reach([&] { return director().runningSceneName() == name; });
  }
  bool reachLogin() {
    return reach([] { return WindowManager::get().isWindowOpen("login"); }) &&
           reach([] { return !WindowManager::get().isMoving(); });
  }

  // The alert of the start, which is no window.
  static Ref<Node> alert(std::string_view node) {
    Ref<Node> startup = director().runningScene()->find("startup");
    return startup ? startup->find("startup_alert")->find(node) : nullptr;
  }
  static std::string alertText() {
    Ref<Node> text = alert("text");
    return text && text->isShown() ? text.as<Label>()->text() : "";
  }
  void press(std::string_view button) {
    passTime(0.4);
    touch(*alert(button));
    passTime(0.4);
  }
  static void touch(const Node& node) {
    input().touchBegan(1, node.worldBounds().middle());
    input().touchEnded(1, node.worldBounds().middle());
  }

  server::World world;

 private:
  const int errorsBefore_ = errorCount();
};

}  // namespace vyn
