#include "engine/scene/touch.h"

#include "tests/engine/touch_fixture.h"

namespace engine {
namespace {

class TouchTest : public TouchFixture {
 protected:
  // Writes down what the node receives: "a+" began, "a>" moved, "a-" ended, "ax" cancelled.
  void record(Node& node, char name) {
    node.touch().listen([this, name](Touch& touch) {
      log += name;
      log += "+>-x"[static_cast<int>(touch.phase)];
    });
  }
  std::string taken() { return std::exchange(log, ""); }

  std::string log;
};

TEST_F(TouchTest, GoesFromFrontToBackUntilSomebodySwallowsIt) {
  Node& back = box(*scene, {0, 0, 100, 100});
  Node& middle = box(*scene, {0, 0, 100, 100}, 1);
  Node& front = box(middle, {0, 0, 50, 50});
  Node& under = box(middle, {0, 0, 100, 100}, -1);
  record(back, 'b');
  record(middle, 'm');
  record(front, 'f');
  record(under, 'u');
  front.touch().setSwallow(false);
  middle.touch().setSwallow(false);
  tap({10, 10});
  EXPECT_EQ(taken(), "f+m+u+f-m-u-");
  tap({70, 70});
  EXPECT_EQ(taken(), "m+u+m-u-");
  under.setVisible(false);
  front.touch().setEnabled(false);
  tap({10, 10});
  EXPECT_EQ(taken(), "m+b+m-b-");
  back.setGlobalZ(1);
  tap({10, 10});
  EXPECT_EQ(taken(), "b+b-");
}

TEST_F(TouchTest, AListenerThatPassesIsDoneAndSwallowsNothing) {
  Node& back = box(*scene, {0, 0, 100, 100});
  Node& front = box(*scene, {0, 0, 100, 100});
  record(back, 'b');
  front.touch().listen([this](Touch& touch) {
    log += 'f';
    if (touch.point.x < 50) touch.pass();
  });
  tap({10, 10});
  EXPECT_EQ(taken(), "fb+b-");
  tap({60, 10});
  EXPECT_EQ(taken(), "ff");
}

TEST_F(TouchTest, ABlockingNodeNeedsNoListener) {
  record(box(*scene, {0, 0, 100, 100}), 'b');
  Node& window = box(*scene, {0, 0, 50, 50});
  window.touch().setSwallow(true);
  tap({10, 10});
  EXPECT_EQ(taken(), "");
  window.touch().setSwallow(false);
  tap({10, 10});
  EXPECT_EQ(taken(), "b+b-");
}

// A dimming layer lies behind a window's content, and still comes before the window itself.
TEST_F(TouchTest, ALayerWaitsForTheControlsOfItsContent) {
  Node& window = box(*scene, {20, 20, 60, 60});
  window.touch().setSwallow(true);
  Node& content = box(window, {0, 0, 60, 60});
  Node& button = box(content, {0, 0, 10, 10});
  Node& layer = box(window, {-20, -20, 100, 100}, -1);
  record(button, 'b');
  record(layer, 'l');
  layer.touch().setTurnAfter(content);
  tap({25, 25});
  EXPECT_EQ(taken(), "b+b-");
  tap({50, 50});
  EXPECT_EQ(taken(), "l+l-");
  tap({5, 5});
  EXPECT_EQ(taken(), "l+l-");
}

TEST_F(TouchTest, AFilterDecidesBeforeItsWholeWindow) {
  record(box(*scene, {0, 0, 100, 100}), 'b');
  Node& guide = box(*scene, {0, 0, 100, 100});
  record(guide, 'g');
  record(box(guide, {0, 0, 100, 100}), 'h');
  guide.touch().setFilter([](Point point) { return !Rect{40, 40, 20, 20}.contains(point); });
  tap({50, 50});
  EXPECT_EQ(taken(), "b+b-");
  tap({10, 10});
  EXPECT_EQ(taken(), "h+h-");
}

TEST_F(TouchTest, IsCancelledForANodeThatGoes) {
  using Change = void (*)(Node&);
  const std::pair<const char*, Change> changes[] = {
      {"removed", [](Node& node) { node.removeFromParent(); }},
      {"its parent removed", [](Node& node) { node.parent()->removeFromParent(); }},
      {"hidden", [](Node& node) { node.setVisible(false); }},
      {"its parent hidden", [](Node& node) { node.parent()->setVisible(false); }},
      {"disabled", [](Node& node) { node.touch().setEnabled(false); }},
      {"scene left", [](Node&) { director().replaceScene(make<Scene>()); }},
  };
  for (const auto& [what, change] : changes) {
    SCOPED_TRACE(what);
    SetUp();
    Ref<Node> node = box(box(*scene, {0, 0, 100, 100}), {0, 0, 100, 100});
    int taps = 0;
    onTap(*node, [&] { ++taps; }, {.release = [this] { log += "released"; }});
    input().touchBegan(1, {10, 10});
    EXPECT_FLOAT_EQ(node->scaleX(), 0.9f);
    change(*node);
    director().advance(0.01);
    EXPECT_EQ(taken(), "released");
    EXPECT_EQ(node->scaleX(), 1);
    input().touchEnded(1, {10, 10});
    EXPECT_EQ(taps, 0);
    pass(0.5);
  }
}

TEST_F(TouchTest, ATapMayRemoveAnotherNodeThatFollowsIt) {
  Node& window = box(*scene, {0, 0, 100, 100});
  record(window, 'w');
  Node& close = box(window, {0, 0, 100, 100});
  onTap(close, [&] { window.removeFromParent(); }, {.swallow = false});
  tap({10, 10});
  EXPECT_EQ(taken(), "w+wx");
  EXPECT_TRUE(scene->children().empty());
}

TEST_F(TouchTest, FingersAreKeptApart) {
  Node& a = box(*scene, {0, 0, 50, 50});
  Node& b = box(*scene, {50, 0, 50, 50});
  record(a, 'a');
  record(b, 'b');
  input().touchBegan(1, {10, 10});
  input().touchBegan(2, {60, 10});
  input().touchBegan(3, {20, 20});  // a second finger on the same node goes nowhere
  input().touchMoved(3, {30, 20});
  input().touchMoved(2, {61, 10});
  input().touchEnded(1, {10, 10});
  input().touchCancelled(2);
  EXPECT_EQ(taken(), "a+b+b>a-bx");
}

TEST_F(TouchTest, TakingATouchOverCancelsItForTheOthers) {
  Node& list = box(*scene, {0, 0, 100, 100});
  list.touch().setFollowsChildren(true);
  list.touch().listen([this](Touch& touch) {
    if (touch.reach.y >= 20) touch.takeOver();
    log += touch.phase == Touch::Phase::Ended ? "list-" : "";
  });
  record(box(list, {0, 0, 100, 100}), 'c');
  input().touchBegan(1, {50, 50});
  input().touchMoved(1, {50, 60});
  input().touchMoved(1, {50, 70});
  input().touchMoved(1, {50, 75});
  input().touchEnded(1, {50, 75});
  EXPECT_EQ(taken(), "c+c>c>cxlist-");
}

TEST_F(TouchTest, ATapEndsWhereItsOptionsSay) {
  struct Case {
    const char* what;
    TapOptions options;
    std::vector<Point> way;  // from 50,50
    bool isTap;
  };
  const Case cases[] = {
      {"slides off", {}, {{150, 50}}, false},
      {"slides off and back", {}, {{150, 50}, {50, 50}}, true},
      {"ends on the edge", {}, {{100, 100}}, true},
      {"may end outside", {.mustEndInside = false}, {{150, 50}}, true},
      {"moves 10", {.limit = {10, 10}}, {{50, 60}}, true},
      {"moves 11", {.limit = {10, 10}}, {{50, 61}}, false},
      {"moves 11 and back", {.limit = {10, 10}}, {{50, 61}, {50, 50}}, false},
      {"back, judged at the end",
       {.limit = {10, 10}, .limitAtEnd = true},
       {{50, 61}, {50, 50}},
       true},
      {"away, judged at the end", {.limit = {10, 10}, .limitAtEnd = true}, {{50, 61}}, false},
      {"sideways where only y counts", {.limit = {unlimited, 10}}, {{90, 50}}, true},
  };
  Node& node = box(*scene, {0, 0, 100, 100});
  node.setAnchor(0.5f, 0.5f);
  node.setPosition(50, 50);
  for (const Case& one : cases) {
    SCOPED_TRACE(one.what);
    int taps = 0;
    onTap(
        node, [&] { ++taps; }, one.options);
    input().touchBegan(1, {50, 50});
    for (Point point : one.way) input().touchMoved(1, point);
    input().touchEnded(1, one.way.back());
    EXPECT_EQ(taps, one.isTap);
    EXPECT_EQ(node.scaleX(), 1);
  }
}

TEST_F(TouchTest, ReplacingTheActionDuringAPressActsOnceAndKeepsTheScale) {
  Node& node = box(*scene, {0, 0, 100, 100});
  node.setScale(0.5f);
  onTap(node, [this] { log += "old"; });
  input().touchBegan(1, {10, 10});
  onTap(node, [this, &node] {
    onTap(node, {});
    log += "new";
  });
  input().touchEnded(1, {10, 10});
  EXPECT_EQ(taken(), "new");
  EXPECT_EQ(node.scaleX(), 0.5f);
}

TEST_F(TouchTest, PlaysTheSoundOfATap) {
  setTapSound([this](const std::string& sound) { log += sound; });
  Node& node = box(*scene, {0, 0, 100, 100});
  onTap(node, {}, {.sound = "click"});
  tap({10, 10});
  EXPECT_EQ(taken(), "click");
}

TEST_F(TouchTest, AHeldButtonRepeatsInWholeTicks) {
  Node& node = box(*scene, {0, 0, 100, 100});
  int steps = 0;
  onHold(node, [&] { ++steps; });
  const std::pair<double, int> cases[] = {{0.55, 1},  {0.61, 1},  {1.01, 5},
                                          {3.91, 34}, {4.01, 34}, {4.08, 36}};
  for (auto [seconds, expected] : cases) {
    SCOPED_TRACE(seconds);
    steps = 0;
    input().touchBegan(1, {10, 10});
    for (int i = 0; i < std::lround(seconds * 100); ++i) director().advance(0.01);
    input().touchEnded(1, {10, 10});
    EXPECT_EQ(steps, expected);
    director().advance(1);
    EXPECT_EQ(steps, expected);
  }
  input().touchBegan(1, {10, 10});
  node.removeFromParent();
  director().advance(5);
  EXPECT_EQ(steps, 36);
}

// Wherever a long frame falls, it is no long press.
TEST_F(TouchTest, AShortTapIsOneStepWhateverTheFrames) {
  Node& node = box(*scene, {0, 0, 100, 100});
  int steps = 0;
  onHold(node, [&] { ++steps; }, {.tick = 0.01, .firstStep = 11});
  for (double hitch = 0; hitch < 0.3; hitch += 0.01) {
    SCOPED_TRACE(hitch);
    steps = 0;
    bool isOver = false;
    play({{0.15, {10, 10}}, {0.23, {10, 10}}},
         [&](double now) { return now < hitch || std::exchange(isOver, true) ? 0.01 : 0.25; });
    EXPECT_EQ(steps, 1);
  }
}

TEST_F(TouchTest, ALongPressActsOnceWhileTheFingerIsStill) {
  Node& node = box(*scene, {0, 0, 100, 100});
  onLongPress(
      node, [this] { log += "long"; }, [this] { log += "tap"; });
  struct Case {
    double seconds;
    Point slide;
    const char* expected;
  };
  const Case cases[] = {{0.1, {}, "tap"},
                        {0.9, {}, "long"},
                        {0.9, {10, -10}, "long"},
                        {0.9, {0, 10.5f}, "tap"},
                        {0.9, {0, 90}, ""}};
  for (const Case& one : cases) {
    SCOPED_TRACE(one.expected);
    input().touchBegan(1, {50, 50});
    input().touchMoved(1, Point{50, 50} + one.slide);
    director().advance(one.seconds);
    input().touchEnded(1, Point{50, 50} + one.slide);
    EXPECT_EQ(taken(), one.expected);
  }
}

}  // namespace
}  // namespace engine
