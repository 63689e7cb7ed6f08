#pragma once

#include <gtest/gtest.h>

#include "engine/core/singleton.h"
#include "engine/scene/director.h"
#include "engine/scene/input.h"

namespace engine {

// A running scene, and a player whose fingers are ours.
class TouchFixture : public testing::Test {
 protected:
  void SetUp() override {
    scene = make<Scene>();
    director().replaceScene(scene);
    director().advance(0);
  }
  void TearDown() override {
    scene = {};
    endRun();
  }

  static Node& box(Node& parent, Rect place, int z = 0) {
    Ref<Node> node = make<Node>();
    node->setPosition(place.x, place.y);
    node->setContentSize({place.width, place.height});
    parent.addChild(node, z);
    return *node;
  }
  static void tap(Point point) {
    input().touchBegan(1, point);
    input().touchEnded(1, point);
  }
  // Draws a finger across the screen, one step a frame, and rests before it leaves.
  static void drag(Point from, Point to, double rest = 0.2) {
    constexpr int steps = 10;
    input().touchBegan(1, from);
    for (int i = 1; i <= steps; ++i) {
      input().touchMoved(1, from + (to - from) * (static_cast<float>(i) / steps));
      director().advance(1.0 / 60);
    }
    if (rest > 0) director().advance(rest);
    input().touchEnded(1, to);
  }
  static void pass(double seconds) {
    for (int i = 0; i < std::lround(seconds * 60); ++i) director().advance(1.0 / 60);
  }

  Ref<Scene> scene;
};

}  // namespace engine
