#include "base/windows/window_manager.h"

#include <gmock/gmock.h>

#include "base/windows/base_scene.h"
#include "engine/scene/input.h"
#include "names/event.h"
#include "names/mid.h"
#include "tests/base/windows/window_test.h"
#include "tests/fakes/missing_files.h"

namespace vyn {

using testing::ElementsAre;
using testing::IsEmpty;

std::vector<std::string> WindowTest::diary;

// Writes down everything that happens to it.
class DiaryWindow : public BaseWindow {
 public:
  static void write(const std::string& line) { WindowTest::diary.push_back(line); }
  void willOpen(const Value& params) override {
    write("willOpen " + name());
    if (params["width"]) setContentSize({static_cast<float>(params["width"].number()), 300});
    if (params["closes"]) close();
    if (params["fails"]) node("nowhere");
  }
  void didOpen(const Value&) override { write("didOpen " + name()); }
  void afterCompleteOpenWindow() override { write("afterComplete " + name()); }
  void willClose(const Value&) override { write("willClose " + name()); }
  void didClose(const Value& params) override {
    write("didClose " + name() + (params["close_all"] ? " with all" : ""));
  }
  void onAppear() override { write("appear " + name()); }
  void onHide() override { write("hide " + name()); }
};
WINDOW(DiaryWindow)

namespace {

class WindowManagerTest : public WindowTest {
 protected:
  void hearWindows() {
    for (auto [event, words] : {std::pair(event::WINDOW_DID_OPEN, "told open"),
                                std::pair(event::WINDOW_WILL_CLOSE, "told closing"),
                                std::pair(event::WINDOW_DID_CLOSE, "told closed")}) {
      listen(event, *owner, [words = std::string(words)](const Event& event) {
        diary.push_back(words + " " + event["windowName"].text());
      });
    }
  }
  static std::vector<std::string> history() {
    std::vector<std::string> names;
    for (const auto& entry : manager().getWindowHistory()) names.push_back(entry.name);
    return names;
  }
  static WindowManager& manager() { return WindowManager::get(); }

