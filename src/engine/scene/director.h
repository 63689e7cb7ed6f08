#pragma once

#include <vector>

#include "engine/scene/node.h"

namespace engine {

// A whole screen. The director runs one at a time and keeps those below it for later.
class Scene : public Node {
 public:
  // Called after onEnter(), once nothing of the scene before is left on the screen. A scene that
  // comes back after a pop is entered again.
  virtual void onEnterTransitionFinish() {}
  // Called before onExit(), while everything still stands.
  virtual void onExitTransitionDidStart() {}
};

// Which side of the design size fills the screen; the other side shows more or less of the world.
enum class Fit { Width, Height };

// Runs the scenes, frame by frame, and knows the screen.
class Director {
 public:
  // The screen in pixels, and the units that the game thinks in.
  void setFrameSize(Size pixels);
  Size frameSize() const { return frameSize_; }
  void setDesignSize(Size units, Fit fit);
  Size designSize() const { return designSize_; }
  Size visibleSize() const { return visibleSize_; }  // in units
  float pixelsPerUnit() const { return pixelsPerUnit_; }
  // Pixels of a picture for one unit of its size.
  float contentScale() const { return contentScale_; }
  void setContentScale(float scale);
  double frameInterval() const { return frameInterval_; }
  void setFrameInterval(double seconds) { frameInterval_ = seconds; }

  // The change happens before the next frame, so the caller can finish its work.
  void replaceScene(Ref<Scene> scene);
  void pushScene(Ref<Scene> scene);
  void popScene();
  Ref<Scene> runningScene() const;
  // The class of the running scene without its namespace: "MainScene".
  std::string runningSceneName() const;

  // Called when a scene has failed to enter or start, where the player may be stuck.
  void onFailedScene(std::function<void()> rescue) { rescue_ = std::move(rescue); }

  // One step of the game: first the scenes change, then time passes for timers and actions.
  void advance(double seconds);
  void draw(Canvas& canvas);

  ~Director();

 private:
  enum class Change { None, Replace, Push, Pop };
  void fit();
  void changeScene();
  static void leave(Scene& scene, bool forGood);

  Size frameSize_{1280, 720}, designSize_{1280, 720}, visibleSize_{1280, 720};
  Fit fit_ = Fit::Height;
  float pixelsPerUnit_ = 1, contentScale_ = 1;
  double frameInterval_ = 1.0 / 60;
  std::vector<Ref<Scene>> scenes_;
  std::vector<std::pair<Change, Ref<Scene>>> changes_;
  std::function<void()> rescue_;
};
Director& director();

}  // namespace engine
