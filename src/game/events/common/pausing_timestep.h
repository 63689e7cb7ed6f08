#pragma once

#include <optional>

#include "engine/core/time.h"
#include "engine/scene/node.h"
#include "game/events/common/fixed_timestep.h"

namespace vyn {

// Tells whether the player was away since its construction, for example because of a phone call.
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

// The timestep of a game of skill. When the player comes back, for example from a phone call, the
// game waits for the first touch, and a text says so:
//
//   PausingTimestep steps_{*this};  // the window or scene in which it is played
class PausingTimestep : public FixedTimestep {
 public:
  explicit PausingTimestep(Node& game, double perSecond = FixedTimestep::perSecond)
      : FixedTimestep(perSecond), game_(game) {}

  int advance(double elapsed);  // none are due while it waits
  // Call it instead in frames without steps, such as during a pause. A player who ends a pause is
  // there, so the game doesn't wait for another touch.
  void skipFrame();

 private:
  void waitForTouch();
  void stopWaiting();

  Node& game_;
  std::optional<AwayDetector> sinceLast_;  // since the last frame that was played
  Ref<Node> sign_;                         // while it waits
};

}  // namespace vyn
