#pragma once

#include <optional>

#include "engine/core/time.h"
#include "engine/scene/node.h"
#include "game/events/common/fixed_steps.h"

namespace vyn {

// Tells whether the player was away since it was made: a call, or a closed lid.
class Presence {
 public:
  bool wasAway() const {
    constexpr double longestHitch = 1;
    return missed() - missedAtFirst_ > longestHitch;
  }

 private:
  static double missed() { return clock().passed() - clock().seconds(); }

  double missedAtFirst_ = missed();
};

// The steps of a game in which the hand counts. Whoever comes back from a call, or opens the lid
// again, finds it waiting for the first touch, and a line that says so:
//
//   PlayedSteps steps_{*this};  // the window or scene in which it is played
class PlayedSteps : public FixedSteps {
 public:
  explicit PlayedSteps(Node& game, double perSecond = FixedSteps::perSecond)
      : FixedSteps(perSecond), game_(game) {}

  int pass(double elapsed);  // none are due while it waits
  // For each frame in which no hand counts, as in a pause: whoever lets the game go on is there.
  void rest();

 private:
  void waitForTouch();
  void stopWaiting();

  Node& game_;
  std::optional<Presence> sinceLast_;  // since the last frame that was played
  Ref<Node> sign_;                     // while it waits
};

}  // namespace vyn
