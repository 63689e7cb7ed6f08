#pragma once

#include <array>
#include <vector>

#include "engine/core/random.h"

namespace vyn {

// The rules of the moles and the hammer, without the graphics: moles come up from nine holes, stay
// for a moment and go, quicker with each stage. The window that shows it calls step() thirty times
// a second.
class MoleGame {
 public:
  enum Mode { Normal = 1, Unlimit = 2 };
  static constexpr int stepsPerSecond = 30, holes = 9;

  MoleGame(int mode, engine::Dice& dice);

  // Returns whether the run is over.
  bool step();
  void leave() { isLeaving_ = true; }  // ends it with the next step

  // -- The hammer comes down on a hole, counted from 1.

  enum class Blow { Missed, OnHelmet, Hit };
  struct Result {
    Blow blow = Blow::Missed;
    int points = 0;
  };
  Result strike(int hole);

  // -- The state

  struct Mole {
    int kind = 0;   // a row of activityDiglettType; 0: the hole is empty
    int blows = 0;  // that it has taken
    bool isHit = false;
    double rise = 0, stay = 0, sink = 0;  // seconds that are left of each
    double wholeRise = 0, wholeSink = 0;
    // How far it is out, from 0 to 1.
    double height() const;
  };
  const Mole& mole(int hole) const { return moles_.at(static_cast<size_t>(hole - 1)); }

  int mode() const { return mode_; }
  int points() const { return points_; }
  int factor() const;  // of all points now
  int stage() const;   // counts from 0
  // Of a normal run: seconds. Of the endless one: how many may still get away.
  int left() const;

  // Whether a run can have this result after this many seconds.
  static bool isPossible(int mode, int64_t seconds, int64_t points, int64_t stages);

 private:
  double pace(int stage) const;
  double seconds() const { return static_cast<double>(steps_) / stepsPerSecond; }
  void moveMole(Mole& mole);
  void spawnMole();

  int mode_;
  engine::Dice& dice_;
  std::array<Mole, holes> moles_;
  std::vector<int> kinds_;  // the moles to come, in reverse order
  int steps_ = 0, points_ = 0, lost_ = 0;
  double untilNext_ = 0;  // seconds
  bool isLeaving_ = false;
};

}  // namespace vyn
