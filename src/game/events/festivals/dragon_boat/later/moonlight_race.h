#pragma once

#include <utility>
#include <vector>

#include "engine/core/random.h"

namespace vyn {

// The rules of the race by moonlight, without its graphics. The boat moves on its own, past a
// number of trials of five seconds each. Some show three signs, a second each: a paddle has to be
// struck, and a whirlpool mustn't be touched. In the others a great wave takes ten strokes within
// three seconds.
//
// It is stepped thirty times a second, whatever the display does.
class MoonlightRace {
 public:
  static constexpr int stepsPerSecond = 30, trialSteps = 150, countdown = 120, waveStrokes = 10;

  enum Sign { NoSign, Paddle, Whirlpool, Wave };
  // The texts of the race, as its layout numbers them.
  enum Word { NoWord, WhirlWord, WaveWord, Succeed, Lose, End, Ready, Start };

  explicit MoonlightRace(int trials, engine::Dice& dice = engine::dice());

  void step();
  bool strike(Sign sign);  // whether it shows now

  struct Event {
    enum Kind { Digit, Say, Show, Passed, Failed } kind;
    int number = 0;  // the digit, the word or the sign; of a trial that has ended, its last sign
  };
  std::vector<Event> takeEvents() { return std::exchange(events_, {}); }

  int trials() const { return static_cast<int>(trials_.size()); }
  int passed() const { return passed_; }
  int steps() const { return steps_; }  // since the start
  int allSteps() const { return trialSteps * trials(); }
  bool isOver() const { return steps_ >= allSteps(); }
  Sign sign() const { return sign_; }
  int strikes() const { return strikes_; }  // since the sign appeared

 private:
  using Trial = std::vector<Sign>;

  void countDown();
  void passSigns(const Trial& trial, int phase);
  void passWave(int phase);
  void show(Sign sign);
  void finish(bool hasPassed);

  std::vector<Trial> trials_;
  int countdown_ = countdown, steps_ = 0, passed_ = 0;
  Sign sign_ = NoSign;
  int strikes_ = 0;
  bool isWellSoFar_ = true;
  std::vector<Event> events_;
};

}  // namespace vyn
