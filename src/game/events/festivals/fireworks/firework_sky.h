#pragma once

#include <vector>

#include "base/vyn.h"

namespace vyn {

// A show in the sky: five bursts, each a moment of its own after the start.
class FireworkSky : public Node {
 public:
  explicit FireworkSky(Size size) { setContentSize(size); }

  // Returns after how many seconds the last one is launched.
  double launch(int type);
  bool isShowing() const { return !bursts_.empty(); }
  // For each burst that was launched, how many seconds ago that was, rounded down to tenths.
  std::vector<double> burstTimes() const;
  // No more are launched, and their times are forgotten. What is in the sky burns out.
  void stop();

 private:
  void burst(int type, Point place);

  struct Burst {
    double launch;  // by the game's clock
    Timer waiting;
  };
  std::vector<Burst> bursts_;
};

}  // namespace vyn
