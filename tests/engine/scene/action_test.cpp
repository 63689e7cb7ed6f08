#include "engine/scene/action.h"

#include <gtest/gtest.h>

#include "engine/core/fence.h"
#include "engine/core/singleton.h"
#include "engine/scene/director.h"
#include "engine/scene/sprite.h"

namespace engine {
namespace {

class ActionTest : public testing::Test {
 protected:
  void SetUp() override {
    scene = make<Scene>();
    director().replaceScene(scene);
    director().advance(0);
    node = &scene->add(make<Node>());
  }
  void TearDown() override {
    node = nullptr;
    scene = nullptr;
    endRun();
  }
  void advance(double seconds) { director().advance(seconds); }
  // Adds a letter to the log when its turn comes.
  Action note(char letter) {
    return call([this, letter] { log += letter; });
  }

  Ref<Scene> scene;
  Ref<Node> node;
  std::string log;
};

TEST_F(ActionTest, EasingsStartEndAndBendAsTheirNamesSay) {
  struct Case {
    Ease ease;
    float quarter, half, threeQuarters;
  };
  for (auto [ease, quarter, half, threeQuarters] : std::initializer_list<Case>{
           {Ease::Linear, 0.25f, 0.5f, 0.75f},
           {Ease::SineIn, 0.0761f, 0.2929f, 0.6173f},
           {Ease::SineOut, 0.3827f, 0.7071f, 0.9239f},
           {Ease::SineInOut, 0.1464f, 0.5f, 0.8536f},
           {Ease::QuadIn, 0.0625f, 0.25f, 0.5625f},
           {Ease::CubicOut, 0.5781f, 0.875f, 0.9844f},
           {Ease::ExpoIn, 0.0055f, 0.0313f, 0.1768f},
           {Ease::BackIn, -0.0641f, -0.0877f, 0.1826f},
           {Ease::BackOut, 0.8174f, 1.0877f, 1.0641f},
           {Ease::ElasticOut, 0.9116f, 1.0156f, 1.0055f},
           {Ease::BounceOut, 0.4727f, 0.7656f, 0.9727f},
           {Ease::BounceInOut, 0.1172f, 0.5f, 0.8828f},
       }) {
    SCOPED_TRACE(static_cast<int>(ease));
    EXPECT_NEAR(eased(ease, 0), 0, 1e-6);
    EXPECT_NEAR(eased(ease, 0.25f), quarter, 1e-3);
    EXPECT_NEAR(eased(ease, 0.5f), half, 1e-3);
    EXPECT_NEAR(eased(ease, 0.75f), threeQuarters, 1e-3);
    EXPECT_NEAR(eased(ease, 1), 1, 1e-6);
  }
}

TEST_F(ActionTest, ALongFrameLosesNoTimeBetweenSteps) {
  node->run(sequence(moveBy(0.1, {10, 0}), note('a'), delay(0.2), note('b'),
                     repeat(3, moveBy(0.1, {0, 5})), together(delay(0.1), delay(0.3)),
                     moveTo(1, {110, 15})));
  advance(0.05);
  EXPECT_EQ(node->position(), (Point{5, 0}));
  advance(0.3);  // past both letters and half way through the first hop
  EXPECT_EQ(log, "ab");
  EXPECT_NEAR(node->position().y, 2.5, 1e-4);
  advance(1.05);  // 0.25 for the hops, 0.3 for the pause, and half of the last way
  EXPECT_NEAR(node->position().x, 60, 1e-3);
  EXPECT_TRUE(node->isActing());
  advance(9);
  EXPECT_EQ(node->position(), (Point{110, 15}));
  EXPECT_FALSE(node->isActing());
}

TEST_F(ActionTest, WhatRunsForEverKeepsItsBeat) {
  int beats = 0;
  node->run(forever(sequence(delay(0.1), call([&] { ++beats; }))));
  advance(1.05);
  EXPECT_EQ(beats, 10);
  advance(0.05);
  EXPECT_EQ(beats, 11);
  node->stopActions();
  // Without any length it runs once a frame.
  node->run(forever(note('x')));
  advance(1);
  advance(1);
  EXPECT_EQ(log, "xx");
}

TEST_F(ActionTest, RelativeMovesAddUpAndTheLaterAbsoluteOneCounts) {
  node->run(moveBy(1, {100, 0}));
  node->run(shake(0.7, 1));
  node->run(moveBy(2, {0, 50}));
  for (int i = 0; i < 30; ++i) advance(0.1);
  EXPECT_NEAR(node->position().x, 100, 1e-3);
  EXPECT_NEAR(node->position().y, 50, 1e-3);

  node->run(moveTo(2, {-500, 0}));
  advance(0.5);
  node->run(moveTo(1, {200, 0}));
  node->run(moveBy(1, {0, 7}));
  for (int i = 0; i < 30; ++i) advance(0.1);
  EXPECT_NEAR(node->position().x, 200, 1e-3);
  EXPECT_NEAR(node->position().y, 7, 1e-3);
}

TEST_F(ActionTest, ChangesReachTheirEnd) {
  struct Case {
    const char* what;
    Action action;
    std::function<float(Node&)> read;
    float middle, end;
  };
  auto x = [](Node& n) { return n.position().x; };
  auto y = [](Node& n) { return n.position().y; };
  for (const Case& c : std::vector<Case>{
           {"bezier", bezierTo(1, {0, 100}, {100, 100}, {100, 0}), y, 75, 0},
           {"spline", splineTo(1, {{0, 0}, {50, 80}, {100, 0}}), y, 80, 0},
           {"straight spline", splineBy(1, {{0, 0}, {50, 80}, {100, 0}}, 1), x, 50, 100},
           {"scale", scaleTo(1, 3), [](Node& n) { return n.scaleY(); }, 2, 3},
           {"scale by", scaleBy(1, 3), [](Node& n) { return n.scaleX(); }, 2, 3},
           {"rotate", rotateBy(1, 90), [](Node& n) { return n.rotation(); }, 45, 90},
           {"skew", skewTo(1, {20, 0}), [](Node& n) { return n.skew().x; }, 10, 20},
           {"flip", flip(1, 0, 180), [](Node& n) { return n.scaleX(); }, 0, -1},
           {"fade", fadeOut(1), [](Node& n) { return float(n.opacity()); }, 128, 0},
           {"tint", tintTo(1, {55, 255, 255}), [](Node& n) { return float(n.color().r); }, 155, 55},
           {"tint by", tintBy(1, 0, -300, 9), [](Node& n) { return float(n.color().g); }, 105, 0},
           {"eased", ease(Ease::QuadIn, moveTo(1, {100, 0})), x, 25, 100},
           {"faster", speed(2, sequence(delay(0.5), moveTo(1, {100, 0}))), x, 50, 100},
       }) {
    SCOPED_TRACE(c.what);
    Node& fresh = scene->add(make<Node>());
    fresh.run(c.action);
    advance(0.5);
    EXPECT_NEAR(c.read(fresh), c.middle, 0.51);
    advance(0.5);
    EXPECT_NEAR(c.read(fresh), c.end, 1e-4);
  }
}

TEST_F(ActionTest, ACardTurnsOverInTwoHalves) {
  node->setScale(0.5f);
  node->run(sequence(flip(0.1, 0, 90), note('t'), flip(0.1, 90, 0)));
  advance(0.1);
  EXPECT_NEAR(node->scaleX(), 0, 1e-6);
  advance(0.1);
  EXPECT_NEAR(node->scaleX(), 0.5, 1e-6);
}

TEST_F(ActionTest, FramesAreShownOneAfterTheOther) {
  FrameAnimation walk{{}, 0.1};
  for (int width : {10, 20, 30}) {
    walk.frames.push_back(Frame::whole(make<Texture>(width, 1, std::vector<uint8_t>(width * 4))));
  }
  Sprite& sprite = scene->add(make<Sprite>());
  sprite.run(animate(walk));
  for (float width : {10.f, 20.f, 30.f, 30.f}) {
    advance(0.05);
    EXPECT_EQ(sprite.contentSize().width, width);
    advance(0.05);
  }
}

TEST_F(ActionTest, ManyNodesShareOneEnd) {
  Ref<Node> gone = &scene->add(make<Node>());
  Node& other = scene->add(make<Node>());
  node->run(
      sequence(together(moveTo(0.5, {1, 0}), on(&other, moveTo(1, {2, 0})), on(gone, delay(60))),
               note('.')));
  advance(0.9);
  EXPECT_EQ(log, "");
  gone->removeFromParent();
  advance(0.1);
  EXPECT_EQ(log, ".");
  EXPECT_EQ(other.position(), (Point{2, 0}));
}

TEST_F(ActionTest, StopsWaitsAndEndsWithItsNode) {
  node->run(forever(sequence(delay(1), note('a'))), 7);
  node->run(forever(sequence(delay(1), note('b'))));
  advance(1);
  node->stopActions(7);
  advance(1);
  EXPECT_EQ(log, "abb");
  node->pause();
  advance(5);
  node->resume();
  node->removeFromParent(false);  // it only waits
  advance(5);
  scene->addChild(node);
  advance(1);
  EXPECT_EQ(log, "abbb");
  node->removeFromParent();
  scene->addChild(node);
  advance(5);
  EXPECT_EQ(log, "abbb");
}

TEST_F(ActionTest, CallbacksMayStopMoveOrRemoveTheirNode) {
  node->run(sequence(note('a'), call([this] { node->stopActions(); }), note('!')));
  node->run(sequence(note('b'), removeSelf(), note('!')));
  advance(1);
  EXPECT_EQ(log, "a");
  EXPECT_TRUE(node->parent());

  node->run(sequence(call([this] {
                       node->removeFromParent();
                       scene->addChild(node);
                       node->run(note('c'));
                     }),
                     note('!')));
  advance(1);
  advance(1);
  EXPECT_EQ(log, "ac");
  node->run(sequence(removeSelf(), note('!')));
  advance(1);
  EXPECT_EQ(log, "ac");
  EXPECT_FALSE(node->parent());
}

TEST_F(ActionTest, AnErrorInACallbackLeavesTheSequenceRunning) {
  int before = errorCount();
  testing::internal::CaptureStderr();
  node->run(sequence(call([] { Ref<Node>()->name(); }), note('a')));
  advance(1);
  testing::internal::GetCapturedStderr();
  EXPECT_EQ(errorCount(), before + 1);
  EXPECT_EQ(log, "a");
}

}  // namespace
}  // namespace engine
