#pragma once

#include <array>
#include <utility>
#include <vector>

#include "engine/core/geometry.h"
#include "engine/core/random.h"

namespace vyn {

// The rules of the pillow fight, without its graphics. Pillows come from the right on three lanes,
// one of which always stays free. The hero follows the finger up and down. Gifts and feathers are
// there to be caught; any other pillow ends the game, unless a friend takes it.
//
// It is stepped sixty times a second, whatever the display does.
class SandbagField {
 public:
  static constexpr int stepsPerSecond = 60, seconds = 30;
  static constexpr float width = 1280, heroX = 230, lowest = 170, highest = 510;
  static constexpr int lanes = 3;
  static constexpr float laneY(int lane) {
    return lowest + (highest - lowest) * static_cast<float>(lane) / (lanes - 1);
  }

  struct Thing {
    enum Kind { Pillow, Gift, Feather } kind;
    int id;  // a row of dodge_ball, or of dodge_buff
    int lane;
    float x, speed, radius;
    bool isGone = false;  // caught, or taken
  };
  struct Event {
    enum Kind { Caught, Buffed, Saved, Hit, Over } kind;
    engine::Point place{};
    int id = 0;
  };

  struct Setup {
    std::vector<int> gifts;  // the pillows to be caught, as the server has drawn them
    int event = 0;           // what is special today
    bool hasFriend = false;  // who takes the first pillow
  };
  explicit SandbagField(const Setup& setup, engine::Dice& dice = engine::dice());

  void follow(float y);  // where the finger wants the hero
  void step();
  std::vector<Event> takeEvents() { return std::exchange(events_, {}); }

  float heroY() const { return heroY_; }
  const std::vector<Thing>& things() const { return things_; }
  int score() const { return score_; }
  const std::vector<int>& caught() const { return caught_; }  // gifts, by their rows
  double secondsLeft() const { return seconds - static_cast<double>(steps_) / stepsPerSecond; }
  int buff() const { return buffSteps_ > 0 ? buff_ : 0; }
  bool hasFriend() const { return hasFriend_; }
  bool isOver() const { return isOver_; }

  static constexpr int maxPoints = 3000;  // no game can bring more
  // How many of the `gifts` have appeared after this many seconds.
  static int giftsIn(double seconds, size_t gifts);

 private:
  double secondsPlayed() const { return static_cast<double>(steps_) / stepsPerSecond; }
  void throwPillows();
  void sendGifts();
  void sendFeathers();
  // Lanes on which a pillow reaches the hero at about the same time.
  std::array<bool, lanes> lanesTaken(float speed) const;
  int freeLane(float speed);
  void move();
  void touch(Thing& thing);
  void pass(const Thing& pillow);
  bool hasEffect(int effect) const;

  engine::Dice& dice_;
  std::vector<Event> events_;
  std::vector<Thing> things_;
  std::vector<int> gifts_, caught_;
  int event_;
  bool hasFriend_, isOver_ = false;
  int steps_ = 0, nextThrow_ = stepsPerSecond;
  int giftsSent_ = 0, feathersSent_ = 0, feathers_ = 2;
  float heroY_ = laneY(1), wished_ = laneY(1);
  int score_ = 0, buff_ = 0, buffSteps_ = 0;
};

}  // namespace vyn
