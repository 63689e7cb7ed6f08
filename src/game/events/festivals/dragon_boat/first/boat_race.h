#pragma once

#include <cstdint>
#include <optional>
#include <utility>
#include <vector>

#include "engine/core/random.h"

namespace vyn {

// The rules of the race, without its graphics. The boat gains speed with each stroke, as long as
// they come left and right in turn, and loses it all the time. A whirlpool blocks one side for a
// while; in that time the other one may row any number of times.
//
// It is stepped thirty times a second, whatever the display does.
class BoatRace {
 public:
  static constexpr double course = 10'000, runSpeed = 20;
  static constexpr int stepsPerSecond = 30, countdown = 90, maxSteps = 180 * stepsPerSecond;
  // No crew is faster, however many hands it has.
  static constexpr int fewestSeconds = 16;

  enum Side { Left, Right };
  // The texts of the race, as its layout numbers them.
  enum Word {
    NoWord,
    SuperSpeed,
    HighSpeed,
    SpeedDown,
    Start = 5,
    Ready,
    Whirl = 8,
    Complete,
    TimeOut
  };

  struct Setup {
    int boat = 1;
    double freeRun = 0;               // how far the boat runs without strokes
    int warning = 60;                 // how many steps ahead a whirlpool is announced
    std::vector<double> rivals = {};  // the seconds that each took
  };
  explicit BoatRace(const Setup& setup, engine::Dice& dice = engine::dice());

  void step();
  enum class Stroke { None, Good, Bad };
  Stroke row(Side side);        // the paddle dips
  void release(Side side);      // and leaves the water: now it is the other one's turn
  bool isDue(Side side) const;  // a stroke on this side is a good one now

  struct Event {
    enum Kind { Digit, Word, BriefWord, Met } kind;
    int number;  // the digit, the word, or the rival
  };
  std::vector<Event> takeEvents() { return std::exchange(events_, {}); }

  enum class State { Countdown, Running, Finished, TimedOut };
  State state() const { return state_; }
  int steps() const { return steps_; }                                      // since the start
  int64_t clock() const { return int64_t{steps_} * 100 / stepsPerSecond; }  // in hundredths
  int64_t time() const { return (int64_t{steps_} * 100 + stepsPerSecond - 1) / stepsPerSecond; }
  double speed() const { return speed_; }  // units a step
  double moved() const { return moved_; }  // in the last step
  double covered() const { return covered_; }
  double left() const { return covered_ < course ? course - covered_ : 0; }

  struct Whirlpool {
    int start, length;
    Side side;
  };
  // The next whirlpool, once it is announced, and how much of its warning or of itself is left, in
  // percent.
  struct Danger {
    Side side;
    bool isHere;
    double left;
  };
  std::optional<Danger> danger() const;
  const std::vector<Whirlpool>& whirlpools() const { return whirlpools_; }

  // Another boat, once it has come into view.
  struct Rival {
    int number;
    double meetsAt, speed, y;
    bool isMet = false;
    double x = 0;  // on the screen, as y

    double scale() const { return 0.35 + (240 - y) / 160 * 0.15; }
  };
  const std::vector<Rival>& rivals() const { return rivals_; }

 private:
  void drawWhirlpools(engine::Dice& dice);
  void drawRivals(const std::vector<double>& seconds, engine::Dice& dice);
  void countDown();
  void passWhirlpool();
  void passRivals();
  void loseSpeed();
  void tellSpeed();
  void show(Word word, bool briefly = false);

  const int boat_, warning_;
  const double freeRun_;
  State state_ = State::Countdown;
  int countdown_ = countdown, steps_ = 0;
  double speed_ = 0, covered_ = 0, moved_ = 0;
  bool mayRow_ = false;
  std::optional<Side> last_, whirl_;
  std::vector<Whirlpool> whirlpools_;  // those to come, in front the one that is here
  std::vector<Rival> rivals_;
  int wordSteps_ = 0;  // until a brief one has faded
  Word word_ = Ready;
  std::vector<Event> events_;
};

}  // namespace vyn
