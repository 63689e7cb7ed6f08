#include "game/events/festivals/dragon_boat/first/boat_race.h"

#include <algorithm>
#include <cmath>

namespace vyn {
namespace {

// What a boat loses with each step: above a speed, this part of it.
struct Drag {
  double above, part;
};
constexpr Drag drags[][6] = {
    {{11, 20}, {10, 30}, {8, 50}, {5, 120}, {3, 250}, {0, 1000}},
    {{11, 30}, {10, 65}, {9, 100}, {7, 120}, {3, 250}, {0, 1000}},
    {{13, 42}, {12, 70}, {11, 80}, {10, 110}, {5, 250}, {0, 1000}},
    {{15.555, 53}, {13, 85}, {12, 100}, {10, 200}, {5, 250}, {0, 1000}},
};
// What a wrong stroke leaves of the speed.
constexpr double penalties[] = {0.5, 0.55, 0.6, 0.65};

constexpr int briefWord = 42;  // 1.4 seconds

int drawn(engine::Dice& dice, double max) { return dice.whole(1, static_cast<int>(max)); }

}  // namespace

BoatRace::BoatRace(const Setup& setup, engine::Dice& dice)
    : boat_(setup.boat >= 1 && setup.boat <= 4 ? setup.boat - 1 : 0),
      warning_(setup.warning),
      freeRun_(setup.freeRun) {
  drawWhirlpools(dice);
  drawRivals(setup.rivals, dice);
}

void BoatRace::drawWhirlpools(engine::Dice& dice) {
  constexpr size_t count = 5;
  int start = 60 + drawn(dice, 600);
  while (whirlpools_.size() < count) {
    whirlpools_.push_back({start, 30 + drawn(dice, 360), start % 2 == 1 ? Left : Right});
    start += whirlpools_.back().length + drawn(dice, 1000) + 31;
  }
}

void BoatRace::drawRivals(const std::vector<double>& seconds, engine::Dice& dice) {
  const double space = course / static_cast<double>(seconds.size() + 1);
  double place = space / 5 + drawn(dice, std::ceil(1.2 * space));
  for (size_t i = 0; i < seconds.size(); ++i) {
    if (i > 0) place += drawn(dice, std::ceil(1.5 * space));
    if (seconds[i] <= 0) continue;  // gave up
    const double speed = course / seconds[i] / stepsPerSecond;
    rivals_.push_back({static_cast<int>(i), place, speed, 80. + drawn(dice, 160)});
  }
}

// -- Each step

void BoatRace::step() {
  if (state_ == State::Countdown) return countDown();
  if (state_ != State::Running) return;
  ++steps_;
  if (wordSteps_ > 0 && --wordSteps_ == 0) word_ = NoWord;
  passWhirlpool();
  passRivals();
  covered_ += moved_ = speed_;
  if (steps_ >= maxSteps || covered_ >= course) {
    const bool isOver = steps_ >= maxSteps;
    state_ = isOver ? State::TimedOut : State::Finished;
    whirl_ = {};
    return show(isOver ? TimeOut : Complete);
  }
  if (freeRun_ > 0 && covered_ > freeRun_) mayRow_ = true;
  tellSpeed();
  loseSpeed();
}

void BoatRace::countDown() {
  if (countdown_ == 0) show(Start, true);
  if (countdown_ % stepsPerSecond == 0) {
    events_.push_back({Event::Digit, countdown_ / stepsPerSecond});
  }
  if (--countdown_ == 0) {
    speed_ = freeRun_ > 0 ? runSpeed : 0;
    mayRow_ = freeRun_ <= 0;
  }
  if (countdown_ < 0) state_ = State::Running;
}

void BoatRace::passWhirlpool() {
  if (whirlpools_.empty()) return;
  const Whirlpool& next = whirlpools_.front();
  if (steps_ == next.start) {
    show(Whirl);
    whirl_ = next.side;
  } else if (steps_ == next.start + next.length) {
    whirl_ = {};
    whirlpools_.erase(whirlpools_.begin());
    show(speed_ >= 10 ? SuperSpeed : speed_ >= 5 ? HighSpeed : NoWord);
  }
}

std::optional<BoatRace::Danger> BoatRace::danger() const {
  if (whirlpools_.empty() || state_ != State::Running) return {};
  const auto& [start, length, side] = whirlpools_.front();
  if (steps_ >= start) return Danger{side, true, 100. * (start + length - steps_) / length};
  if (steps_ < start - warning_) return {};
  return Danger{side, false, 100. * (start - steps_) / warning_};
}

void BoatRace::passRivals() {
  constexpr double screen = 1280, boatWidth = 500;
  for (Rival& rival : rivals_) {
    if (rival.isMet) rival.x += rival.speed - speed_;
  }
  const auto next = std::ranges::find(rivals_, false, &Rival::isMet);
  if (next == rivals_.end() || covered_ < next->meetsAt) return;
  const double half = boatWidth / 2 * next->scale();
  next->isMet = true;
  next->x = next->speed > speed_ ? -half : screen + half;
  events_.push_back({Event::Met, next->number});
}

void BoatRace::tellSpeed() {
  if (speed_ >= 10) {
    if (word_ == NoWord || word_ == HighSpeed) show(SuperSpeed);
  } else if (speed_ >= 5) {
    if (word_ == NoWord || word_ == SuperSpeed) show(HighSpeed);
  }
}

void BoatRace::loseSpeed() {
  if (!mayRow_) return;
  const auto drag =
      std::ranges::find_if(drags[boat_], [this](const Drag& drag) { return speed_ > drag.above; });
  if (drag != std::end(drags[boat_])) speed_ -= speed_ / drag->part;
}

// While a whirlpool is here, no other text is shown.
void BoatRace::show(Word word, bool briefly) {
  if (whirl_) return;
  word_ = word;
  wordSteps_ = briefly ? briefWord : 0;
  events_.push_back({briefly ? Event::BriefWord : Event::Word, word});
}

// -- Strokes

bool BoatRace::isDue(Side side) const {
  return mayRow_ && (whirl_ ? side != *whirl_ : side != last_);
}

BoatRace::Stroke BoatRace::row(Side side) {
  if (!mayRow_ || state_ == State::Finished || state_ == State::TimedOut) return Stroke::None;
  if (isDue(side)) {
    if (!whirl_ && !last_) last_ = side;
    speed_ += speed_ > 15 ? 0.1 : 2 * (10 - 0.5 * speed_) / (10 + 0.5 * speed_);
    return Stroke::Good;
  }
  last_ = {};
  speed_ *= penalties[boat_];
  show(SpeedDown, true);
  return Stroke::Bad;
}

void BoatRace::release(Side side) {
  if (mayRow_) last_ = side;
}

}  // namespace vyn
