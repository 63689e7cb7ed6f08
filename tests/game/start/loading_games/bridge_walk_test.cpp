#include "game/start/loading_games/bridge_walk.h"

#include <gtest/gtest.h>

namespace vyn {
namespace {

// Until the player can build, or has fallen.
void wait(BridgeWalk& walk) {
  for (int i = 0; i < 3000 && walk.state() != BridgeWalk::IDLE && !walk.isOver(); ++i) walk.step();
}
void build(BridgeWalk& walk, int steps) {
  walk.press();
  for (int i = 0; i < steps; ++i) walk.step();
  walk.release();
  wait(walk);
}

// The second block lies from 580 to 800, the third from 1100 to 1210.
TEST(BridgeWalkTest, WhereABridgeEndsDecides) {
  struct {
    int steps;
    float endsAt;
    bool falls = false;
  } cases[] = {{0, 715}, {6, 865, true}, {18, 1165}, {100, 1165}};
  for (const auto& [steps, endsAt, falls] : cases) {
    BridgeWalk walk;
    walk.press();  // the first bridge falls by itself
    wait(walk);
    EXPECT_NEAR(walk.heroX(), 665, 4);
    EXPECT_NEAR(walk.score(), 465, 4);
    build(walk, steps);
    EXPECT_EQ(walk.isOver(), falls) << steps;
    EXPECT_NEAR(walk.score(), endsAt - 200, 8) << steps;
    EXPECT_LT(walk.heroX(), 1170);
  }
}

TEST(BridgeWalkTest, TheFloorNeverEnds) {
  BridgeWalk walk;
  wait(walk);
  for (int bridges = 0; bridges < 300; ++bridges) {
    float next = 0;  // where the next block begins
    for (const auto& group : walk.groups()) {
      for (const auto& block : group.blocks) {
        const float start = group.origin + block.start;
        if (next == 0 && start > walk.heroX()) next = start;
      }
    }
    // Into the next block, or nearer to the edge when it is too far away.
    const float way = next + 50 - walk.heroX();
    build(walk, way > 490 ? 0 : static_cast<int>((way - 50) / 25));
    ASSERT_FALSE(walk.isOver()) << bridges;
  }
  EXPECT_GT(walk.score(), 50'000);
}

}  // namespace
}  // namespace vyn
