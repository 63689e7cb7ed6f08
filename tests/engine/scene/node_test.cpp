#include "engine/scene/node.h"

#include <gtest/gtest.h>
#include <numbers>

#include "engine/core/fence.h"
#include "engine/core/singleton.h"
#include "engine/scene/director.h"

namespace engine {
namespace {

class NodeTest : public testing::Test {
 protected:
  void TearDown() override { endRun(); }
};

TEST_F(NodeTest, ConvertsThroughTurnedAndScaledParents) {
  Ref<Node> parent = make<Node>();
  parent->setContentSize({100, 40});
  parent->setAnchor(0.5f, 0.5f);
  parent->setPosition(200, 100);
  parent->setScale(2);
  parent->setRotation(90);  // clockwise: what lay to the right now lies below
  Node& child = parent->add(make<Node>());
  child.setPosition(100, 20);
  Point world = child.toWorld({0, 0});
  EXPECT_NEAR(world.x, 200, 1e-3);
  EXPECT_NEAR(world.y, 0, 1e-3);
  EXPECT_NEAR(child.fromWorld(world).x, 0, 1e-3);
}

TEST_F(NodeTest, WhatIsTiedToANodeEndsWithIt) {
  Ref<Node> parent = make<Node>();
  int steps = 0, heard = 0;
  Channel channel;
  {
    Node& child = parent->add(make<Node>());
    child.every(1, [&] { ++steps; });
    channel.listen(1, child, [&](const Event&) { ++heard; });
  }
  scheduler().advance(2.5);
  channel.send({1, {}});
  EXPECT_EQ(steps, 2);
  Ref<Node> kept = parent->children().front();
  parent->removeAllChildren();
  scheduler().advance(5);
  channel.send({1, {}});
  EXPECT_EQ(steps, 2);
  EXPECT_EQ(heard, 1);
}

TEST_F(NodeTest, AnErrorEndsOneCallbackOnly) {
  Ref<Node> node = make<Node>();
  int before = errorCount(), steps = 0;
  node->every(1, [] { Ref<Node>()->name(); });
  node->every(1, [&] { ++steps; });
  testing::internal::CaptureStderr();
  scheduler().advance(1);
  EXPECT_NE(testing::internal::GetCapturedStderr().find("used an empty Ref<engine::Node>"),
            std::string::npos);
  EXPECT_EQ(errorCount(), before + 1);
  EXPECT_EQ(steps, 1);
}

class Recorder : public Scene {
 public:
  explicit Recorder(std::string* log, char mark) : log_(log), mark_(mark) {}
  void onEnter() override {
    Scene::onEnter();
    note("+");
  }
  void onExit() override {
    Scene::onExit();
    note("-");
  }
  void onCleanup() override {
    Scene::onCleanup();
    note("x");
  }

 private:
  void note(const char* what) { *log_ += what, *log_ += mark_; }
  std::string* log_;
  char mark_;
};

TEST_F(NodeTest, APushedOverSceneComesBack) {
  std::string log;
  director().replaceScene(make<Recorder>(&log, 'a'));
  director().advance(0);
  director().pushScene(make<Recorder>(&log, 'b'));
  director().advance(0);
  EXPECT_EQ(director().runningSceneName(), "Recorder");
  director().popScene();
  director().popScene();  // the last scene stays
  director().advance(0);
  EXPECT_EQ(log, "+a-a+b-bxb+a");
  endRun();  // the last scene leaves while its log is still there
}

TEST(NodeTurning, AgreesWithTheLibraryAtEveryAngle) {
  const Ref<Node> node = make<Node>();
  for (float degrees = -1000; degrees < 1000; degrees += 7.5f) {
    node->setRotation(degrees);
    const double radians = -degrees * std::numbers::pi / 180;
    EXPECT_NEAR(node->toParent().a, std::cos(radians), 1e-6) << degrees;
    EXPECT_NEAR(node->toParent().b, std::sin(radians), 1e-6) << degrees;
  }
}

}  // namespace
}  // namespace engine