  Ref<Node> owner = make<Node>();
};

TEST_F(WindowManagerTest, AWindowComesAndGoesInOrder) {
  rows("open_animation\tclose_animation", {"a\t1|3\t2"});
  hearWindows();
  openWindow("a", {}, [](const Value& window) {
    DiaryWindow::write("callback with " + window.as<BaseWindow>()->name());
  });
  EXPECT_THAT(takeDiary(), ElementsAre("willOpen a"));
  passTime(0.2);
  EXPECT_THAT(takeDiary(),
              ElementsAre("didOpen a", "callback with a", "afterComplete a", "told open a"));

  closeWindow("a", {.closed = [] { DiaryWindow::write("callback"); }});
  EXPECT_THAT(takeDiary(), ElementsAre("willClose a", "told closing a"));
  passTime(0.2);
  EXPECT_THAT(takeDiary(), ElementsAre("didClose a", "callback", "told closed a"));
  EXPECT_FALSE(isOpen("a"));
}

TEST_F(WindowManagerTest, WithoutAnimationsAWindowStandsAtOnce) {
  rows("", {"a"});
  bool opened = false;
  openWindow("a", {}, [&] { opened = true; });
  EXPECT_TRUE(opened);
  EXPECT_THAT(history(), ElementsAre("a"));
}

TEST_F(WindowManagerTest, AnOpenWindowOnlyComesForward) {
  rows("", {"a", "b"});
  openWindow("a");
  openWindow("b");
  manager().hideAllWindows();
  takeDiary();
  hearWindows();
  Value given;
  Ref<BaseWindow> again =
      openWindow("a", {{"page", 2}}, [&](const Value& window) { given = window; });
  EXPECT_EQ(given.as<BaseWindow>(), again);
  EXPECT_TRUE(again->visible());
  EXPECT_THAT(takeDiary(), ElementsAre("afterComplete a"));
  EXPECT_THAT(history(), ElementsAre("b", "a"));
  EXPECT_EQ(manager().getWindowHistory().back().params["page"].integer(), 2);
}

TEST_F(WindowManagerTest, AWindowThatIsJustClosingGivesWayToANewOne) {
  rows("close_animation", {"a\t2"});
  Ref<BaseWindow> first = openWindow("a");
  closeWindow("a");
  Ref<BaseWindow> second = openWindow("a");
  EXPECT_NE(first, second);
  passTime(1);
  EXPECT_TRUE(isOpen("a"));
}

TEST_F(WindowManagerTest, ClosingTwiceClosesOnce) {
  rows("close_animation", {"a\t2"});
  openWindow("a");
  takeDiary();
  int told = 0;
  closeWindow("a", {.closed = [&] { ++told; }});
  closeWindow("a", {.closed = [&] { ++told; }});
  passTime(0.2);
  EXPECT_EQ(told, 2);
  EXPECT_THAT(takeDiary(), ElementsAre("willClose a", "didClose a"));

  openWindow("a");
  closeWindow("a");
  closeWindow("a", {.immediately = true});
  EXPECT_FALSE(isOpen("a"));
}

TEST_F(WindowManagerTest, AClosedWindowCanBeOpenedAgain) {
  rows("", {"a"});
  openWindow("a");
  closeWindow("a", {.closed = [] { openWindow("a", {{"page", 2}}); }});
  EXPECT_TRUE(manager().isWindowVisible("a"));
  EXPECT_THAT(history(), ElementsAre("a"));
}

TEST_F(WindowManagerTest, AWindowClosedAsItComesInNeverCallsBackAsOpened) {
  rows("open_animation", {"a\t1"});
  bool opened = false;
  openWindow("a", {}, [&] { opened = true; });
  closeWindow("a");
  passTime(1);
  EXPECT_FALSE(opened);
  EXPECT_THAT(takeDiary(), ElementsAre("willOpen a", "willClose a", "didClose a"));
  EXPECT_THAT(history(), IsEmpty());
}

TEST_F(WindowManagerTest, AWindowMayRefuseToOpen) {
  rows("open_animation\tclose_animation", {"a\t1\t2"});
  openWindow("a", {{"closes", true}});
  EXPECT_FALSE(isOpen("a"));
  openWindow("a", {{"fails", true}});
  EXPECT_FALSE(isOpen("a"));
  ASSERT_EQ(errors.size(), 1u);
  EXPECT_THAT(errors[0], testing::StartsWith("a: no node 'nowhere'"));
  errors.clear();
  passTime(1);
  EXPECT_FALSE(isOpen("a"));
}

TEST_F(WindowManagerTest, ANameWithoutARowOpensNothing) {
  rows("", {"a"});
  Value given = 1;
  EXPECT_FALSE(openWindow("elsewhere", {}, [&](const Value& window) { given = window; }));
  EXPECT_FALSE(given.as<BaseWindow>());
  EXPECT_FALSE(isOpen("elsewhere"));
}

TEST_F(WindowManagerTest, TheServersAnswerOpensAWindow) {
  rows("", {"a"});
  server.on(mid::ARENA_BUY_TICKET, {{"width", 500}});
  askThenOpen(*owner, mid::ARENA_BUY_TICKET, {}, "a");
  passTime(0.1);
  EXPECT_EQ(manager().getWindow("a")->contentSize().width, 500);

  closeWindow("a");
  server.on(mid::ARENA_BUY_TICKET, {{"error_code", 7}});
  askThenOpen(*owner, mid::ARENA_BUY_TICKET, {}, "a");
  passTime(0.1);
  EXPECT_FALSE(isOpen("a"));
}

TEST_F(WindowManagerTest, AWindowWaitsForItsFiles) {
  rows("", {"a"});
  MissingFiles files;
  files.add("windows/small.layout");

  int opened = 0;
  openWindow("a", {}, [&] { ++opened; });
  openWindow("a", {}, [&] { ++opened; });
  EXPECT_TRUE(isOpen("a"));
  EXPECT_THAT(takeDiary(), IsEmpty());
  EXPECT_TRUE(files.arriveAll());
  EXPECT_EQ(opened, 2);
  EXPECT_THAT(takeDiary(), ElementsAre("willOpen a", "didOpen a", "afterComplete a"));

  closeWindow("a");
  takeDiary();
  files.add("windows/small.layout");
  openWindow("a");
  closeWindow("a");
  EXPECT_TRUE(files.arriveAll());
  EXPECT_FALSE(isOpen("a"));
  EXPECT_THAT(takeDiary(), IsEmpty());
}

TEST_F(WindowManagerTest, AHiddenWindowAppearsOnceNobodyHidesIt) {
  rows("hide", {"below\t", "first\tbelow", "second\tbelow"});
  openWindow("below");
  openWindow("first");
  openWindow("second");
  EXPECT_FALSE(manager().isWindowVisible("below"));
  takeDiary();
  closeWindow("first");
  EXPECT_FALSE(manager().isWindowVisible("below"));
  closeWindow("second");
  EXPECT_TRUE(manager().isWindowVisible("below"));
  EXPECT_THAT(takeDiary(), ElementsAre("willClose first", "didClose first", "willClose second",
                                       "didClose second", "appear below"));
}

TEST_F(WindowManagerTest, AWindowShowsOthersAndClosesOthers) {
  rows("hide\tshow\texcept",
       {"bar\t\t\t", "hider\tbar\t\t", "shower\t\tbar\t", "closer\t\t\thider|shower"});
  openWindow("bar");
  openWindow("hider");
  openWindow("shower");
  EXPECT_TRUE(manager().isWindowVisible("bar"));
  closeWindow("shower");
  EXPECT_FALSE(manager().isWindowVisible("bar"));  // the hider is still there
  openWindow("closer");
  EXPECT_FALSE(isOpen("hider"));
  EXPECT_TRUE(manager().isWindowVisible("bar"));
}

TEST_F(WindowManagerTest, WindowsStandSideBySide) {
  rows("layout\tside_by_side", {"a\t4\tb", "b\t4\ta"});
  Ref<BaseWindow> a = openWindow("a", {{"width", 400}});
  EXPECT_EQ(a->position(), (Point{440, 210}));
  Ref<BaseWindow> b = openWindow("b", {{"width", 300}});
  EXPECT_EQ(a->position().x, 280);
  EXPECT_EQ(b->position().x, 700);
  closeWindow("a");
  EXPECT_EQ(b->position().x, 490);
}

TEST_F(WindowManagerTest, TheRowSaysWhereAWindowStands) {
  const std::vector<std::pair<int, Point>> places{{0, {0, 420}}, {1, {440, 420}}, {2, {880, 420}},
                                                  {3, {0, 210}}, {4, {440, 210}}, {5, {880, 210}},
                                                  {6, {0, 0}},   {7, {440, 0}},   {8, {880, 0}}};
  std::vector<std::string> table;
  for (const auto& [code, place] : places) {
    table.push_back("w" + std::to_string(code) + "\t" + std::to_string(code) + "\t5\t-7");
  }
  rows("layout\toff_x\toff_y", table);
  for (const auto& [code, place] : places) {
    EXPECT_EQ(openWindow("w" + std::to_string(code))->position(), (place + Point{5, -7})) << code;
  }
}

TEST_F(WindowManagerTest, AChildClosesFirstAndWithoutAnimation) {
  rows("dependency\tclose_animation", {"parent\t\t2", "child\tparent\t2"});
  openWindow("parent");
  openWindow("child");
  takeDiary();
  closeWindow("parent");
  EXPECT_THAT(takeDiary(), ElementsAre("willClose child", "didClose child", "willClose parent"));
}

TEST_F(WindowManagerTest, TheModalLayerKeepsTouchesFromAllBelow) {
  rows("type\tlayout", {"below\t0\t0", "modal\t2\t8"});
  openWindow("below");
  openWindow("modal");
  const Point close = node("below/close")->worldBounds().middle();
  auto tapThere = [&] {
    input().touchBegan(1, close);
    input().touchEnded(1, close);
  };
  tapThere();
  EXPECT_TRUE(isOpen("below"));
  closeWindow("modal");
  passTime(0.4);
  tapThere();
  EXPECT_FALSE(isOpen("below"));
}

TEST_F(WindowManagerTest, NoWindowOutlivesItsScene) {
  rows("type\tclose_animation", {"a\t0\t2", "b\t1\t2", "c\t3\t2", "late\t0\t"});
  openWindow("a");
  openWindow("b");
  openWindow("c");
  closeWindow("b", {.closed = [] { openWindow("late"); }});
  manager().retainHistory();
  takeDiary();
  director().replaceScene(make<BaseScene>());
  director().advance(0);
  EXPECT_THAT(manager().windows(), IsEmpty());
  EXPECT_THAT(takeDiary(), testing::IsSupersetOf({"didClose a with all", "didClose c with all"}));
  EXPECT_THAT(history(), IsEmpty());
  EXPECT_EQ(manager().getRetainedHistory().size(), 3u);
  openWindow("a");
  EXPECT_TRUE(node("a/close")->isShown());
  EXPECT_TRUE(node("a/close")->isRunning());
}

TEST_F(WindowManagerTest, ClosingAllForTheGuideLeavesTheFourBars) {
  rows("", {"main_scene_top", "main_scene_middle", "main_scene_left", "main_scene_bottom",
            "main_scene_touch", "a"});
  for (const char* name : {"main_scene_top", "main_scene_middle", "main_scene_left",
                           "main_scene_bottom", "main_scene_touch"}) {
    openWindow(name);
  }
  EXPECT_TRUE(manager().isInMainWindow());
  openWindow("a");
  EXPECT_FALSE(manager().isInMainWindow());
  manager().closeAllWindowsForGuide();
  EXPECT_THAT(history(), ElementsAre("main_scene_top", "main_scene_middle", "main_scene_left",
                                     "main_scene_bottom"));
}

TEST_F(WindowManagerTest, AClosedWindowLeavesNothingBehind) {
  rows("open_animation\tclose_animation\tis_add_theme\tcolor_mode", {"a\t1\t2\t1\t3"});
  auto openAndClose = [this] {
    Weak<BaseWindow> window = open("a", {{"keeps", [] {}}});
    window->addBlockLayer();
    window->every(1, [] {});
    closeWindow("a");
    passTime(0.5);
    return window.alive();
  };
  openAndClose();
  const size_t timers = scheduler().running();
  EXPECT_FALSE(openAndClose());
  EXPECT_EQ(scheduler().running(), timers);
}

TEST_F(WindowManagerTest, TellsWhatTheMainSceneMayShow) {
  rows("hide_bg_effect\thide_touch", {"calm\t0\t0", "full\t1\t1"});
  std::vector<std::pair<bool, bool>> shown(1);
  listen(event::BG_EFFECT_VISIBLE, *owner,
         [&](const Event& event) { shown.back().first = bool(event["show"]); });
  listen(event::TOUCH_VISIBLE, *owner,
         [&](const Event& event) { shown.back().second = bool(event["show"]); });
  openWindow("calm");
  EXPECT_EQ(shown.back(), std::pair(true, true));
  openWindow("full");
  EXPECT_EQ(shown.back(), std::pair(false, false));
  closeWindow("full");
  EXPECT_EQ(shown.back(), std::pair(true, true));
}

}  // namespace
}  // namespace vyn
