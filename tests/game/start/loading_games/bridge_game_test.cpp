#include "game/start/loading_games/bridge_game.h"

#include "tests/fixtures/veteran_test.h"

namespace vyn {
namespace {

using BridgeGameTest = VeteranTest;

TEST_F(BridgeGameTest, TwoTapsOnReplayBeginOneAttempt) {
  play("loading_game 1, wait 7, ground, wait 3, ground, wait 3, ground, wait 5");
  play("replay, replay, wait 1.2");
  const auto game = director().runningScene()->find("loading_game").as<BridgeGame>();
  ASSERT_TRUE(game);
  EXPECT_EQ(game->walk().score(), 0) << "the first bridge takes a second to fall";
  play("wait 62");
}

}  // namespace
}  // namespace vyn
