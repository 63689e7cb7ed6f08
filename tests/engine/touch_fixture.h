#pragma once

#include <SDL.h>
#include <gtest/gtest.h>

#include "engine/core/singleton.h"
#include "engine/scene/director.h"
#include "engine/scene/input.h"
#include "engine/scene/system_input.h"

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
  // Moves a finger from step to step, from its touch to its lift; `frame` says how long each frame
  // lasts. A phone tells the time of each step, a desktop only that it came since the last frame.
  struct FingerStep {
    double time;
    Point point;
  };
  static void play(const std::vector<FingerStep>& steps,
                   const std::function<double(double now)>& frame, bool isPhone = true) {
    SystemInput system;
    size_t next = 0;
    for (double now = 0; next < steps.size();) {
      const double length = frame(now);
      now += length;
      system.beginFrame(length);
      for (; next < steps.size() && steps[next].time <= now; ++next) {
        const double ago = isPhone ? now - steps[next].time : 0;
        const Size stage = director().visibleSize();
        SDL_Event event;
        event.tfinger = {
            .type = next == 0                 ? SDL_FINGERDOWN
                    : next + 1 < steps.size() ? SDL_FINGERMOTION
                                              : SDL_FINGERUP,
            .timestamp = SDL_GetTicks() - static_cast<uint32_t>(std::lround(ago * 1000)),
            .x = steps[next].point.x / stage.width,
            .y = 1 - steps[next].point.y / stage.height};
        system.hear(event);
      }
      system.endFrame();
      director().advance(0);
    }
  }
  static void pass(double seconds) {
    for (int i = 0; i < std::lround(seconds * 60); ++i) director().advance(1.0 / 60);
  }

  Ref<Scene> scene;
};

}  // namespace engine
