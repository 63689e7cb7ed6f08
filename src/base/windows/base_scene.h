#pragma once

#include <string>

#include "base/vyn.h"

namespace vyn {

// The part of the screen that every device shows, in units.
Size stageSize();

// A screen of the game, on which windows can open. What is added to it stands on the stage, in the
// middle of the screen, and is cut off at its edges. Where the screen is wider or higher than the
// stage, strips of decoration fill the rest.
class BaseScene : public Scene {
 public:
  BaseScene();

  void addChild(Ref<Node> child, int z = 0, int tag = 0) override;
  // The windows' layers lie above all that the scene itself shows.
  void addWindowLayer(Ref<Node> layer, int index);

  void onEnter() override;
  void onExit() override;  // closes all windows
  void visit(Canvas& canvas, const Affine& parentToScreen, const Shade& inherited) override;

  // Whether a game is being played here: news that nobody asked for waits until it is over.
  virtual bool holdsPlayer() const { return false; }

  // Goes back to the scene below. Does nothing when called again, or when another scene runs.
  void leave();

 private:
  void centreStage();
  void decorate(std::string_view picture, Point anchor, Point position);

  Ref<Node> stage_;
  std::vector<Ref<Node>> strips_;
  Size screen_;  // for which they were placed
  bool isLeaving_ = false;
};

// A game with music of its own that is played over home:
//
//   setReturnWindow("flappy_bird_main");
//   director().pushScene(make<FlappyBirdScene>(partner));
//
// Home is silent until it has left.
class GameScene : public BaseScene {
 public:
  explicit GameScene(std::string music) : music_(std::move(music)) {}  // by its key
  void onEnter() override;
  void onExit() override;
  bool holdsPlayer() const override { return true; }

 private:
  const std::string music_;
};

}  // namespace vyn
