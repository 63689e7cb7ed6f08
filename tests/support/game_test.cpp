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

namespace vyn {
namespace {

constexpr double frame = 1.0 / 60;
constexpr double noonOfAWednesday = 1704888000;  // 2024-01-10 12:00 UTC

// "arena/tickets/plus" for messages: from the window down.
std::string pathOf(const Node& node) {
  std::string path = node.name();
  if (dynamic_cast<const BaseWindow*>(&node) || !node.parent()) return path;
  std::string above = pathOf(*node.parent());
  if (path.empty()) return above;
  return above.empty() ? path : above + "/" + path;
}

const Node* touchedAmong(const Node& node) {
  if (node.touchArea() && node.touchArea()->isTouched()) return &node;
  for (const Ref<Node>& child : node.children()) {
    if (const Node* found = touchedAmong(*child)) return found;
  }
  return nullptr;
}

// A tap on a caption is meant for the button on which it stands.
const Node* touchedAround(const Node& node) {
  for (Ref<Node> above = node.parent(); above; above = above->parent()) {
    if (above->touchArea() && above->touchArea()->isTouched()) return above.get();
    if (above.as<BaseWindow>()) break;
  }
  return touchedAmong(node);
}

// Who got the touch instead: a node that listens, or the window in front that only blocks it.
std::string whoGot(Point point) {
  if (const Node* other = touchedAmong(*director().runningScene())) return pathOf(*other);
  const BaseWindow* front = nullptr;
  for (const Ref<BaseWindow>& window : WindowManager::get().windows()) {
    if (!window->isShown() || !window->touch().contains(point)) continue;
    const auto height = [](const BaseWindow& one) { return std::pair(one.windowType(), one.z()); };
    if (!front || height(*window) >= height(*front)) front = window.get();
  }
  return front ? "the window " + front->name() : "nothing";
}

const Label* labelAmong(const Node& node) {
  if (auto* label = dynamic_cast<const Label*>(&node)) return label;
  for (const Ref<Node>& child : node.children()) {
    if (const Label* found = labelAmong(*child)) return found;
  }
  return nullptr;
}

}  // namespace

GameTest::GameTest() {
  onMistake([this](const std::string& sentence, const std::string& trail) {
    mistakes.push_back(sentence + "\n" + trail);
  });
  setHost(std::make_unique<RecordingHost>(ownFolder()));
  FakeSocket::useThem();
  files().setSearchFolders({contentFolder(), picturesFolder()});
  director().setContentScale(2);
  clock().setWall(noonOfAWednesday);
  serverTime().resetServerTime(noonOfAWednesday);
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
  const Ref<Node> target = node(place);
  if (!target || !target->isShown()) {
    ADD_FAILURE() << place << (target ? " is hidden" : " isn't there");
    return;
  }
  const Point middle = target->worldBounds().middle();
  input().touchBegan(1, middle);
  if (!touchedAround(*target)) {
    ADD_FAILURE() << place << " can't be tapped; the touch went to " << whoGot(middle);
    input().touchCancelled(1);
    return;
  }
  input().touchEnded(1, middle);
  settle();
}

std::string GameTest::text(std::string_view place) {
  const Ref<Node> found = node(place);
  const Label* label = found ? labelAmong(*found) : nullptr;
  if (label) return label->text();
  ADD_FAILURE() << place << (found ? " has no text" : " isn't there");
  return "";
}

bool GameTest::isShown(std::string_view place) {
  const Ref<Node> found = node(place);
  return found && found->isShown();
}

Ref<Node> GameTest::node(std::string_view place) {
  auto in = [](const BaseWindow& window, std::string_view name) {
    Ref<Node> found = window.nodeByName(name);
    return found ? found : window.find(name);
  };
  const size_t slash = place.find('/');
  if (slash != place.npos) {
    Ref<BaseWindow> window = WindowManager::get().getWindow(place.substr(0, slash));
    return window ? in(*window, place.substr(slash + 1)) : Ref<Node>();
  }
  const auto& windows = WindowManager::get().windows();
  for (auto window = windows.rbegin(); window != windows.rend(); ++window) {
    if (Ref<Node> found = in(**window, place)) return found;
  }
  return {};
}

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
