#include "game/events/festivals/dragon_boat/later/moonlight_race.h"

namespace vyn {

MoonlightRace::MoonlightRace(int trials, engine::Dice& dice) {
  const auto even = [&dice] { return dice.whole(1, 2) == 1 ? Paddle : Whirlpool; };
  const auto mostlyPaddles = [&dice] { return dice.chance(0.75) ? Paddle : Whirlpool; };
  trials_.push_back({Paddle, even(), even()});
  while (this->trials() < trials) {
    const bool isWave = dice.whole(1, 2) == 1;
    trials_.push_back(isWave ? Trial{Wave}
                             : Trial{mostlyPaddles(), mostlyPaddles(), mostlyPaddles()});
  }
}

void MoonlightRace::step() {
  if (countdown_ >= 0) return countDown();
  if (isOver()) return;
  const Trial& trial = trials_[static_cast<size_t>(steps_ / trialSteps)];
  const int phase = ++steps_ % trialSteps;
  if (trial.front() == Wave) {
    passWave(phase);
  } else {
    passSigns(trial, phase);
  }
  if (isOver()) events_.push_back({Event::Say, End});
}

// Three, two, one, and for the last second the word.
void MoonlightRace::countDown() {
  if (countdown_ % stepsPerSecond == 0 && countdown_ > 0) {
    events_.push_back({Event::Digit, countdown_ / stepsPerSecond - 1});
  }
  if (countdown_ == stepsPerSecond - 1) events_.push_back({Event::Say, Start});
  --countdown_;
}

void MoonlightRace::passSigns(const Trial& trial, int phase) {
  const auto next = static_cast<size_t>(phase / stepsPerSecond);
  if (phase % stepsPerSecond != 1 || next > trial.size()) return;
  if (next == 0) {
    isWellSoFar_ = true;
  } else if ((trial[next - 1] == Paddle) != (strikes_ > 0)) {
    isWellSoFar_ = false;
  }
  if (next < trial.size()) return show(trial[next]);
  finish(isWellSoFar_);
}

void MoonlightRace::passWave(int phase) {
  if (phase == 1) show(Wave);
  if (phase == 3 * stepsPerSecond + 1) finish(strikes_ >= waveStrokes);
}

void MoonlightRace::show(Sign sign) {
  sign_ = sign;
  strikes_ = 0;
  events_.push_back({Event::Show, sign});
  events_.push_back({Event::Say, sign == Whirlpool ? WhirlWord : sign == Wave ? WaveWord : NoWord});
}

void MoonlightRace::finish(bool hasPassed) {
  const Sign last = std::exchange(sign_, NoSign);
  passed_ += hasPassed ? 1 : 0;
  events_.push_back({Event::Show, NoSign});
  events_.push_back({Event::Say, hasPassed ? Succeed : Lose});
  events_.push_back({hasPassed ? Event::Passed : Event::Failed, last});
}

bool MoonlightRace::strike(Sign sign) {
  if (sign == NoSign || sign != sign_) return false;
  ++strikes_;
  return true;
}

}  // namespace vyn
