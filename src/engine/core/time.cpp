#include "engine/core/time.h"

#include <chrono>

#include "engine/core/fence.h"
#include "engine/core/run_start.h"
#include "engine/core/singleton.h"

namespace engine {
namespace {

struct ClockOfRun : Clock {
  ClockOfRun() {
    if (fixedRunStart.wall) setWall(*fixedRunStart.wall);
  }
};

}  // namespace

double Clock::wall() const {
  if (wallAtStart_ >= 0) return wallAtStart_ + passed();
  return std::chrono::duration<double>(std::chrono::system_clock::now().time_since_epoch()).count();
}

void Clock::setWall(double wall) { wallAtStart_ = wall - passed(); }

double Clock::playableOf(double passed) {
  constexpr double longest = 0.25;
  const double played = std::min(passed, longest);
  miss(passed - played);
  return played;
}

Clock& clock() { return singleton<ClockOfRun>(); }

struct Timer::Entry {
  int kind;
  double interval;
  Tie tie;
  std::function<void(double)> step;
  double seen = clock().seconds();  // up to when it has waited
  double waited = 0;
  bool cancelled = false, continueInBackground = false;

  bool alive() const { return !cancelled && tie.holds(); }
};

void Timer::cancel() {
  if (entry_) entry_->cancelled = true;
  entry_.reset();
}

bool Timer::running() const { return entry_ && entry_->alive(); }

void Timer::continueInBackground() { entry_->continueInBackground = true; }

Timer Scheduler::add(Kind kind, double interval, Object& owner, std::function<void(double)> step) {
  Timer timer;
  timer.entry_ = std::make_shared<Timer::Entry>(
      Timer::Entry{static_cast<int>(kind), interval, Tie(owner), std::move(step)});
  entries_.push_back(timer.entry_);
  return timer;
}

Timer Scheduler::repeat(double interval, Object& owner, std::function<void(double)> step) {
  return add(Kind::Repeat, interval, owner, std::move(step));
}

Timer Scheduler::every(double interval, Object& owner, std::function<void()> step) {
  if (interval <= 0)
    throw Error("a timer's interval must be above 0 s, not " + std::to_string(interval));
  return add(Kind::Every, interval, owner, [step = std::move(step)](double) { step(); });
}

Timer Scheduler::once(double delay, Object& owner, std::function<void()> step) {
  return add(Kind::Once, delay, owner, [step = std::move(step)](double) { step(); });
}

Timer Scheduler::eachFrame(Object& owner, std::function<void(double)> step) {
  return add(Kind::Repeat, 0, owner, std::move(step));
}

// The clock may have gone on since the last call, and timers started meanwhile have waited less.
void Scheduler::advance(double seconds) {
  clock().advance(seconds);
  const double now = clock().seconds();
  std::erase_if(entries_, [](const auto& entry) { return !entry->alive(); });
  const auto present = entries_;  // a timer that starts meanwhile waits for the next frame
  for (const auto& entry : present) {
    advance(*entry, now - std::exchange(entry->seen, now));
  }
}

void Scheduler::advanceInBackground(double seconds) {
  std::erase_if(entries_, [](const auto& entry) { return !entry->alive(); });
  const auto present = entries_;
  for (const auto& entry : present) {
    if (entry->continueInBackground) advance(*entry, seconds);
  }
}

void Scheduler::advance(Timer::Entry& entry, double seconds) {
  Ref<Object> owner = entry.tie.owner();
  if (!owner || entry.cancelled) return;
  entry.waited += seconds;
  // Sums of frames fall a hair short of the interval they make up.
  const double due = entry.interval - 1e-9;
  if (entry.waited < due) return;
  auto call = [&](double elapsed) { fenced("a timer", [&] { entry.step(elapsed); }); };
  switch (static_cast<Kind>(entry.kind)) {
    case Kind::Once:
      entry.cancelled = true;
      call(entry.waited);
      break;
    case Kind::Repeat: {
      double elapsed = entry.waited;
      entry.waited = 0;
      call(elapsed);
      break;
    }
    case Kind::Every:
      while (entry.alive() && entry.waited >= due) {
        entry.waited -= entry.interval;
        call(entry.interval);
      }
  }
}

size_t Scheduler::running() const {
  size_t count = 0;
  for (const auto& entry : entries_) count += entry->alive();
  return count;
}

Scheduler& scheduler() { return singleton<Scheduler>(); }

}  // namespace engine
