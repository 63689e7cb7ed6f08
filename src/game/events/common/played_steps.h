#pragma once

#include <optional>

#include "engine/scene/node.h"
#include "game/events/common/fixed_steps.h"

namespace vyn {

// The steps of a game in which the hand counts. Who comes back from a call, or opens the lid again,
// finds it waiting for the first touch, and a line that says so:
//
//   PlayedSteps steps_{*this};  // the window or scene in which it is played
class PlayedSteps : public FixedSteps {
 public:
  explicit PlayedSteps(Node& game, double perSecond = FixedSteps::perSecond)
      : FixedSteps(perSecond), game_(game) {}

  int pass(double elapsed);  // none are due while it waits

 private:
  struct Frame {
    double played, missed;  // seconds of the clock up to then
  };

  void waitForTouch();

  Node& game_;
  std::optional<Frame> last_;  // in which it was asked
  Ref<Node> sign_;             // while it waits
};

}  // namespace vyn
