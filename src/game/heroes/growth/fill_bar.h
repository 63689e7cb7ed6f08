#pragma once

#include "base/vyn.h"

namespace vyn {

// Lets a sliced picture reach over a share of the track on which it lies, 4 from both ends.
inline void fillBar(Node& bar, double part, double whole) {
  constexpr float roundEnds = 20;
  const float room = bar.parent()->contentSize().width - 8 - roundEnds;
  const float share = whole > 0 ? std::clamp(static_cast<float>(part / whole), 0.f, 1.f) : 1;
  bar.setVisible(share > 0);
  bar.setContentSize({roundEnds + room * share, bar.contentSize().height});
}

}  // namespace vyn
