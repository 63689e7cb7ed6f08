#pragma once

#include "base/vyn.h"

namespace vyn {

// Stretches a sliced picture over a share of its track, with a margin of 4 at both ends.
inline void fillBar(Node& bar, double part, double whole) {
  constexpr float roundEnds = 20;
  const float room = bar.parent()->contentSize().width - 8 - roundEnds;
  const float share = whole > 0 ? std::clamp(static_cast<float>(part / whole), 0.f, 1.f) : 1;
  bar.setVisible(share > 0);
  bar.setContentSize({roundEnds + room * share, bar.contentSize().height});
}

}  // namespace vyn
