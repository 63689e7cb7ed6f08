#pragma once

#include <optional>
#include <vector>

#include "engine/core/geometry.h"
#include "game/events/festivals/chocolate/fruit/fruit_spawner.h"

namespace vyn {

// The fruit catch of the feast, without its graphics. Fruit flies in from the left. Two helpers run
// along the ground with a cloth between them, which throws it on until it falls into the basket at
// the right. Bombs on the cloth or on the helpers cost points, and stun them.
//
// The window that shows it calls step() thirty times a second, and reads the state. Places are
// pixels of the field, 1280 x 720, and speeds pixels a step.
class FruitGame {
 public:
  enum Mode { Normal = 1, Unlimit = 2 };
  static constexpr int stepsPerSecond = FruitSpawner::stepsPerSecond;
  static constexpr float ground = 46;  // on which the helpers run

  FruitGame(int mode, engine::Dice& dice);

  enum class Step {
    Going,
    NextStage,  // of an endless run; held until startStage()
    Over,
  };
  Step step();
  void startStage();  // a new one, with the field empty

  // -- What the player does

  // The helpers run to where the finger is. A touch that begins while they are stunned is refused,
  // and one that goes on leads them again afterwards.
  bool touch(float x);
  void moveTouch(float x);
  void endTouch() { finger_.reset(); }
  void setPaused(bool paused) { paused_ = paused; }
  void leave() { leaving_ = true; }  // ends the run with the next step, also out of a pause

  // -- The state

  int mode() const { return mode_; }
  int points() const { return points_; }
  int bombs() const { return bombs_; }  // that have hit
  int stage() const { return stage_; }
  int stagesCleared() const { return stage_ - 1; }
  int secondsShown() const;  // that are left, or in an endless run have passed
  bool isPaused() const { return paused_; }
  bool isOver() const { return over_; }
  float catcher() const { return catcher_; }  // the middle of the cloth
  bool isStunned() const { return stun_ > 0; }
  // The sides of the two helpers, who stand at the ends of the cloth. Fruit that hits them is
  // deflected.
  enum class Body { None, OuterLeft, InnerLeft, InnerRight, OuterRight };

  struct Fruit {
    int number;  // unique within the run
    int kind;    // of ActivityChocolateFruitTable
    engine::Point place;
    double speedX, speedY;
    int touches;                    // of the cloth, before it flies to the basket
    int warning = 0;                // steps until a bomb falls
    Body thrownOffBy = Body::None;  // once only
    bool isLost() const {           // behind the helpers, where only the ground is left
      return thrownOffBy == Body::OuterLeft || thrownOffBy == Body::OuterRight;
    }
  };
  const std::vector<Fruit>& fruits() const { return fruits_; }

  // What the last step has brought. All but the first two end the fruit.
  struct Event {
    enum What { Spawned, ThrownOn, OnCloth, InBasket, OnBody, OnGround } what;
    int fruit, kind;
    engine::Point place;
    int points = 0;
  };
  const std::vector<Event>& events() const { return events_; }

  // -- Single rules

  // What is solid at a place, whose x counts from the middle of the cloth and y from the ground.
  static Body bodyAt(engine::Point place);
  // The horizontal speed that brings a body, thrown upwards with `speedY`, down through `to`.
  static double speedTo(engine::Point from, engine::Point to, double gravity, double speedY);
  // Whether a run can have this result after this many seconds.
  static bool isPossible(int mode, int64_t seconds, int64_t points, int64_t stagesCleared = 0);

 private:
  void runToFinger();
  bool move(Fruit& fruit);  // false once it has ended
  bool landOnCloth(Fruit& fruit);
  static void throwOff(Fruit& fruit, Body body);
  void spawn(int kind);
  int score(int kind);
  int hit(int kind);  // the same for a hit on the helpers, whom a bomb stuns
  void tell(Event::What what, const Fruit& fruit, int points = 0);

  const int mode_;
  engine::Dice& dice_;
  FruitSpawner spawner_;

  int stage_ = 1, points_ = 0, bombs_ = 0;
  int steps_ = 0, allSteps_ = 0;  // of the stage and of the run
  bool paused_ = false, leaving_ = false, over_ = false;

  std::optional<float> finger_;
  float catcher_ = 640, lastStep_ = 0;
  int stun_ = 0;

  std::vector<Fruit> fruits_;
  int fruitsSoFar_ = 0;
  std::vector<Event> events_;
};

}  // namespace vyn
