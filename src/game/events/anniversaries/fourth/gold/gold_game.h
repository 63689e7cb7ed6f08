#pragma once

#include "game/events/anniversaries/fourth/gold/gold_level.h"
#include "game/events/anniversaries/fourth/gold/gold_tables.h"

namespace vyn {

// The rules of the game in the gold mine, without its graphics: a hook swings to and fro, is
// thrown, and brings up the first thing that it touches. Levels go on as long as the run's points
// reach their thresholds.
//
// The window that shows it calls step() thirty times a second, and reads the state.
class GoldGame {
 public:
  enum Mode { Normal = 1, Unlimit = 2 };
  static constexpr int stepsPerSecond = 30;
  static constexpr engine::Point rest{640, 607};  // of the hook

  GoldGame(int mode, engine::Dice& dice);

  enum class Step {
    Going,
    NextLevel,  // which has begun, and is held until startLevel()
    Over,
  };
  Step step();
  void startLevel() { held_ = false; }
  void showAllThings() { map_ = GoldLevel::ofAllThings(); }  // in place of the first level's

  // -- What the player does. Each returns whether it had an effect.

  bool throwHook();
  // Tools also work while the game is paused.
  bool useWater();  // turns the stone on the hook into gold
  bool useBomb();   // frees the hook
  bool useClock();  // the hook comes back faster for the rest of the level
  // Works twice per level: once to pause, and once to continue.
  bool pressPause();
  // While another window covers the game.
  void setCovered(bool covered) { covered_ = covered; }
  void leave() { leaving_ = true; }  // ends the run with the next step

  // -- The state

  int mode() const { return mode_; }
  int level() const { return levelNumber_; }
  int levels() const;
  int levelsCleared() const { return levelNumber_ - 1; }
  int threshold() const { return run_.score(levelNumber_); }
  int points() const { return points_; }
  int secondsLeft() const;
  bool isPaused() const { return pausePresses_ == 1 || covered_ || held_; }
  bool isHeld() const { return held_; }               // before a level's start
  int pausePresses() const { return pausePresses_; }  // left in this level
  bool isOver() const { return over_; }

  struct Tools {
    int water = 0, bombs = 0, clocks = 0;
  };
  const Tools& tools() const { return tools_; }

  enum class Hook { Swinging, GoingOut, ComingBack };
  Hook hook() const { return hook_; }
  engine::Point hookPlace() const { return place_; }
  double angle() const { return angle_; }  // in degrees, 0 down and positive to the left
  const GoldLevel& map() const { return map_; }
  int held() const;  // the number of the thing on the hook, or 0

  // What a thing brought, on its way to the counter. Points count when it arrives, tools at once.
  struct Gain {
    int number;  // counts on through the run
    int points;  // 0 for a tool
    int tool;    // of ActivityAnni4thGoldLuckybagTable::Tool, or 0
    int stepsLeft;
  };
  static constexpr double gainSeconds = 1.42;
  const std::vector<Gain>& gains() const { return gains_; }

  // Whether a run can have this result after this many seconds. The number of cleared levels isn't
  // reported for a normal run.
  static bool isPossible(int mode, int64_t seconds, int64_t points, int64_t levelsCleared = 0);

 private:
  static const GoldRunTable& runOf(int mode);
  static GoldLevel drawLevel(const GoldRunTable& run, int level, engine::Dice& dice);
  void passGains();
  Step endLevel(bool endsRun);
  void swing();
  void move();
  void arrive();
  void probe(engine::Point from);
  void score(int kind);
  double raised(double speed) const;

  int mode_;
  const GoldRunTable& run_;
  engine::Dice& dice_;

  int levelNumber_ = 1, points_ = 0;
  Tools tools_;
  std::vector<Gain> gains_;
  int gainsSoFar_ = 0;
  bool leaving_ = false, over_ = false;

  // Of this level
  GoldLevel map_;
  int steps_ = 0;
  int pausePresses_ = 2;
  bool covered_ = false, held_ = true;
  Hook hook_ = Hook::Swinging;
  engine::Point place_ = rest;
  double angle_ = -80, swing_ = 1.5;
  double speed_ = 0;
  int touched_ = 0;           // the thing that was touched last, even if it is gone
  bool isSpeedKept_ = false;  // since something was caught in this throw
  bool hasClock_ = false;
};

}  // namespace vyn
