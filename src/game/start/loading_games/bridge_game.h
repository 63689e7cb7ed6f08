#pragma once

#include "engine/scene/skeleton.h"
#include "engine/scene/sprite.h"
#include "game/start/loading_games/bridge_walk.h"
#include "game/start/loading_games/loading_game.h"

namespace vyn {

// A hero walks from block to block over bridges that the player lets grow (bridge_walk.h). After a
// fall the player sees how far it was, and may try again as long as the update takes.
class BridgeGame : public LoadingGame {
 public:
  BridgeGame();
  void play() override;
  void beforeDownLoadCompleted() override { steps_.cancel(); }

  const BridgeWalk& walk() const { return walk_; }

 private:
  void step();
  void show();
  void showFloors();
  void showScore();
  void openBoard();
  void closeBoard();

  BridgeWalk walk_;
  Timer steps_;
  float record_ = 0;
  float shownFrom_ = -1;  // where the floor begins that is drawn
  Ref<Node> world_, floors_;
  Ref<Sprite> bridge_;
  Ref<Skeleton> hero_;
  bool isWalking_ = false;
  Ref<Label> score_;
  Ref<Node> board_;
};

}  // namespace vyn
