#pragma once

#include <optional>

#include "engine/core/time.h"
#include "engine/scene/node.h"
#include "game/events/common/fixed_timestep.h"

namespace vyn {

// Tells whether the player was away since it was made: a call, or a closed lid.
class AwayDetector {
 public:
  bool wasAway() const {
    constexpr double longestHitch = 1;
    return missed() - missedAtFirst_ > longestHitch;
  }

 private:
  static double missed() { return clock().passed() - clock().seconds(); }

  double missedAtFirst_ = missed();
};

// The timestep of a game of skill. Whoever comes back from a call, or opens the lid again, finds
// the game waiting for the first touch, and a line that says so:
//
//   PausingTimestep steps_{*this};  // the window or scene in which it is played
class PausingTimestep : public FixedTimestep {
 public:
  explicit PausingTimestep(Node& game, double perSecond = FixedTimestep::perSecond)
      : FixedTimestep(perSecond), game_(game) {}

  int advance(double elapsed);  // none are due while it waits
  // For each frame in which nothing has to be done, as in a pause: whoever ends a pause is there.
  void skipFrame();

 private:
  void waitForTouch();
  void stopWaiting();

  Node& game_;
  std::optional<AwayDetector> sinceLast_;  // since the last frame that was played
  Ref<Node> sign_;                         // while it waits
};

}  // namespace vyn
