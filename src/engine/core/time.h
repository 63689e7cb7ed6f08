#pragma once

#include <functional>
#include <memory>
#include <vector>

#include "engine/core/object.h"

// The game's time. Code asks this clock, never the machine's, so a test can move time by hand and
// a fight can run a thousand times faster.
namespace engine {

class Clock {
 public:
  // Seconds that the game has played. It stands still while the app sleeps.
  double seconds() const { return seconds_; }
  // Seconds that have gone by, played or not. A sleep doesn't stop them, and nobody can set them.
  double passed() const { return seconds_ + missed_; }
  // The device's calendar: seconds since 1970-01-01 00:00 UTC.
  double wall() const;
  // From now on the calendar starts at `wall` and moves only with the frames.
  void setWall(double wall);
  void advance(double seconds) { seconds_ += seconds; }
  // These have gone by without being played.
  void miss(double seconds) { missed_ += seconds; }
  // How much of a long frame the game plays: no more than a player could have seen or reacted to.
  // The rest is missed.
  double playableOf(double passed);

 private:
  double seconds_ = 0, missed_ = 0;
  double wallAtStart_ = -1;  // below 0: ask the device
};
Clock& clock();

// A timer that was started. It runs on without this handle, and ends with its owner.
class Timer {
 public:
  void cancel();
  bool running() const;
  // It goes on while the app is in the background, as downloads do.
  void continueInBackground();

 private:
  friend class Scheduler;
  struct Entry;
  std::shared_ptr<Entry> entry_;
};

// Calls back later, on the game's thread. Nothing here outlives its owner.
class Scheduler {
 public:
  // At most once a frame, with the seconds since the last call. A late call doesn't catch up.
  Timer repeat(double interval, Object& owner, std::function<void(double elapsed)> step);
  // As often as whole intervals have passed, whatever the display does.
  Timer every(double interval, Object& owner, std::function<void()> step);
  Timer once(double delay, Object& owner, std::function<void()> step);
  Timer eachFrame(Object& owner, std::function<void(double elapsed)> step);

  void advance(double seconds);
  // The same in the background, where the game itself stands still.
  void advanceInBackground(double seconds);
  size_t running() const;

 private:
  enum class Kind { Repeat, Every, Once };
  Timer add(Kind kind, double interval, Object& owner, std::function<void(double)> step);
  static void advance(Timer::Entry& entry, double seconds);
  std::vector<std::shared_ptr<Timer::Entry>> entries_;
};
Scheduler& scheduler();

}  // namespace engine
