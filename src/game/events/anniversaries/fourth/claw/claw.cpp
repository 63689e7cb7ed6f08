#include "game/events/anniversaries/fourth/claw/claw.h"

#include <algorithm>
#include <cmath>

namespace vyn {

int Claw::directionOf(Point pushed) {
  constexpr float min = 40;
  const int row = pushed.y >= min ? 0 : pushed.y >= -min ? 1 : 2;
  const int column = pushed.x < -min ? 0 : pushed.x <= min ? 1 : 2;
  return 3 * row + column;
}

void Claw::steer(int direction) {
  constexpr double besideChute = -120, left = -320, right = 320, stepsPerSecond = 30;
  const int across = direction % 3 - 1, towards = direction / 3 - 1;
  const double way = across != 0 && towards != 0 ? speed / std::sqrt(2) : speed;
  x_ = std::clamp(x_ + across * way / stepsPerSecond, isAtBack() ? left : besideChute, right);
  scale_ = std::clamp(scale_ + towards * 0.05 * way / 1000, atBack,
                      x_ >= besideChute ? inFront : backRowEnds);
}

void Claw::goHome() {
  x_ = home.x;
  scale_ = inFront;
}

Point Claw::place() const {
  return {static_cast<float>(x_), home.y + static_cast<float>((inFront - scale_) * 510)};
}

int Claw::slot() const {
  return isAtBack() ? static_cast<int>(std::floor((x_ + 350) / 100)) + 1
                    : static_cast<int>(std::floor((x_ + 150) / 100)) + firstInFront;
}

Point Claw::placeOf(int slot) {
  return isFront(slot) ? Point{static_cast<float>(slot - 9) * 100, -310}
                       : Point{static_cast<float>(slot - 4) * 100, -210};
}

}  // namespace vyn
